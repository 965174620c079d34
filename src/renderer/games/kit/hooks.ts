import { type CSSProperties, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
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

const BROAD = 600;
const LOW = 560;

/**
 * The panel around a table, whose outermost element gets `felt`; its styles know the height as `--panel`. `isFlat`: broad
 * and low, as under the stage of a low window. A board as broad as that would have to be scrolled.
 */
export function usePanelRoom() {
  const panel = useRef<HTMLElement>(null);
  const { width, height } = useSize(panel);
  const ref = (felt: HTMLElement | null) => void (panel.current = felt?.parentElement ?? null);
  const style = { '--panel': `${height}px` } as CSSProperties;
  return { width, height, isFlat: width >= BROAD && height < LOW, felt: { ref, style } };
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
