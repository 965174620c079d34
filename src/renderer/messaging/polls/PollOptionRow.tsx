/*
 * Draws one editable line of a poll that is being written: its number, an emoji button, a text
 * field and a button that takes the line away. The row keeps no state of its own. Each edit goes
 * up through `onChange` as a whole new option, so the parent has to hand the changed option back
 * before it shows.
 */
import { X } from 'lucide-react';
import type { KeyboardEvent } from 'react';
import { POLL_OPTION_MAX } from '../../../domain/limits.ts';
import { translate } from '../../core/translate.ts';
import { EmojiButton } from '../../shell/EmojiButton.tsx';
import { IconButton, TextInput } from '../../shell/kit/index.ts';
import { emojiLabel } from '../markdown/emoji.tsx';

/** An option as it is written. */
export interface DraftOption {
  key: number;
  text: string;
  emoji: string | null;
}

interface PollOptionRowProps {
  index: number;
  option: DraftOption;
  removable: boolean;
  /** It was added just now. */
  autoFocus: boolean;
  onChange(option: DraftOption): void;
  onRemove(): void;
  onEnter(): void;
}

export function PollOptionRow(props: PollOptionRowProps) {
  const { index, option, removable, autoFocus, onChange, onRemove, onEnter } = props;
  const { emoji } = option;
  // People count from 1: index 0 is labelled “Seçenek 1”.
  const i = index + 1;
  const label = translate('Seçenek {i}', { i });
  const enter = (event: KeyboardEvent) => {
    // An Enter that only confirms an input method's composition must not count as the end of the
    // option. For a real one the browser's default is stopped, and the parent decides what
    // follows.
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
    event.preventDefault();
    onEnter();
  };
  return (
    <div>
      <span aria-hidden>{i}</span>
      <EmojiButton
        emoji={emoji}
        label={
          emoji
            ? translate('Seçenek {i} emojisi: {emoji}. Değiştir', { i, emoji: emojiLabel(emoji) })
            : translate('Seçenek {i} için emoji ekle', { i })
        }
        onPick={(next) => onChange({ ...option, emoji: next })}
        onRemove={() => onChange({ ...option, emoji: null })}
      />
      <TextInput
        aria-label={label}
        placeholder={label}
        maxLength={POLL_OPTION_MAX}
        autoFocus={autoFocus}
        value={option.text}
        onChange={({ target }) => onChange({ ...option, text: target.value })}
        onKeyDown={enter}
      />
      <IconButton label={translate('{i}. seçeneği kaldır', { i })} disabled={!removable} onClick={onRemove}>
        <X size={16} aria-hidden />
      </IconButton>
    </div>
  );
}
