/*
 * Edits two fields of a bot's listing: whether it is public, and its description. The switch saves
 * at once, the description by its button or a key press. Each save sends its own field alone and
 * hands the server's answer to `onChange`, and what is shown then follows from the new `info`.
 * Only the text being typed is local state.
 */
import { type KeyboardEvent, useState } from 'react';
import { BOT_DESCRIPTION_MAX } from '../../../domain/limits.ts';
import type { BotListing } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, Field, TextArea, toast, useSubmit } from '../../shell/kit/index.ts';
import { SwitchRow } from '../../shell/settings-frame/index.ts';

interface Props {
  info: BotListing;
  /**
   * Gets the listing from the server's answer, not the value that was sent, so the page shows what
   * was stored.
   */
  onChange(info: BotListing): void;
}

/** Whether others may find and add the bot, and what they read of it. */
export function BotDirectorySettings({ info, onChange }: Props) {
  // No local copy of the switch is kept. `checked` reads `info.public`, so it turns when the
  // answer has gone through `onChange`, and a failed save has nothing to undo.
  const toggle = useSubmit(
    async () => onChange(await restApi.updateBot(info.bot.id, { public: !info.public })),
    translate('Kaydedilemedi.'),
  );
  return (
    <>
      <SwitchRow
        title={translate('Herkese açık')}
        hint={translate(
          'Açıksa bot “Botları keşfet” dizininde görünür; bir sunucuda “Sunucuyu yönet” izni olan herkes botu oraya ekleyebilir.',
        )}
        checked={info.public}
        onChange={() => toggle.submit()}
      />
      {/* What was saved elsewhere takes the place of what stands here. */}
      <Description key={info.description} info={info} onChange={onChange} />
    </>
  );
}

function Description({ info, onChange }: Props) {
  // A missing description counts as empty text, so an untouched field isn't taken for a changed
  // one.
  const saved = info.description ?? '';
  const [text, setText] = useState(saved);
  // Compared in trimmed form because that is what gets sent: with "Zar atar" saved, typing a space
  // after it offers nothing to save.
  const isChanged = text.trim() !== saved;
  const { isBusy, submit } = useSubmit(async () => {
    // A new description changes the `key` this component is mounted under, so a fresh one takes
    // over and starts from the stored text. The field is read-only during the request, so no
    // typing is lost in that swap.
    onChange(await restApi.updateBot(info.bot.id, { description: text.trim() }));
    toast.success(translate('Açıklama kaydedildi'));
  }, translate('Kaydedilemedi.'));
  const saveByKey = (event: KeyboardEvent) => {
    // Ctrl+Enter or Cmd+Enter saves, while plain Enter still breaks the line. `isChanged` keeps
    // the key in step with the save button, which is there only when something differs.
    if (event.key === 'Enter' && (event.ctrlKey || event.metaKey) && isChanged) submit(event);
  };
  return (
    <div className="mt-3">
      <Field label={translate('Açıklama')}>
        {(id) => (
          <TextArea
            id={id}
            rows={2}
            maxLength={BOT_DESCRIPTION_MAX}
            placeholder={translate('Örnek: Zar atar ve seçim yapar. !zar, !seç')}
            value={text}
            // The answer takes the place of what stands here.
            readOnly={isBusy}
            onKeyDown={saveByKey}
            onChange={({ target }) => setText(target.value)}
          />
        )}
      </Field>
      <div className="mt-1 flex justify-between gap-4">
        <p className="kit-hint mt-0!">
          {translate('Dizinde görünür. Komutları “!komut” diye yazarsan kartta ayrıca listelenir.')}
        </p>
        <span className="text-small text-muted tabular-nums">
          {text.length}/{BOT_DESCRIPTION_MAX}
        </span>
      </div>
      {isChanged && (
        <div className="mt-2 flex justify-end gap-2">
          <Button variant="ghost" size="sm" disabled={isBusy} onClick={() => setText(saved)}>
            {translate('Sıfırla')}
          </Button>
          <Button size="sm" busy={isBusy} onClick={submit}>
            {translate('Kaydet')}
          </Button>
        </div>
      )}
    </div>
  );
}
