import { useState } from 'react';

/** What is being made of a stored value. It goes when that changes, whoever changed it. */
export function useDraft<Value extends string | number>(stored: Value): [Value, (value: Value) => void] {
  const [draft, setDraft] = useState({ of: stored, value: stored });
  if (draft.of !== stored) setDraft({ of: stored, value: stored });
  return [draft.of === stored ? draft.value : stored, (value) => setDraft({ of: stored, value })];
}
