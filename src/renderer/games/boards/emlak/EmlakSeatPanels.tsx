/*
 * Renders a button for each taken seat with its picture, cash, square count and status marks.
 * Pressing it asks the parent to show that seat's squares on the board, or to stop if they are
 * shown already; the parent holds this focus, and the panels keep only what they animate. Each
 * panel watches the seat's cash twice: one hook runs the shown number to the new value, the other
 * puts up short-lived labels with the gain or loss.
 */
import { LockKeyhole, Ticket } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import type { EmlakSeat, EmlakState } from '../../../../domain/games/emlak.ts';
import type { Id } from '../../../../domain/records.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { Tooltip } from '../../../shell/kit/index.ts';
import {
  PlayerAvatar,
  prefersReducedMotion,
  SeatStatusBadge,
  TurnTimerRing,
  usePlayerInfo,
  useStateChange,
  useTimers,
} from '../../kit/index.ts';
import { variables } from './blocks.tsx';
import { formatLira, PAWN_COLORS } from './names.ts';

interface EmlakSeatPanelsProps {
  s: EmlakState;
  meId: Id | undefined;
  deadlineAt: number | null;
  /** The seat whose squares the board shows. */
  focus: number | null;
  onFocus(seat: number | null): void;
  /** In one column beside the board. */
  vertical: boolean;
}

export function EmlakSeatPanels({ s, meId, deadlineAt, focus, onFocus, vertical }: EmlakSeatPanelsProps) {
  const { seats, phase, turn, step, trade, turn_ms, board } = s;
  // Empty seats are skipped but the index from the full array is kept, since turn, focus, colours
  // and ownership on the board all refer to it. In a list of A, null, B the second panel is still
  // seat 2.
  const taken = seats.flatMap((seat, index) => (seat ? { seat, index } : []));
  // Exactly four seats that are not in the side column are split into two pairs. Otherwise the
  // column count applies: up to two seats get 2 columns, more get 3.
  const isCompact = !vertical && taken.length === 4;
  const columns = vertical ? 1 : taken.length <= 2 ? 2 : 3;
  // In a wait step or while a trade is open no panel gets a deadline, so the ring disappears
  // although the seat keeps its turn mark.
  const isRunning = phase === 'playing' && step !== 'wait' && !trade;
  const panels = taken.map(({ seat, index }) => (
    <EmlakSeatPanel
      key={index}
      compact={isCompact}
      i={index}
      seat={seat}
      me={seat.user === meId}
      turn={phase === 'playing' && index === turn}
      deadlineAt={isRunning && index === turn ? deadlineAt : null}
      total={turn_ms}
      focused={focus === index}
      props={board.filter((cell) => cell?.o === index).length}
      onClick={() => onFocus(focus === index ? null : index)}
    />
  ));
  return (
    <div className="purses" style={variables({ '--columns': columns })}>
      {isCompact ? (
        // Four in a row, or two below two.
        <>
          <div className="pair">{panels.slice(0, 2)}</div>
          <div className="pair">{panels.slice(2)}</div>
        </>
      ) : (
        panels
      )}
    </div>
  );
}

interface EmlakSeatPanelProps {
  compact: boolean;
  i: number;
  seat: EmlakSeat;
  me: boolean;
  turn: boolean;
  deadlineAt: number | null;
  total: number;
  focused: boolean;
  /** Squares owned. */
  props: number;
  onClick(): void;
}

function EmlakSeatPanel(panel: EmlakSeatPanelProps) {
  const { compact, i, seat, me, turn, deadlineAt, total, focused, props, onClick } = panel;
  const { name } = usePlayerInfo(seat.user);
  const size = compact ? 24 : 30;
  return (
    <Tooltip label={translate('Mülklerini tahtada göster')}>
      <button
        type="button"
        aria-pressed={focused}
        className={joinClassNames('purse', { compact, mine: me, turn, broke: seat.bankrupt })}
        style={variables({ '--owner': PAWN_COLORS[i]! })}
        onClick={onClick}
      >
        <span className="face">
          <PlayerAvatar userId={seat.user} size={size} />
          {turn && deadlineAt !== null && total > 0 && (
            <TurnTimerRing deadlineAt={deadlineAt} total={total} size={size + 8} />
          )}
        </span>
        <span className="who">
          <span className="name">{name}</span>
          <Cash value={seat.cash} />
          <small>
            <span>{seat.bankrupt ? translate('İFLAS') : translate('{n} mülk', { n: props })}</span>
            {seat.jail !== null && <LockKeyhole size={12} role="img" aria-label={translate('Nezarette')} />}
            {seat.jail_cards > 0 && (
              <Ticket size={12} role="img" aria-label={translate('Nezaretten çıkış kartı')} />
            )}
          </small>
        </span>
        {seat.away && !seat.bankrupt && <SeatStatusBadge away />}
        <CashDeltas value={seat.cash} />
      </button>
    </Tooltip>
  );
}

const COUNT_MS = 550;

const Cash = ({ value }: { value: number }) => <b>{formatLira(useCountUp(value))}</b>;

/** Runs from the last value to the new one, even when it is still on its way to the last. */
function useCountUp(value: number): number {
  // Starts at the value itself, so the first render shows the cash without counting up to it.
  const [shown, setShown] = useState(value);
  const stop = useRef<() => void>(undefined);
  useStateChange(value, (now, before) => {
    // An earlier count has to stop first, or two loops would write shown in turn. This matters
    // with reduced motion too, where a leftover loop would overwrite the number that was just set.
    stop.current?.();
    if (prefersReducedMotion()) setShown(now);
    else stop.current = countFrom(before, now, setShown);
  });
  // Reads stop.current at unmount, so it cancels the latest count and not the one known at the
  // first render.
  useEffect(() => () => stop.current?.(), []);
  return shown;
}

/** Shows the numbers between the two, one after the other. Returns what stops it. */
function countFrom(from: number, to: number, show: (value: number) => void): () => void {
  const start = performance.now();
  let frame = 0;
  const tick = () => {
    // Capped at 1, so the last frame lands exactly on the target and no further one is requested.
    const done = Math.min(1, (performance.now() - start) / COUNT_MS);
    // Quick at first and slow at the end. From 1500 to 1300, half of the time gives 1 - 0.125 =
    // 0.875 of the way, so 1325 is shown.
    show(Math.round(from + (to - from) * (1 - (1 - done) ** 3)));
    if (done < 1) frame = requestAnimationFrame(tick);
  };
  frame = requestAnimationFrame(tick);
  // frame is read when the caller stops the count, so the request cancelled is the one made last.
  return () => cancelAnimationFrame(frame);
}

const DELTA_MS = 1450;
/**
 * In a quick run of changes the oldest label gives way as soon as a fourth arrives, before its
 * time is up.
 */
const MOST_DELTAS = 3;

function useCashDeltas(value: number): { id: number; d: number }[] {
  const [deltas, setDeltas] = useState<{ id: number; d: number }[]>([]);
  // Numbers the labels, so that two equal amounts have different keys and each timer removes its
  // own. It is a ref because counting up needs no render.
  const last = useRef(0);
  const later = useTimers();
  useStateChange(value, (now, before) => {
    const id = ++last.current;
    setDeltas((known) => [...known, { id, d: now - before }].slice(-MOST_DELTAS));
    // If the label was already pushed out by newer ones, the filter matches nothing and the others
    // stay.
    later(() => setDeltas((known) => known.filter((delta) => delta.id !== id)), DELTA_MS);
  });
  return deltas;
}

/**
 * The sign is chosen by d and the amount is formatted from its absolute value, so a loss can't get
 * two minus signs. The first character of the formatted amount is cut off.
 */
const CashDeltas = ({ value }: { value: number }) =>
  useCashDeltas(value).map(({ id, d }) => (
    <i key={id} className={joinClassNames('delta', d < 0 && 'loss')}>
      {d < 0 ? '−' : '+'}
      {formatLira(Math.abs(d)).slice(1)}
    </i>
  ));
