import { type RefObject, useEffect, useLayoutEffect, useState } from 'react';
import { isUsingKeyboard } from '../../shell/kit/index.ts';

export interface Size {
  width: number;
  height: number;
}

/** The room inside an element; 0 by 0 until it is measured. */
export function useSize(ref: RefObject<HTMLElement | null>): Size {
  const [size, setSize] = useState<Size>({ width: 0, height: 0 });
  useLayoutEffect(() => {
    const element = ref.current!;
    const measure = () => {
      const { clientWidth: width, clientHeight: height } = element;
      setSize((known) => (known.width === width && known.height === height ? known : { width, height }));
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, [ref]);
  return size;
}

/**
 * The button that was pressed last is gone by the next turn: who plays by keyboard goes on where the choice is. `turn`
 * names what there is to choose, false when there is nothing.
 */
export function useFocusOnTurn(own: RefObject<HTMLElement | null>, turn: string | false): void {
  useEffect(() => {
    if (!turn || !isUsingKeyboard() || document.activeElement !== document.body) return;
    own.current?.querySelector<HTMLElement>('button:enabled')?.focus();
  }, [own, turn]);
}
