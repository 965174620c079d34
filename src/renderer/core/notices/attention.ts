let attentionRequested = false;

/** Flashes the taskbar, once until the user has been back. */
export function requestAttention(): void {
  if (attentionRequested) return;
  attentionRequested = true;
  window.korva?.attention();
}

export function allowAttention(): void {
  attentionRequested = false;
}
