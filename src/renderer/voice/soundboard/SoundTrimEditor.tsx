import { Play, Square } from 'lucide-react';
import {
  type KeyboardEvent,
  type PointerEvent,
  type ReactNode,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { SOUNDBOARD_CLIP_MAX_SECONDS } from '../../../domain/limits.ts';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { Button } from '../../shell/kit/index.ts';
import { paintWaveform } from './paint-waveform.ts';
import {
  clampSelection,
  moveSelection,
  type Selection,
  SOUNDBOARD_MIN_SELECTION_SECONDS,
  waveformPeaks,
} from './selection.ts';
import { useSelectionPlayback } from './use-selection-playback.ts';

interface SoundTrimEditorProps extends Selection {
  buffer: AudioBuffer;
  /** How loud it is listened to, from 0 to 1. */
  volume: number;
  onChange(start: number, end: number): void;
}

type View = readonly [from: number, to: number];
/** While the pointer moves: where it is, and how far it has come, in seconds. */
type Drag = (time: number, travel: number) => void;

const KEY_STEP = 0.05;
const LARGE_KEY_STEP = 0.5;

/** Cuts a stretch out of a sound: the whole above, where that is long, and the chosen part below. */
export function SoundTrimEditor({ buffer, start, end, volume, onChange }: SoundTrimEditorProps) {
  const { duration } = buffer;
  const selection = { start, end };
  const playback = useSelectionPlayback(buffer, selection, volume);
  // It stays as it is while something in it is dragged.
  const [heldView, holdView] = useState<View | null>(null);
  const isLong = duration > SOUNDBOARD_CLIP_MAX_SECONDS + 0.5;
  const room = Math.max(0.6, 0.35 * (end - start));
  const detail: View =
    heldView ?? (isLong ? [Math.max(0, start - room), Math.min(duration, end + room)] : [0, duration]);
  const whole: View = [0, duration];

  const choose = (next: Selection) => {
    playback.stop();
    onChange(next.start, next.end);
  };
  /** Each handle keeps away from the other, or takes it along. */
  const pull = (side: keyof Selection, time: number, now: Selection): Selection =>
    clampSelection(
      side === 'start'
        ? { start: Math.min(time, now.end - SOUNDBOARD_MIN_SELECTION_SECONDS), end: now.end }
        : { start: now.start, end: Math.max(time, now.start + SOUNDBOARD_MIN_SELECTION_SECONDS) },
      now,
      duration,
    );
  const dragHandle = (side: keyof Selection) => (event: PointerEvent<HTMLElement>) => {
    let now = selection;
    holdView(detail);
    const drag: Drag = (time) => {
      now = pull(side, time, now);
      onChange(now.start, now.end);
    };
    followPointer(event, detail, drag, () => holdView(null));
  };
  const dragBox = (view: View, isDetail: boolean) => (event: PointerEvent<HTMLElement>) => {
    if (isDetail) holdView(detail);
    const drag: Drag = (_, travel) => {
      const next = moveSelection(selection, travel, duration);
      if (isDetail) onChange(next.start, next.end);
      else choose(next);
    };
    followPointer(event, view, drag, () => holdView(null));
  };
  const moveWithKeys = (side: keyof Selection) => (event: KeyboardEvent) => {
    const direction = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 }[event.key];
    if (!direction) return;
    event.preventDefault();
    choose(pull(side, selection[side] + direction * (event.shiftKey ? LARGE_KEY_STEP : KEY_STEP), selection));
  };

  const handle = (side: keyof Selection, label: string) => (
    <span
      role="slider"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={hundredths(duration)}
      aria-valuenow={hundredths(selection[side])}
      aria-valuetext={formatSeconds(selection[side])}
      className={joinClassNames('grip', side)}
      onPointerDown={dragHandle(side)}
      onKeyDown={moveWithKeys(side)}
    />
  );
  const length = end - start;
  return (
    <div className="sound-trim">
      {isLong && (
        <Lane
          buffer={buffer}
          view={whole}
          selection={selection}
          label={translate('Bütün ses: seçimi taşımak için tıkla ya da sürükle')}
          onMoveStart={dragBox(whole, false)}
          onPick={(time) => choose(moveSelection(selection, time - (start + end) / 2, duration))}
        />
      )}
      <Lane buffer={buffer} view={detail} selection={selection} onMoveStart={dragBox(detail, true)}>
        {handle('start', translate('Başlangıç'))}
        {handle('end', translate('Bitiş'))}
        {playback.timeOf && <Playhead timeOf={playback.timeOf} view={detail} />}
      </Lane>
      <div className="listen">
        <Button variant="secondary" size="sm" onClick={playback.timeOf ? playback.stop : playback.play}>
          {playback.timeOf ? <Square size={16} aria-hidden /> : <Play size={16} aria-hidden />}
          {playback.timeOf ? translate('Durdur') : translate('Seçimi dinle')}
        </Button>
        <span>
          {formatSeconds(start)} – {formatSeconds(end)}
        </span>
        <span>
          <b data-full={length > SOUNDBOARD_CLIP_MAX_SECONDS - 0.05 || undefined}>
            {translate('{sec} sn', { sec: length.toFixed(2) })}
          </b>
          {' / '}
          {SOUNDBOARD_CLIP_MAX_SECONDS}
        </span>
      </div>
    </div>
  );
}

interface LaneProps {
  buffer: AudioBuffer;
  view: View;
  selection: Selection;
  /** Only the whole sound has one. */
  label?: string;
  onMoveStart(event: PointerEvent<HTMLElement>): void;
  /** A click beside the selection. */
  onPick?: (time: number) => void;
  /** What stands over the waveform. */
  children?: ReactNode;
}

function Lane({ buffer, view, selection, label, onMoveStart, onPick, children }: LaneProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const [from, to] = view;
  const { start, end } = selection;
  useLayoutEffect(() => {
    const element = canvas.current!;
    const columns = Math.max(40, Math.floor(element.clientWidth / 3));
    paintWaveform(element, waveformPeaks(buffer, from, to, columns), { start, end }, [from, to]);
  }, [buffer, from, to, start, end]);

  const pick = (event: PointerEvent<HTMLElement>) => {
    if (event.button !== 0 || !onPick) return;
    const { left, width } = event.currentTarget.getBoundingClientRect();
    onPick(from + ((event.clientX - left) / width) * (to - from));
  };
  const share = (time: number) => `${((time - from) / (to - from)) * 100}%`;
  return (
    <div
      role="group"
      aria-label={label}
      className={joinClassNames('lane', label && 'whole')}
      onPointerDown={pick}
    >
      <div
        className="chosen"
        style={{ left: share(start), width: `calc(${share(end)} - ${share(start)})` }}
        onPointerDown={onMoveStart}
      />
      <canvas ref={canvas} />
      <div className="over" style={{ left: share(start), width: `calc(${share(end)} - ${share(start)})` }}>
        {children}
      </div>
    </div>
  );
}

/** Runs over the selection, which it lies in. */
function Playhead({ timeOf, view: [from, to] }: { timeOf: () => number; view: View }) {
  const line = useRef<HTMLElement>(null);
  useEffect(() => {
    let frame = 0;
    const draw = () => {
      const lane = line.current?.closest('.lane');
      const box = line.current?.parentElement;
      if (lane instanceof HTMLElement && box) {
        const x = ((timeOf() - from) / (to - from)) * lane.clientWidth - box.offsetLeft;
        line.current!.style.translate = `${x}px`;
        line.current!.hidden = x > box.clientWidth;
      }
      frame = requestAnimationFrame(draw);
    };
    draw();
    return () => cancelAnimationFrame(frame);
  }, [timeOf, from, to]);
  return <i ref={line} className="now" aria-hidden />;
}

/** Until the button is let go of, also outside of the lane. */
function followPointer(
  event: PointerEvent<HTMLElement>,
  [from, to]: View,
  drag: Drag,
  end: () => void,
): void {
  // The lane would take it for a click.
  event.stopPropagation();
  const lane = event.currentTarget.closest('.lane');
  if (event.button !== 0 || !lane) return end();
  const { left, width } = lane.getBoundingClientRect();
  const timeAt = ({ clientX }: { clientX: number }) => from + ((clientX - left) / width) * (to - from);
  const first = timeAt(event);
  const target = event.currentTarget;
  target.setPointerCapture(event.pointerId);
  const stop = new AbortController();
  const move = (now: globalThis.PointerEvent) => drag(timeAt(now), timeAt(now) - first);
  target.addEventListener('pointermove', move, { signal: stop.signal });
  for (const over of ['pointerup', 'pointercancel'] as const) {
    target.addEventListener(
      over,
      () => {
        stop.abort();
        end();
      },
      { signal: stop.signal },
    );
  }
}

const hundredths = (seconds: number): number => Math.round(seconds * 100) / 100;

/** "1:05.50" */
const formatSeconds = (seconds: number): string => {
  const whole = hundredths(seconds);
  const minutes = Math.floor(whole / 60);
  return `${minutes}:${(whole - 60 * minutes).toFixed(2).padStart(5, '0')}`;
};
