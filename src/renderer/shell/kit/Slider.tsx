import { lazyWithRetry } from '../../core/lazy.ts';

export interface SliderProps {
  value: number;
  onChange(value: number): void;
  min?: number;
  max?: number;
  step?: number;
  /** The accessible name. */
  label: string;
  /** The value as a reader hears it, and as the marks show it. */
  format?(value: number): string;
  /** Values written under the track. */
  marks?: readonly number[];
  markFormat?(value: number): string;
  /** A preferred value: a drag snaps to it, a double click returns to it. */
  notch?: number;
  disabled?: boolean;
  className?: string;
}

export const Slider = lazyWithRetry<SliderProps>(
  async () => (await import('./SliderControl.tsx')).SliderControl,
  { soon: true },
);
