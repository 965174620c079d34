import { useCallback, useEffect, useRef } from 'react';

/** For what waited: closes the dialog that it began in, and never a later one. */
export function useWhileOpen(onClose: () => void): () => void {
  const isHere = useRef(false);
  useEffect(() => {
    isHere.current = true;
    return () => {
      isHere.current = false;
    };
  }, []);
  return useCallback(() => {
    if (isHere.current) onClose();
  }, [onClose]);
}
