import { useEffect, useState } from 'react';

/** Follows a value once it has stayed the same for a while; at once where `isUrgent` says so. */
export function useDebouncedValue<Value>(
  value: Value,
  delay: number,
  isUrgent?: (value: Value) => boolean,
): Value {
  const [settled, setSettled] = useState(value);
  if (settled !== value && isUrgent?.(value)) setSettled(value);

  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), delay);
    return () => clearTimeout(timer);
  }, [value, delay]);

  return settled;
}
