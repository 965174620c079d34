import { Slider as BaseSlider } from '@base-ui/react/slider';
import type { CSSProperties } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import type { SliderProps } from './Slider.tsx';

const SNAP_SHARE = 0.02;

/** The whole of a `Slider`. */
export function SliderControl({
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
  const share = (at: number) => ((at - min) / (max - min)) * 100;

  const change = (next: number, { reason }: BaseSlider.Root.ChangeEventDetails) => {
    // Only the pointer snaps: with the keys every value has to stay reachable.
    const isPointer = reason === 'drag' || reason === 'track-press';
    const isNearNotch = notch !== undefined && Math.abs(next - notch) <= (max - min) * SNAP_SHARE;
    onChange(isPointer && isNearNotch ? notch : next);
  };

  return (
    <BaseSlider.Root
      className={joinClassNames('kit-slider', className)}
      value={value}
      onValueChange={change}
      min={min}
      max={max}
      step={step}
      largeStep={step * Math.max(1, Math.round((max - min) / step / 10))}
      disabled={disabled}
    >
      <BaseSlider.Control
        className="korva-range"
        style={{ '--pct': `${share(value)}%` } as CSSProperties}
        onDoubleClick={() => notch !== undefined && !disabled && onChange(notch)}
      >
        <BaseSlider.Track className="track">
          <BaseSlider.Thumb className="thumb" aria-label={label} aria-valuetext={format?.(value)} />
        </BaseSlider.Track>
      </BaseSlider.Control>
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
    </BaseSlider.Root>
  );
}
