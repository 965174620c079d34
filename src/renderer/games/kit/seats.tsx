/** People and computers at a table, as every game shows them. */
import { Bot, LogOut } from 'lucide-react';
import { createContext, type CSSProperties, type ReactNode, use, useEffect, useRef } from 'react';
import { type AnyGameState, type GameSeat, isGameOver } from '../../../domain/games/common.ts';
import type { Id } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Button, IconButton } from '../../shell/kit/index.ts';
import type { Act } from './game.ts';
import { usePlayerInfo } from './players.ts';

export const BotAvatar = ({ size }: { size: number }) => (
  <span className="bot-avatar" style={{ '--size': `${size}px` } as CSSProperties} aria-hidden>
    <Bot size={0.58 * size} />
  </span>
);

export function PlayerAvatar({ userId, size }: { userId: Id; size: number }) {
  const { user, bot } = usePlayerInfo(userId);
  if (bot) return <BotAvatar size={size} />;
  if (user) return <Avatar user={user} size={size} />;
  return <span className="unknown-avatar" style={{ '--size': `${size}px` } as CSSProperties} />;
}

/** As plain text: what stands around it cuts it off. */
export const PlayerName = ({ user }: { user: Id }) => usePlayerInfo(user).name;

interface SeatAvatarProps {
  userId: Id;
  size?: number;
  /** It is their turn. With a deadline and the length of a turn a ring shows the time left. */
  turn?: boolean;
  deadlineAt?: number | null;
  /** Milliseconds. */
  total?: number;
  /** This is me. */
  me?: boolean;
  /** A level, a balance, a score. For a 0 to be shown it has to be a text. */
  sub?: ReactNode;
  className?: string;
}

export function SeatAvatar({
  userId,
  size = 34,
  turn = false,
  deadlineAt,
  total,
  me = false,
  sub,
  className,
}: SeatAvatarProps) {
  const { name } = usePlayerInfo(userId);
  return (
    <span className={joinClassNames('seat', me && 'mine', turn && 'turn', className)}>
      <span className="face">
        <PlayerAvatar userId={userId} size={size} />
        {turn && deadlineAt && total && (
          <TurnTimerRing deadlineAt={deadlineAt} total={total} size={size + 8} />
        )}
      </span>
      <span className="name">{name}</span>
      {sub ? <small>{sub}</small> : null}
    </span>
  );
}

const LATE_MS = 5000;

/** The time left of a turn: one movement for each deadline. */
export function TurnTimerRing({
  deadlineAt,
  total,
  size,
}: {
  deadlineAt: number;
  total: number;
  size: number;
}) {
  const arc = useRef<SVGCircleElement>(null);
  const radius = size / 2 - 2;
  useEffect(() => {
    const remaining = Math.max(0, deadlineAt - performance.now());
    const full = 2 * Math.PI * radius;
    const gone = full * (1 - Math.min(1, remaining / total));
    const running = arc.current!.animate([{ strokeDashoffset: gone }, { strokeDashoffset: full }], {
      duration: remaining,
      fill: 'forwards',
    });
    return () => running.cancel();
  }, [deadlineAt, total, radius]);
  useEffect(() => {
    arc.current!.classList.toggle('late', deadlineAt - performance.now() < LATE_MS);
  });
  const circle = { cx: size / 2, cy: size / 2, r: radius };
  return (
    <svg className="turn-ring" width={size} height={size} aria-hidden>
      <circle {...circle} />
      <circle {...circle} ref={arc} strokeDasharray={2 * Math.PI * radius} />
    </svg>
  );
}

/** Why somebody's cards move by themselves, or don't. */
export function SeatStatusBadge({ away, waiting }: Pick<GameSeat, 'away' | 'waiting'>) {
  if (away) return <span className="pill away">{translate('BİLGİSAYAR OYNUYOR')}</span>;
  return waiting ? <span className="pill">{translate('SONRAKİ ELDE')}</span> : null;
}

interface TakeSeatButtonProps {
  seats: readonly (GameSeat | null)[];
  act: Act;
  /** What an empty seat offers, in a game without hands. */
  next?: string;
}

/** For spectators of a running game. The server decides which seat it is. */
export function TakeSeatButton({ seats, act, next = translate('Sonraki ele otur') }: TakeSeatButtonProps) {
  const hasComputer = seats.some((seat) => seat?.bot);
  if (!hasComputer && seats.every(Boolean)) return null;
  return (
    <Button size="sm" onClick={() => act({ op: 'sit' })}>
      {hasComputer ? translate('Bilgisayarın yerine geç') : next}
    </Button>
  );
}

type Seating = Pick<AnyGameState, 'seats' | 'me'>;

/** Who sits there now, while a view shows a finished game with all who have played it. */
export const PresentSeating = createContext<Seating | null>(null);

export const useSeating = (shown: Seating): Seating => use(PresentSeating) ?? shown;

interface SeatButtonProps {
  state: AnyGameState;
  act: Act;
  /** What getting up in the middle of a game does. */
  leaveLabel?: string;
  /** What an empty seat offers, in a game without hands. */
  next?: string;
}

/** At the end of the bar: sitting down for spectators, getting up for players. */
export function SeatButton({ state, act, leaveLabel, next }: SeatButtonProps) {
  const { seats, me } = useSeating(state);
  const isOver = isGameOver(state);
  if (me.seat === null) return isOver ? null : <TakeSeatButton seats={seats} act={act} next={next} />;
  const isFree = isOver || seats[me.seat]?.waiting;
  return (
    <IconButton
      label={(!isFree && leaveLabel) || translate('Masadan kalk')}
      onClick={() => act({ op: 'leave' })}
    >
      <LogOut size={18} aria-hidden />
    </IconButton>
  );
}

interface PlayAgainButtonProps {
  state: AnyGameState;
  act: Act;
  /** So many have to be left. */
  least?: number;
}

/** Under a result, for who still sits there. */
export function PlayAgainButton({ state, act, least = 2 }: PlayAgainButtonProps) {
  const { seats, me } = useSeating(state);
  if (me.seat === null) return null;
  return (
    <Button size="sm" disabled={seats.filter(Boolean).length < least} onClick={() => act({ op: 'start' })}>
      {translate('Yeniden oyna')}
    </Button>
  );
}
