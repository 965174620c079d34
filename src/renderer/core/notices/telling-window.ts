/**
 * Of several windows of one browser one tells what is new: the one that was looked at last. It holds a lock, which the
 * next one gets when it closes.
 */
const LOCK = 'korva.tells';

let isTelling = true;
let isWaiting = false;

export const isTellingWindow = (): boolean => isTelling;

/** Returns what ends that. */
export function setupTellingWindow(): () => void {
  // Pages without https have no locks.
  if (!('locks' in navigator)) return () => {};
  const takeOver = () => {
    if (document.hasFocus() && !isTelling) ask(true);
  };
  isTelling = false;
  if (document.hasFocus()) takeOver();
  else ask(false);
  window.addEventListener('focus', takeOver);
  return () => window.removeEventListener('focus', takeOver);
}

function ask(steal: boolean): void {
  if (!steal) isWaiting = true;
  const hold = () => {
    isTelling = true;
    if (!steal) isWaiting = false;
    return new Promise<never>(() => {});
  };
  navigator.locks.request(LOCK, { steal }, hold).catch(() => {
    isTelling = false;
    if (!isWaiting) ask(false);
  });
}
