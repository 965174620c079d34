import { useState } from 'react';

/** What is being typed in the place of a stored text. It goes when that changes, whoever changed it. */
export function useDraft(stored: string): [string, (text: string) => void] {
  const [draft, setDraft] = useState({ of: stored, text: stored });
  if (draft.of !== stored) setDraft({ of: stored, text: stored });
  return [draft.of === stored ? draft.text : stored, (text) => setDraft({ of: stored, text })];
}
