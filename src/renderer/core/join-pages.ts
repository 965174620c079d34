/** A page put to those before it. It may repeat some of their entries: what came meanwhile has moved the list. */
export function joinPages<Entry extends { id: string }>(
  before: readonly Entry[],
  page: readonly Entry[],
): Entry[] {
  const known = new Set(before.map(({ id }) => id));
  return [...before, ...page.filter(({ id }) => !known.has(id))];
}
