import { SmilePlus, X } from 'lucide-react';
import type { KeyboardEvent, MouseEvent } from 'react';
import { translate } from '../../core/translate.ts';
import { IconButton, TextInput, Tooltip, useAnchor } from '../../shell/kit/index.ts';
import { EmojiPicker } from '../late.ts';
import { EmojiGlyph, emojiLabel } from '../markdown/emoji.tsx';

export const POLL_OPTION_MAX = 55;

/** An option as it is written. */
export interface DraftOption {
  key: number;
  text: string;
  emoji: string | null;
}

export interface PollOptionRowProps {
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
  const i = index + 1;
  const label = translate('Seçenek {i}', { i });
  const enter = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
    event.preventDefault();
    onEnter();
  };
  return (
    <div>
      <span aria-hidden>{i}</span>
      <EmojiField i={i} emoji={option.emoji} onChange={(emoji) => onChange({ ...option, emoji })} />
      <TextInput
        aria-label={label}
        placeholder={label}
        maxLength={POLL_OPTION_MAX}
        autoFocus={autoFocus}
        value={option.text}
        onChange={({ target }) => onChange({ ...option, text: target.value })}
        onKeyDown={enter}
      />
      <IconButton label={translate('Seçenek {i}’i kaldır', { i })} disabled={!removable} onClick={onRemove}>
        <X size={16} aria-hidden />
      </IconButton>
    </div>
  );
}

interface EmojiFieldProps {
  i: number;
  emoji: string | null;
  onChange(emoji: string | null): void;
}

function EmojiField({ i, emoji, onChange }: EmojiFieldProps) {
  const { anchor, toggle, close } = useAnchor();
  const removeByKey = ({ key }: KeyboardEvent) => {
    if (emoji && (key === 'Delete' || key === 'Backspace')) onChange(null);
  };
  const removeByPointer = (event: MouseEvent) => {
    event.preventDefault();
    onChange(null);
  };
  return (
    <>
      <Tooltip label={emoji && translate('Değiştir · sağ tık ya da Sil: kaldır')}>
        <button
          type="button"
          aria-label={
            emoji
              ? translate('Seçenek {i} emojisi: {emoji}. Değiştir', { i, emoji: emojiLabel(emoji) })
              : translate('Seçenek {i} için emoji ekle', { i })
          }
          aria-haspopup="dialog"
          aria-expanded={anchor !== null}
          className="kit-input emoji"
          onClick={toggle}
          onKeyDown={removeByKey}
          onContextMenu={removeByPointer}
        >
          {emoji ? <EmojiGlyph value={emoji} /> : <SmilePlus size={18} aria-hidden />}
        </button>
      </Tooltip>
      {anchor && <EmojiPicker anchor={anchor} onPick={onChange} onClose={close} />}
    </>
  );
}
