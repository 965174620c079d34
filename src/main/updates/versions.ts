/** Whether version `a` is newer than `b`; only three numbers count, and what is no number never wins. */
export function newer(a: string, b: string): boolean {
  const [left, right] = [a, b].map((version) => version.split('.').map(Number));
  for (let part = 0; part < 3; part++) {
    const [one, other] = [left![part] ?? 0, right![part] ?? 0];
    if (one !== other) return one > other;
  }
  return false;
}
