let isRequested = false;

/** Flashes the taskbar, once until the user has been back. */
export function requestAttention(): void {
  if (isRequested) return;
  isRequested = true;
  window.korva?.attention();
}

export function allowAttention(): void {
  isRequested = false;
}
