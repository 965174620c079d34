/*
 * Wraps Base UI's slider and adds a notch, marks and its own handling of touch. A press is
 * recorded first; each change is then checked by `isForPage`, which holds back those of a finger
 * that has not gone sideways. What passes may snap to the notch and goes to the caller. A tap has
 * its held value delivered when the finger lifts.
 */
import { Slider as BaseSlider } from '@base-ui/react/slider';
import { type CSSProperties, type PointerEvent, useRef } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import type { SliderProps } from './Slider.tsx';

/**
 * Part of the whole range within which the notch catches the pointer: from 0 to 100 with a notch
 * at 50, anything from 48 to 52 becomes 50.
 */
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
  const { isForPage, ...finger } = useFinger(onChange);
  // Percentage of the way along the track: from 20 to 120, the value 45 lies at 25. It needs `max`
  // above `min`.
  const share = (at: number) => ((at - min) / (max - min)) * 100;

  const change = (next: number, details: BaseSlider.Root.ChangeEventDetails) => {
    const { reason } = details;
    if (isForPage(next, details.event)) return details.cancel();
    // Only the pointer snaps: with the keys every value has to stay reachable.
    const isPointer = reason === 'drag' || reason === 'track-press';
    const isNearNotch = notch !== undefined && Math.abs(next - notch) <= (max - min) * SNAP_SHARE;
    onChange(isPointer && isNearNotch ? notch : next);
  };

  // `largeStep` is about a tenth of the range in whole steps: 0 to 200 in steps of 5 gives 20. The
  // notch is shifted from 6px right at 0% to 6px left at 100%.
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
        {...finger}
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

/**
 * How far a finger must move before its direction is judged; less than that still counts as a tap.
 */
const CLEAR_PX = 8;

/** A finger that goes up or down scrolls the page: only one that goes sideways, or taps, changes the value. */
function useFinger(onChange: (value: number) => void) {
  // Null for a mouse or pen. `isSideways` stays undefined until the direction is settled, and
  // `value` is the last one asked for.
  const press = useRef<{ x: number; y: number; isSideways?: boolean; value?: number }>(null);
  return {
    // The capture phase comes before bubbling handlers, so the press is on record before a change
    // that it causes is judged.
    onPointerDownCapture({ pointerType, clientX: x, clientY: y }: PointerEvent) {
      press.current = pointerType === 'touch' ? { x, y } : null;
    },
    onPointerUp() {
      // Still undecided at the end means a tap, and its value was held back until now.
      const { isSideways, value } = press.current ?? {};
      if (isSideways === undefined && value !== undefined) onChange(value);
    },
    isForPage(value: number, event: Event): boolean {
      const finger = press.current;
      // The record of a finger outlives its press, so keys have to be let through explicitly.
      if (!finger || event instanceof KeyboardEvent) return false;
      // A touch event carries its coordinates in `changedTouches`, a pointer event in itself.
      // Without any, the distance counts as zero.
      const at = 'changedTouches' in event ? (event as TouchEvent).changedTouches[0] : event;
      const { clientX = finger.x, clientY = finger.y } = at as Partial<Touch>;
      const [x, y] = [Math.abs(clientX - finger.x), Math.abs(clientY - finger.y)];
      // The first clear move decides for the whole press: 10px across and 3px down is sideways,
      // and later moves don't change that.
      if (Math.max(x, y) > CLEAR_PX) finger.isSideways ??= x > y;
      finger.value = value;
      return !finger.isSideways;
    },
  };
}
