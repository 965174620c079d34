/** What is typed into. */
export const TEXT_FIELD = 'input, textarea, [contenteditable]:not([contenteditable="false"])';

/** Whether the last thing the user touched was the keyboard. Seen before any handler can stop the event. */
let usingKeyboard = false;

window.addEventListener('keydown', () => (usingKeyboard = true), true);
window.addEventListener('pointerdown', () => (usingKeyboard = false), true);

export const isUsingKeyboard = (): boolean => usingKeyboard;

/** The focus of a field brings up a keyboard that takes half of the window. */
export const hasScreenKeyboard = (): boolean => matchMedia('(pointer: coarse)').matches;
