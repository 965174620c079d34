let last: Promise<unknown> = Promise.resolve();

/** Work on pictures, one after another: each takes much memory. */
export function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  const result = last.then(work);
  last = result.catch(() => {});
  return result;
}
