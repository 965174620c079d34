/*
 * Edits a draft of my custom status: words, an emoji and how long it should last. The draft lives
 * in local state that starts from the stored presence, and nothing reaches the presence before the
 * form runs `save`. An emptied draft is saved as null, which takes the status away.
 */
import { useState } from 'react';
import { CUSTOM_STATUS_MAX } from '../../../domain/limits.ts';
import {
  CUSTOM_STATUS_EXPIRY,
  customStatusExpiresAt,
  setMyStatus,
  type StatusExpiry,
} from '../../core/presence/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { emojiTokensToShortcodes } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { EmojiButton } from '../EmojiButton.tsx';
import { Button, FormDialog, SegmentedControl, TextInput } from '../kit/index.ts';

/** A few words and an emoji under my name, for a while. */
export function CustomStatusDialog({ onClose }: { onClose(): void }) {
  // Read once on the first render, without subscribing: a presence that changes while the dialog
  // is open doesn't replace the draft.
  const [before] = useState(() => ClientStore.getState().myPresence.custom_status);
  const [text, setText] = useState(before?.text ?? '');
  const [emoji, setEmoji] = useState(before?.emoji ?? null);
  // Starts at 'today' whatever the earlier status had, so saving unchanged words still sets a new
  // expiry.
  const [expiry, setExpiry] = useState<StatusExpiry>('today');

  const save = () => {
    // Spaces alone count as no words. With an emoji they save `text: null`; without one the whole
    // status becomes null.
    const words = text.trim() || null;
    const isEmpty = !words && !emoji;
    // The expiry is worked out on saving, not when the choice is made.
    return setMyStatus({
      custom_status: isEmpty ? null : { text: words, emoji, expires_at: customStatusExpiresAt(expiry) },
    });
  };
  // Empties only the draft and leaves the chosen expiry; the stored status stays until the form is
  // run.
  const clear = () => {
    setText('');
    setEmoji(null);
  };

  return (
    <FormDialog
      open
      onClose={onClose}
      width={500}
      title={translate('Özel durum')}
      description={translate('Arkadaşların ve sunucudakiler adının altında görür.')}
      run={save}
    >
      <div className="flex gap-2">
        <EmojiButton
          emoji={emoji}
          label={emoji ? `Emoji: ${emojiTokensToShortcodes(emoji)}` : translate('Emoji seç')}
          onPick={setEmoji}
        />
        <TextInput
          data-autofocus
          aria-label={translate('Özel durum yazısı')}
          placeholder={translate('Neler oluyor?')}
          maxLength={CUSTOM_STATUS_MAX}
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
        {(text || emoji) && (
          <Button variant="ghost" onClick={clear}>
            {translate('Temizle')}
          </Button>
        )}
      </div>
      <div className="grid gap-2 [&>.kit-segmented]:grid-flow-row [&>.kit-segmented]:grid-cols-[repeat(auto-fit,minmax(84px,1fr))]">
        <h3 className="text-small font-semibold text-fg-2">{translate('Şu süre sonra temizle')}</h3>
        <SegmentedControl
          label={translate('Temizleme süresi')}
          value={expiry}
          onChange={setExpiry}
          options={CUSTOM_STATUS_EXPIRY}
        />
      </div>
    </FormDialog>
  );
}
