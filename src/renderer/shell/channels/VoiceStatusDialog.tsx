/*
 * A form for a voice channel's status, made of an optional emoji and a short text. The draft is
 * local and starts from the stored status whenever the dialog opens. Saving sends it through
 * restApi, or clears the status when the draft is empty. Nothing here writes to serverExtrasStore.
 */
import { useState } from 'react';
import { VOICE_STATUS_MAX } from '../../../domain/limits.ts';
import type { Channel } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import { serverExtrasStore } from '../../core/stores/index.ts';
import { graphemeCount } from '../../core/text.ts';
import { translate } from '../../core/translate.ts';
import { EmojiButton } from '../EmojiButton.tsx';
import { Button, FormDialog, TextInput, toast } from '../kit/index.ts';

interface VoiceStatusDialogProps {
  channel: Pick<Channel, 'id'>;
  open: boolean;
  onClose(): void;
}

/**
 * Counted in UTF-8 bytes, not characters: 🎮 takes 4, while a family of four joined emoji takes 4 ×
 * 4 + 3 × 3 = 25 and still fits.
 */
const EMOJI_MAX_BYTES = 32;

/**
 * Picking one replaces the whole draft, emoji and text. The text is also the React key, so it must
 * differ from entry to entry.
 */
const VOICE_STATUS_SUGGESTIONS: readonly { emoji: string; text: string }[] = [
  { emoji: '🎮', text: translate('Oyun') },
  { emoji: '🎬', text: translate('Film gecesi') },
  { emoji: '🎵', text: translate('Müzik dinliyoruz') },
  { emoji: '📚', text: translate('Ders çalışıyoruz') },
  { emoji: '💬', text: translate('Sohbet') },
];

/** Says what we are doing in a voice channel. The line in the list follows when the server has told everybody. */
export function VoiceStatusDialog({ channel, open, onClose }: VoiceStatusDialogProps) {
  const stored = serverExtrasStore((state) => state.voiceStatus[channel.id]);
  const [draft, setDraft] = useState({ text: '', emoji: null as string | null });
  const [error, setError] = useState<string>();
  const [wasOpen, setWasOpen] = useState(false);
  // Adjusts the state during render when open flips, so an old draft or error isn't shown on
  // reopening. As wasOpen starts false, a dialog mounted open is filled as well. A status that
  // changes while the dialog stays open doesn't overwrite what is being typed.
  if (open !== wasOpen) {
    setWasOpen(open);
    setDraft({ text: stored?.text ?? '', emoji: stored?.emoji ?? null });
    setError(undefined);
  }
  const text = draft.text.trim();
  // Counts what a reader sees as one character, after trimming, so spaces at the ends are free.
  // Three too many give -3, which disables saving and turns the counter red. The input's own
  // maxLength counts UTF-16 units and is twice as large, which leaves room for emoji and for a
  // visible overrun.
  const left = VOICE_STATUS_MAX - graphemeCount(text);

  const pickEmoji = (emoji: string) => {
    // A refused emoji leaves the draft as it was.
    if (isStandardEmoji(emoji)) setDraft({ ...draft, emoji });
    else toast(translate('Kanal durumunda yalnızca standart emoji kullanılabilir'));
  };

  // Serves both the clear button, offered while a status is stored, and saving a draft with no
  // emoji and nothing but spaces.
  const clear = () => restApi.clearVoiceStatus(channel.id);

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title={translate('Kanal durumu')}
      description={translate(
        'Kanaldakilerin ne yaptığını herkes kanal listesinde görür. Kanal boşalınca durum silinir.',
      )}
      disabled={left < 0}
      run={() => (text || draft.emoji ? restApi.setVoiceStatus(channel.id, text, draft.emoji) : clear())}
      errorText={translate('Durum kaydedilemedi.')}
      onError={setError}
      other={stored && { label: translate('Temizle'), danger: true, run: clear }}
    >
      <div className={joinClassNames('grid gap-3', error && 'has-error')}>
        <div className="flex gap-2">
          <EmojiButton
            emoji={draft.emoji}
            label={
              draft.emoji
                ? translate('Emoji: {emoji}. Değiştir', { emoji: draft.emoji })
                : translate('Emoji seç')
            }
            unicodeOnly
            onPick={pickEmoji}
          />
          <span className="relative flex-1">
            <TextInput
              aria-label={translate('Kanal durumu')}
              data-autofocus
              value={draft.text}
              maxLength={2 * VOICE_STATUS_MAX}
              placeholder={translate('Ne yapıyorsunuz? Ör. Valorant ranked')}
              className={left < 10 ? 'pr-11' : undefined}
              onChange={(event) => setDraft({ ...draft, text: event.target.value })}
            />
            {left < 10 && (
              <span
                className={joinClassNames(
                  'absolute top-3 right-3 text-meta tabular-nums',
                  left < 0 ? 'text-danger-text' : 'text-faint',
                )}
              >
                {left}
              </span>
            )}
          </span>
        </div>
        {error && (
          <p role="alert" className="text-small text-danger-text">
            {error}
          </p>
        )}
        <div role="group" aria-label={translate('Öneriler')} className="flex flex-wrap gap-2">
          {VOICE_STATUS_SUGGESTIONS.map((suggestion) => (
            <Button key={suggestion.text} variant="secondary" size="sm" onClick={() => setDraft(suggestion)}>
              {suggestion.emoji} {suggestion.text}
            </Button>
          ))}
        </div>
      </div>
    </FormDialog>
  );
}

/** A server's own emoji arrives as a token, and means nothing to people elsewhere. */
const isStandardEmoji = (picked: string): boolean =>
  !picked.startsWith('<') && new TextEncoder().encode(picked).length <= EMOJI_MAX_BYTES;
