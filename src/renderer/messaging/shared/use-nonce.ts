import { useRef } from 'react';
import { randomHex } from '../../core/api/index.ts';

/**
 * For what a form sends: the same draft has the same nonce. Sent again because its answer was lost, it is still the same
 * message to the server.
 */
export function useNonce(): (draft: unknown) => string {
  const last = useRef({ draft: '', nonce: '' });
  return (draft) => {
    const text = JSON.stringify(draft);
    if (last.current.draft !== text) last.current = { draft: text, nonce: randomHex(16) };
    return last.current.nonce;
  };
}
