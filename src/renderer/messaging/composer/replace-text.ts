/** Puts text in the place of a stretch, or of what is selected, as if it had been typed; the caret stands behind it. */
export function replaceText(
  textarea: HTMLTextAreaElement,
  text: string,
  start = textarea.selectionStart,
  end = textarea.selectionEnd,
): void {
  textarea.focus();
  textarea.setSelectionRange(start, end);
  // Deprecated, and without a successor: nothing else can be undone with Ctrl+Z.
  if (document.execCommand('insertText', false, text)) return;
  textarea.setRangeText(text, start, end, 'end');
  textarea.dispatchEvent(new Event('input', { bubbles: true }));
}
