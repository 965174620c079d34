/**
 * Numbers the sign-ins, so that nothing that was begun for one account goes on for the next. (Not the token: that is
 * renewed within a session.)
 */
let current = 0;

/** On signing in, and on signing out. */
export function beginSession(): void {
  current += 1;
}

/**
 * The same promise for as long as the session lasts. Once that has ended it never settles: whoever waits for it is
 * forgotten with it, and what follows their `await` never runs.
 */
export function inThisSession<Value>(promise: Promise<Value>): Promise<Value> {
  const session = current;
  return new Promise((resolve, reject) => {
    promise.then(
      (value) => session === current && resolve(value),
      (error: unknown) => session === current && reject(error as Error),
    );
  });
}

/** Waits so many milliseconds, if the session lasts that long. */
export const pause = (ms: number): Promise<void> =>
  inThisSession(new Promise((resolve) => setTimeout(resolve, ms)));
