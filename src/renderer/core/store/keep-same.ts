/**
 * The new value, with every part that says the same as before taken from the old one: views go by whether a record is
 * the same object, and draw nothing again for an answer that brings nothing new. Records in lists are compared by id.
 */
export function keepSame<Value>(before: unknown, after: Value): Value {
  if (before === after || !isRecord(before) || !isRecord(after)) return after;
  if (Array.isArray(before) !== Array.isArray(after)) return after;
  return (
    Array.isArray(after)
      ? keepSameItems(before as unknown as unknown[], after)
      : keepSameFields(before, after)
  ) as Value;
}

function keepSameItems(before: readonly unknown[], after: readonly unknown[]): readonly unknown[] {
  let byId: Map<unknown, unknown> | undefined;
  const items = after.map((item, place) => {
    const id = idOf(item);
    // Mostly it stands where it was.
    if (id === undefined || idOf(before[place]) === id) return keepSame(before[place], item);
    byId ??= new Map(before.map((old) => [idOf(old), old]));
    return keepSame(byId.get(id), item);
  });
  return items.length === before.length && items.every((item, place) => item === before[place])
    ? before
    : items;
}

function keepSameFields(before: Fields, after: Fields): Fields {
  const keys = Object.keys(after);
  let isSame = keys.length === Object.keys(before).length;
  const fields: Fields = {};
  for (const key of keys) {
    fields[key] = keepSame(before[key], after[key]);
    isSame &&= fields[key] === before[key] && key in before;
  }
  return isSame ? before : fields;
}

type Fields = Record<string, unknown>;

const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null;

/** Members have that of their user. */
function idOf(item: unknown): unknown {
  if (!isRecord(item)) return undefined;
  return item.id ?? (isRecord(item.user) ? item.user.id : undefined);
}
