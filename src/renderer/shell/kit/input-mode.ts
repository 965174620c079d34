/** Whether the last thing the user touched was the keyboard. Seen before any handler can stop the event. */
let usingKeyboard = false;

window.addEventListener('keydown', () => (usingKeyboard = true), true);
window.addEventListener('pointerdown', () => (usingKeyboard = false), true);

export const isUsingKeyboard = (): boolean => usingKeyboard;
