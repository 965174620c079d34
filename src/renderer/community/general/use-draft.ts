import { useState } from 'react';

/**
 * What is being made of a stored value. As long as nothing is changed here it follows that, and again once it is saved
 * or thrown away: then call the last function.
 */
export function useDraft<Value extends string | number>(
  stored: Value,
): [Value, (value: Value) => void, () => void] {
  const [changed, setChanged] = useState<Value>();
  return [
    changed ?? stored,
    (value) => setChanged(value === stored ? undefined : value),
    // What was typed while it was being saved stays.
    () => setChanged((now) => (now === changed ? undefined : now)),
  ];
}
