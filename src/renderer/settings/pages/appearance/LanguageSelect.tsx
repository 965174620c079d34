/*
 * Offers the languages as segments and switches at once when voice is idle. Otherwise the choice
 * is held until the dialog is confirmed; closing the dialog drops it.
 */
import { useState } from 'react';
import {
  changeLanguage,
  currentLanguage,
  type Language,
  LANGUAGES,
  translate,
} from '../../../core/translate.ts';
import { voiceSessionStore } from '../../../core/voice/index.ts';
import { FormDialog, SegmentedControl } from '../../../shell/kit/index.ts';

/** The language of the interface. A change starts the page anew, which ends a voice connection: then it asks. */
export function LanguageSelect() {
  // Both the open flag and the pending choice: null means that the dialog is closed.
  const [held, setHeld] = useState<Language | null>(null);
  const choose = (language: Language) => {
    // Picking the current language again must not reload the page.
    if (language === currentLanguage) return;
    // A status other than 'idle' counts as in use, so the dialog also comes up while a connection
    // is still being made.
    if (voiceSessionStore.getState().status === 'idle') changeLanguage(language);
    else setHeld(language);
  };
  return (
    <>
      <SegmentedControl
        label={translate('Dil')}
        options={LANGUAGES.map(({ id, label }) => ({ value: id, label }))}
        value={currentLanguage}
        onChange={choose}
      />
      <FormDialog
        open={held !== null}
        onClose={() => setHeld(null)}
        title={translate('Dil değiştirilsin mi?')}
        description={translate('Uygulama yeniden yüklenir, sonra seni sese geri bağlar.')}
        action={translate('Dili değiştir')}
        run={() => held && changeLanguage(held)}
      />
    </>
  );
}
