import { useState } from 'react';

/** The value from before for as long as the new one says the same. */
export function useStableValue<Value>(value: Value, isSame: (before: Value, now: Value) => boolean): Value {
  const [stable, setStable] = useState(value);
  if (value === stable || isSame(stable, value)) return stable;
  setStable(value);
  return value;
}
