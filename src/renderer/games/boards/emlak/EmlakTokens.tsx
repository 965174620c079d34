/*
 * Places a pawn for each seat that is not bankrupt and animates the latest move. A pawn is laid
 * out on its final square at once; the effect then plays the way there with transforms that start
 * back at the squares it came from and end at none. The outer span carries the way across the
 * board and an inner one the hop or leap, because two animations of transform on one element would
 * override each other.
 */
import { useEffect, useRef } from 'react';
import {
  DICE_ROLL_MS,
  JAIL_MOVE_MS,
  TOKEN_HOP_MS,
  TRAVEL_MOVE_MS,
} from '../../../../domain/games/emlak-board.ts';
import type { EmlakMove, EmlakSeat } from '../../../../domain/games/emlak.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { Avatar } from '../../../shell/kit/index.ts';
import { BotAvatar, prefersReducedMotion, usePlayerInfo } from '../../kit/index.ts';
import { variables } from './blocks.tsx';
import { type Rotation, squareCenter, squaresPassed, TOKEN_OFFSETS } from './layout.ts';
import { PAWN_COLORS } from './names.ts';

interface Moved {
  move: EmlakMove | null;
  /** Rises with every move. */
  moves: number;
}

interface EmlakTokenLayerProps extends Moved {
  seats: readonly (EmlakSeat | null)[];
  rot: Rotation;
  turn: number | null;
  /** Of a picture, in pixels. */
  face: number;
}

export function EmlakTokenLayer({ seats, rot, turn, face, move, moves }: EmlakTokenLayerProps) {
  const pawns = seats.flatMap((seat, index) => (seat && !seat.bankrupt ? { seat, index } : []));
  return pawns.map(({ seat, index }) => {
    // Pawns on the same square share it: their number picks the list of offsets and a pawn's place
    // among them picks the entry, so no two take the same one. Bankrupt seats are already gone and
    // take up no room.
    const here = pawns.filter((other) => other.seat.pos === seat.pos);
    const [dx, dy] = TOKEN_OFFSETS[here.length]![here.findIndex((other) => other.index === index)]!;
    const { x, y } = squareCenter(seat.pos, rot);
    return (
      <EmlakToken
        key={index}
        seat={seat}
        index={index}
        x={x + dx}
        y={y + dy}
        rot={rot}
        active={index === turn}
        face={face}
        move={move}
        moves={moves}
      />
    );
  });
}

interface EmlakTokenProps extends Moved {
  seat: EmlakSeat;
  index: number;
  /** Where it stands, in hundredths of the board. */
  x: number;
  y: number;
  rot: Rotation;
  active: boolean;
  face: number;
}

function EmlakToken({ seat, index, x, y, rot, active, face, move, moves }: EmlakTokenProps) {
  const pawn = useRef<HTMLSpanElement>(null);
  const figure = useRef<HTMLSpanElement>(null);
  // Starts at the count of the first render, so opening the table during a game doesn't replay the
  // latest move.
  const seen = useRef(moves);

  // One movement for each move, not for each square: the page has nothing to do while a pawn walks.
  useEffect(() => {
    // The effect has no dependency list and runs after each render, so this check is what limits
    // it to once per move. The count is stored before the other returns: a move skipped for
    // reduced motion or another seat is not played later.
    if (seen.current === moves) return;
    seen.current = moves;
    if (!move || move.seat !== index || prefersReducedMotion()) return;
    const isWalk = move.kind === 'roll' || move.kind === 'card';
    // A roll or a card walks over squares; the other kinds leap in one go from where the pawn
    // stood. An empty path leaves nothing to play.
    const path = isWalk ? squaresPassed(move.from, move.steps) : [move.from];
    if (!path.length) return;
    const duration = isWalk
      ? path.length * TOKEN_HOP_MS
      : move.kind === 'jail'
        ? JAIL_MOVE_MS
        : TRAVEL_MOVE_MS;
    // A rolled pawn waits for the dice. Filling backwards holds the first keyframe during that
    // delay, without which the pawn would stand on its target before it sets off.
    const timing = { delay: move.kind === 'roll' ? DICE_ROLL_MS : 0, fill: 'backwards' } as const;
    // The offsets count from the final place, where left and top already point. With x at 50, a
    // square centred at 42 becomes -8cqw.
    const stops = path.map((sq) => {
      const from = squareCenter(sq, rot);
      return { transform: `translate(${from.x - x}cqw, ${from.y - y}cqw)` };
    });
    // Five squares make six keyframes with the final one, evenly spaced, so each of the five
    // stretches lasts one hop and keeps time with the figure's five iterations.
    pawn.current!.animate([...stops, { transform: 'none' }], { ...timing, duration });
    if (isWalk) {
      figure.current!.animate(
        [{ transform: 'none' }, { transform: 'translateY(-1.3cqw)', offset: 0.45 }, { transform: 'none' }],
        { ...timing, duration: TOKEN_HOP_MS, iterations: path.length, easing: 'ease-out' },
      );
    } else {
      figure.current!.animate(
        [{ transform: 'none' }, { transform: 'translateY(-3.2cqw) scale(1.25)' }, { transform: 'none' }],
        { ...timing, duration, easing: 'ease-in-out' },
      );
    }
  });

  return (
    <span
      ref={pawn}
      className={joinClassNames('pawn', active && 'active')}
      style={variables({ left: `${x}%`, top: `${y}%`, '--owner': PAWN_COLORS[index]! })}
    >
      <span className="upright">
        <span ref={figure}>
          <TokenAvatar user={seat.user} size={face} />
        </span>
      </span>
    </span>
  );
}

/**
 * A bot gets its own picture; a player whose user is not there gets a blank of the same size, so
 * the pawn keeps its shape.
 */
function TokenAvatar({ user: userId, size }: { user: string; size: number }) {
  const { user, bot } = usePlayerInfo(userId);
  if (bot) return <BotAvatar size={size} />;
  if (user) return <Avatar user={user} size={size} animate="never" />;
  return <span className="unknown-avatar" style={variables({ '--size': `${size}px` })} />;
}
