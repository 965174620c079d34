/** Whether the user is the one who scrolls. */
const RECENT_MS = 1500;

let lastInput = Number.NEGATIVE_INFINITY;

export function markUserScroll(): void {
  lastInput = performance.now();
}

export const userScrolledRecently = (): boolean => performance.now() - lastInput < RECENT_MS;
