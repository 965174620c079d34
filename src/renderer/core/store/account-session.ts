/**
 * Numbers the sign-ins. Work that waits for the server compares the number afterwards, so that no answer
 * reaches the next account. (Not the token: that is renewed within a session.)
 */
let current = 0;

export function beginSession(): void {
  current += 1;
}

/** Tells later whether it's still the session of now. */
export function thisSession(): () => boolean {
  const session = current;
  return () => session === current;
}
