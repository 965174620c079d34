/** Which key sends a message. */
import { type Prefs, prefsStore } from '../../core/stores/index.ts';

export const sendKeyLabel = (sendKey: Prefs['sendKey']): string =>
  sendKey === 'enter' ? 'Enter' : window.korva?.platform === 'darwin' ? '⌘+Enter' : 'Ctrl+Enter';

type Keys = Pick<KeyboardEvent, 'key' | 'shiftKey' | 'ctrlKey' | 'metaKey'>;

/** Inside a code block Enter alone makes a new line: `isInCode` is asked only when that matters. */
export function isSendKey({ key, shiftKey, ctrlKey, metaKey }: Keys, isInCode = () => false): boolean {
  if (key !== 'Enter') return false;
  const isHeld = ctrlKey || metaKey;
  if (prefsStore.getState().sendKey === 'ctrl-enter') return isHeld;
  return !shiftKey && (isHeld || !isInCode());
}

/** Whether a code fence is open before the caret. */
export const insideCodeBlock = (text: string, caret: number): boolean =>
  text.slice(0, caret).split('```').length % 2 === 0;
