import { type CSSProperties, useRef } from 'react';
import { joinClassNames } from '../../core/classes.ts';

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

const SNAP_SHARE = 0.02;

export function Slider({
  value,
  onChange,
  min = 0,
  max = 100,
  step = 1,
  label,
  format,
  marks,
  markFormat = format ?? String,
  notch,
  disabled,
  className,
}: SliderProps) {
  // Only a drag snaps: with the keys every value has to stay reachable.
  const isDragging = useRef(false);
  const endDrag = () => {
    isDragging.current = false;
  };
  const share = (at: number) => ((at - min) / (max - min)) * 100;

  const change = (next: number) => {
    const isNearNotch =
      isDragging.current && notch !== undefined && Math.abs(next - notch) <= (max - min) * SNAP_SHARE;
    onChange(isNearNotch ? notch : next);
  };

  return (
    <div className={joinClassNames('kit-slider', className)}>
      <input
        type="range"
        className="korva-range"
        min={min}
        max={max}
        step={step}
        value={value}
        disabled={disabled}
        aria-label={label}
        aria-valuetext={format?.(value)}
        style={{ '--pct': `${share(value)}%` } as CSSProperties}
        onChange={(event) => change(event.currentTarget.valueAsNumber)}
        onPointerDown={() => {
          isDragging.current = true;
        }}
        onPointerUp={endDrag}
        onPointerCancel={endDrag}
        onLostPointerCapture={endDrag}
        onBlur={endDrag}
        onKeyDown={endDrag}
        onDoubleClick={() => notch !== undefined && onChange(notch)}
      />
      {notch !== undefined && (
        <i
          className="notch"
          hidden={value === notch}
          style={{ left: `calc(${share(notch)}% + ${6 - 0.12 * share(notch)}px)` }}
        />
      )}
      {marks && (
        <div className="marks" aria-hidden>
          {marks.map((mark) => (
            <span
              key={mark}
              className={mark === min ? 'first' : mark === max ? 'last' : undefined}
              style={{ left: `${share(mark)}%` }}
            >
              {markFormat(mark)}
            </span>
          ))}
        </div>
      )}
    </div>
  );
}
