/** The letters of the board: how they are written, and where they come from. */
import { type RefObject, useEffect, useRef } from 'react';
import { TEXT_FIELD } from '../../../core/hands.ts';
import { TR_LOWER, TR_UPPER } from '../../../../domain/games/kelime.ts';
import { bindOf } from '../../../core/hotkeys/index.ts';
import { audioStore } from '../../../core/stores/index.ts';

export type BoardKey = string;

/** As Turkish keyboards have them, without the letters that no word has. */
export const KEYBOARD_ROWS: readonly (readonly BoardKey[])[] = [
  [...'ertyuıopğü'],
  [...'asdfghjklşi'],
  ['enter', ...'zcvbnmöç', 'back'],
];

/** In every language of the interface: ı is I, and i is İ. */
export const toTurkishUpper = (word: string): string =>
  word.replace(/./gu, (letter) => TR_UPPER[TR_LOWER.indexOf(letter)] ?? letter);

const PLAIN: Record<string, string> = { â: 'a', Â: 'a', î: 'i', Î: 'i', û: 'u', Û: 'u' };

/** The letter that a pressed key means, if any. */
export function keyToLetter(key: string): string | null {
  if (key.length !== 1) return null;
  if (TR_LOWER.includes(key)) return key;
  return TR_LOWER[TR_UPPER.indexOf(key)] ?? PLAIN[key] ?? null;
}

/** The key that is held to talk, or to be silent, does that and nothing else. Keys of a screen have no code. */
const isForVoice = ({ code }: KeyboardEvent): boolean =>
  code !== '' &&
  (code === bindOf('ptm') || (audioStore.getState().inputMode === 'ptt' && code === bindOf('ptt')));

/**
 * Keys go to the board while the pointer is over it or the focus is in it, and to the page otherwise. The result belongs
 * on the board.
 */
export function useBoardKeyCapture(
  board: RefObject<HTMLElement | null>,
  onKey: (key: BoardKey) => void,
  enabled: boolean,
) {
  const isPointerOver = useRef(false);
  const handler = useRef(onKey);
  useEffect(() => {
    handler.current = onKey;
  });
  useEffect(() => {
    if (!enabled) return;
    const listen = (event: KeyboardEvent) => {
      if (event.ctrlKey || event.metaKey || event.altKey || event.isComposing || isForVoice(event)) return;
      const focused = document.activeElement;
      if (focused?.matches(TEXT_FIELD)) return;
      if (!isPointerOver.current && !board.current?.contains(focused)) return;
      const key = { Enter: 'enter', Backspace: 'back' }[event.key] ?? keyToLetter(event.key);
      if (key === null) return;
      event.preventDefault();
      event.stopPropagation();
      if (!event.repeat || key === 'back') handler.current(key);
    };
    window.addEventListener('keydown', listen, true);
    return () => window.removeEventListener('keydown', listen, true);
  }, [board, enabled]);
  return {
    tabIndex: -1,
    onPointerEnter: () => void (isPointerOver.current = true),
    onPointerLeave: () => void (isPointerOver.current = false),
    onMouseDown: () => board.current?.focus({ preventScroll: true }),
  };
}
