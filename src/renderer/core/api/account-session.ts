/**
 * Numbers the sign-ins, so that nothing that was begun for one account goes on for the next. (Not the token: that is
 * renewed within a session.)
 */
let current = 0;

/** On signing in, and on signing out. */
export function beginSession(): void {
  current += 1;
}

/** Tells later whether it's still the session of now. */
export function thisSession(): () => boolean {
  const session = current;
  return () => session === current;
}

/**
 * The same promise for as long as the session lasts. Once that has ended it never settles: whoever waits for it is
 * forgotten with it, and what follows their `await` never runs.
 */
export function inThisSession<Value>(promise: Promise<Value>): Promise<Value> {
  const isCurrent = thisSession();
  return new Promise((resolve, reject) => {
    promise.then(
      (value) => isCurrent() && resolve(value),
      (error: unknown) => isCurrent() && reject(error as Error),
    );
  });
}
