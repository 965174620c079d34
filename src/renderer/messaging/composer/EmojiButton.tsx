/*
 * Draws the button that opens and closes the emoji picker; the anchor from useAnchor doubles as
 * the open state and is handed on to the picker's slot, which gets close as its way to shut
 * itself.
 */
import { Smile } from 'lucide-react';
import { translate } from '../../core/translate.ts';
import { IconButton, useAnchor } from '../../shell/kit/index.ts';
import { Slot } from '../../shell/slots.tsx';

export interface EmojiButtonProps {
  onPick(emoji: string): void;
  onGif?(address: string): void;
}

export function EmojiButton({ onPick, onGif }: EmojiButtonProps) {
  const { anchor, toggle, close } = useAnchor();
  return (
    <>
      <IconButton label={translate('Emoji ekle')} aria-expanded={anchor !== null} onClick={toggle}>
        <Smile size={20} aria-hidden />
      </IconButton>
      {anchor && <Slot name="emojiPicker" anchor={anchor} onPick={onPick} onGif={onGif} onClose={close} />}
    </>
  );
}
