/** Puts text in the place of a stretch, or of what is selected, as if it had been typed; the caret stands behind it. */
export function replaceText(
  field: HTMLTextAreaElement | HTMLInputElement,
  text: string,
  start = field.selectionStart ?? 0,
  end = field.selectionEnd ?? start,
): void {
  field.focus();
  field.setSelectionRange(start, end);
  // Deprecated, and without a successor: nothing else can be undone with Ctrl+Z.
  if (document.execCommand('insertText', false, text)) return;
  field.setRangeText(text, start, end, 'end');
  field.dispatchEvent(new Event('input', { bubbles: true }));
}
