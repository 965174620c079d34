const lines = new Map<string, Promise<unknown>>();

/** Does heavy work once all earlier work of the same line is done. */
export function oneAtATime<Result>(line: string, work: () => Promise<Result>): Promise<Result> {
  const result = (lines.get(line) ?? Promise.resolve()).then(work);
  const end: Promise<unknown> = result
    .catch(() => {})
    .then(() => {
      if (lines.get(line) === end) lines.delete(line);
    });
  lines.set(line, end);
  return result;
}
