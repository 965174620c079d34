/*
 * Draws the reels, turns them from the stops of the previous spin to those of the new one, and
 * marks the wins once they rest. A new spin id creates a run, whose `from` decides whether the
 * reels turn or simply show the result. The layout effect on `run` starts animations, sounds and
 * teases. When the last reel stops, `from` becomes null, and the same effect runs again to report
 * the spin through `onStop`. A change in `slams` finishes the animations early but takes the same
 * path.
 */
import { memo, useEffect, useLayoutEffect, useRef, useState } from 'react';
import {
  reelWindow,
  SLOT_REELS,
  SLOT_ROWS,
  SLOT_SCATTER,
  type SlotSpin,
  type SlotState,
} from '../../../../domain/games/slot.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { gameSoundRecipes, prefersReducedMotion } from '../../kit/index.ts';
import { spinStrip } from './spin-strip.ts';
import { SLOT_SYMBOL_IMAGES } from './symbol-art.ts';
import { SLOT_LINE_COLORS, SLOT_SYMBOLS } from './symbols.ts';
import type { CycleEntry } from './use-win-line-cycle.ts';

interface SlotReelsProps {
  state: SlotState;
  spin: SlotSpin | null;
  /** It is still to be seen how this spin ends. */
  spinning: boolean;
  turbo: boolean;
  /** Stops all reels at once when it rises. */
  slams: number;
  entry: CycleEntry;
  /**
   * Also called on mount when a spin is already there, and for a spin that appears without
   * turning.
   */
  onStop(spinId: number): void;
  hasSound: boolean;
}

/** What the reels show, or on the way from where they stood. */
interface Run {
  spin: SlotSpin | null;
  stops: number[];
  /**
   * The stops the reels turn away from; null at rest.
   */
  from: number[] | null;
}

/**
 * Shown while there has been no spin yet.
 */
const FIRST_STOPS = [0, 4, 8, 12, 16];

export function SlotReels({ state, spin, spinning, turbo, slams, entry, onStop, hasSound }: SlotReelsProps) {
  const { strips, lines } = state;
  const [run, setRun] = useState<Run>(() => ({ spin, stops: spin?.stops ?? FIRST_STOPS, from: null }));
  // Sets state during render, so React renders again with the new run before showing the old one.
  // The id check ends this, as the ids match the next time.
  if (spin && spin.id !== run.spin?.id) {
    const canTurn = spinning && !prefersReducedMotion() && !document.hidden;
    setRun({ spin, stops: spin.stops, from: canTurn ? run.stops : null });
  }
  const [teased, setTeased] = useState(-1);
  const reels = useRef<HTMLDivElement>(null);
  const running = useRef<Animation[]>([]);
  // Keeps the newest props for the effect on `run`. As dependencies, a change of sound or turbo in
  // mid-spin would cancel the animations and start them over.
  const latest = useRef({ onStop, hasSound, turbo });
  // Must stand before the effect on `run`: layout effects of a component run in order, and that
  // one reads this ref.
  useLayoutEffect(() => {
    latest.current = { onStop, hasSound, turbo };
  });

  useLayoutEffect(() => {
    if (!run.spin) return;
    if (!run.from) return latest.current.onStop(run.spin.id);
    const { grid, reel_ms } = run.spin;
    const sounds = latest.current.hasSound ? gameSoundRecipes : null;
    sounds?.slotSpin(latest.current.turbo);
    // Running totals from the left: diamonds on reels 0, 2 and 3 give 1, 1, 2, 3, 3.
    const diamonds = grid.map((_, reel) => countDiamonds(grid.slice(0, reel + 1)));
    const teases = grid.flatMap((_, reel) => {
      // A reel is teased when the reels before it hold two diamonds or more. With totals 1, 1, 2,
      // 3, 3 those are reels 3 and 4, each from the moment its left neighbour is due to stop.
      if (!reel || diamonds[reel - 1]! < 2) return [];
      const tease = () => {
        setTeased(reel);
        sounds?.slotTease();
      };
      return setTimeout(tease, reel_ms[reel - 1]);
    });
    let left = SLOT_REELS;
    const stopReel = (reel: number) => {
      sounds?.slotStop();
      if (countDiamonds([grid[reel]!])) sounds?.slotScatter(diamonds[reel]!);
      // Only the last reel to finish goes on from here, in whatever order they stop.
      if (--left) return;
      // After a slam, tease timers may still be waiting.
      teases.forEach(clearTimeout);
      setTeased(-1);
      // A newer run that has come in meanwhile is left as it is.
      setRun((now) => (now === run ? { ...run, from: null } : now));
    };
    // Pairs strips with reels by their order in the document, so `.strip` must occur exactly once
    // in each reel.
    running.current = [...reels.current!.querySelectorAll<HTMLElement>('.strip')].map((strip, reel) => {
      const turning = turn(strip, reel_ms[reel]!);
      turning.onfinish = () => stopReel(reel);
      return turning;
    });
    return () => {
      teases.forEach(clearTimeout);
      setTeased(-1);
      // Cancelling doesn't fire `onfinish`, so an abandoned run reports no stops. It also lifts
      // the end position held by `fill: 'forwards'`.
      for (const turning of running.current) turning.cancel();
      running.current = [];
    };
  }, [run]);

  // Starts at the present count, so mounting is not taken for a slam.
  const lastSlam = useRef(slams);
  useEffect(() => {
    if (slams === lastSlam.current) return;
    lastSlam.current = slams;
    // `finish` jumps to the end and fires `onfinish`, so each reel still goes through `stopReel`.
    for (const turning of running.current) if (turning.playState !== 'finished') turning.finish();
  }, [slams]);

  const isResting = !run.from && !spinning;
  const marked = isResting && run.spin ? markedLines(run.spin, entry) : [];
  const cells = isResting && run.spin ? markedCells(run.spin, entry, lines) : new Set<string>();
  return (
    <div ref={reels} className="reels">
      {strips.map((strip, reel) => {
        const stop = run.stops[reel]!;
        // One digit for each row: '010' means that only the middle one has won. As strings, marks
        // and symbols are compared by value, so the memoized reels skip renders that change
        // nothing for them; new arrays would defeat that.
        const marks = cells.size
          ? Array.from({ length: SLOT_ROWS }, (_, row) => (cells.has(`${reel}${row}`) ? '1' : '0')).join('')
          : '';
        return (
          <Reel
            key={reel}
            symbols={(run.from
              ? spinStrip(strip, run.from[reel]!, stop, run.spin!.reel_ms[reel]!)
              : reelWindow(strip, stop)
            ).join('')}
            isTurning={run.from !== null}
            isTeased={reel === teased}
            marks={marks}
          />
        );
      })}
      {marked.length > 0 && (
        <svg className="lines" viewBox="0 0 500 300" preserveAspectRatio="none" aria-hidden>
          {marked.map((line) => {
            // Each cell is 100 units wide and high, and adding 50 finds its centre: rows 1, 0
            // begin with "50,150 150,50".
            const points = lines[line]!.map((row, reel) => `${100 * reel + 50},${100 * row + 50}`).join(' ');
            return (
              <g key={`${run.spin!.id} ${line}`}>
                <polyline points={points} pathLength={1} />
                <polyline points={points} pathLength={1} stroke={SLOT_LINE_COLORS[line]} />
              </g>
            );
          })}
        </svg>
      )}
    </div>
  );
}

const countDiamonds = (columns: readonly number[][]): number =>
  columns.flat().filter((sym) => sym === SLOT_SCATTER).length;

/**
 * 'all' keeps each winning line, a line's index only that one, and 'scatter' none.
 */
const markedLines = (spin: SlotSpin, entry: CycleEntry): number[] =>
  spin.lines.map(({ line }) => line).filter((line) => entry === 'all' || entry === line);

function markedCells(spin: SlotSpin, entry: CycleEntry, lines: readonly number[][]): Set<string> {
  const shown = markedLines(spin, entry);
  const cells = new Set<string>();
  for (const { line, count } of spin.lines) {
    if (!shown.includes(line)) continue;
    // Wins run from the first reel, so a count of 3 marks reels 0 to 2, each in the row the line
    // takes there.
    for (let reel = 0; reel < count; reel++) cells.add(`${reel}${lines[line]![reel]}`);
  }
  // Three diamonds are marked along with any entry; fewer only in the scatter entry, and only if
  // they paid.
  const hasDiamonds = spin.scatters >= 3 || (entry === 'scatter' && spin.scatter_win > 0);
  for (const [reel, column] of spin.grid.entries()) {
    for (const [row, sym] of column.entries()) {
      if (hasDiamonds && sym === SLOT_SCATTER) cells.add(`${reel}${row}`);
    }
  }
  return cells;
}

/** A small kick back, down through the window, and a small bounce at the stop. */
function turn(strip: HTMLElement, duration: number): Animation {
  const count = strip.childElementCount;
  // The percentage refers to the strip's own height, so in a strip of 60 cells, raising it by 57
  // is -95%.
  const raised = (cells: number) => `translateY(${(-100 * cells) / count}%)`;
  // At the start the last cells of the strip fill the window, and at the end the first ones do.
  // The strip must therefore carry the old symbols at its bottom and the new ones on top.
  const start = count - SLOT_ROWS;
  return strip.animate(
    [
      { transform: raised(start), easing: 'cubic-bezier(.5,0,.75,0)' },
      { transform: raised(start + 0.22), offset: 0.07, easing: 'cubic-bezier(.18,.55,.3,1)' },
      { transform: raised(-0.13), offset: 0.93, easing: 'cubic-bezier(.3,0,.4,1)' },
      { transform: raised(0) },
    ],
    { duration, fill: 'forwards' },
  );
}

interface ReelProps {
  /** Their numbers, one digit each. */
  symbols: string;
  isTurning: boolean;
  isTeased: boolean;
  /** For each row whether it has won; empty when nothing has. */
  marks: string;
}

/**
 * Only this outer span depends on the tease; the memoized strip inside keeps its many pictures
 * untouched when `isTeased` changes.
 */
const Reel = memo(function Reel({ symbols, isTurning, isTeased, marks }: ReelProps) {
  return (
    <span className={joinClassNames('reel', isTeased && 'teased')}>
      <ReelStrip symbols={symbols} isTurning={isTurning} marks={marks} />
    </span>
  );
});

const ReelStrip = memo(function ReelStrip({ symbols, isTurning, marks }: Omit<ReelProps, 'isTeased'>) {
  const count = symbols.length;
  // Relative to the window: with three rows, 3 cells give 100% and 60 cells 2000%.
  const height = `${(100 * count) / SLOT_ROWS}%`;
  // Hundreds pass by: each is no more than its picture.
  if (isTurning) {
    return (
      <span className="strip turning" style={{ height, backgroundSize: `100% ${100 / count}%` }}>
        {[...symbols].map((sym, place) => (
          <img key={place} src={SLOT_SYMBOL_IMAGES[Number(sym)]} alt="" />
        ))}
      </span>
    );
  }
  return (
    <span className="strip" style={{ height }}>
      {[...symbols].map((sym, place) => (
        <span key={place} className={joinClassNames(marks && (marks[place] === '1' ? 'on' : 'off'))}>
          <img
            src={SLOT_SYMBOL_IMAGES[Number(sym)]}
            alt={translate(SLOT_SYMBOLS[Number(sym)]!)}
            draggable={false}
          />
        </span>
      ))}
    </span>
  );
});
