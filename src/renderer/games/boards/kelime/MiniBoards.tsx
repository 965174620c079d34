/** How far the others are: their marks, without letters. */
import { Check, Zap } from 'lucide-react';
import type { ReactNode } from 'react';
import {
  KELIME_LETTERS,
  KELIME_ROWS,
  type KelimeMark,
  type KelimeSeat,
} from '../../../../domain/games/kelime.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { PlayerAvatar, usePlayerInfo } from '../../kit/index.ts';

/**
 * Draws the whole board from the start, with bare tiles where no mark has come yet. The key gains
 * a "!" once a tile has its mark, so React puts a new element there instead of changing the old
 * one.
 */
export const MiniBoard = ({ rows }: { rows: readonly KelimeMark[][] }) => (
  <span className="mini-board" aria-hidden>
    {Array.from({ length: KELIME_ROWS * KELIME_LETTERS }, (_, index) => {
      // Turns the running index into row and column: with five letters, tile 7 is row 1, letter 2,
      // both counted from 0. A row that is not there gives undefined.
      const mark = rows[Math.floor(index / KELIME_LETTERS)]?.[index % KELIME_LETTERS];
      return (
        <i
          key={`${index}${mark === undefined ? '' : '!'}`}
          className={mark === undefined ? '' : `mark-${mark}`}
        />
      );
    })}
  </span>
);

export const WaitingBadge = () => (
  <span className="pill">{translateWithContext('kelime', 'SONRAKİ ELDE')}</span>
);

/**
 * The icon alone tells who was first, so it has a label, unlike the check mark beside it, which is
 * hidden from screen readers.
 */
export const FirstSolverIcon = () => <Zap size={14} role="img" aria-label={translate('İlk çözen')} />;

/**
 * The order of the checks decides what is seen. A solved seat is also done, so it must be caught
 * before the X for used-up tries, and who leaves after finishing still shows the result and not
 * the badge for leaving.
 */
function KelimeSeatMeta({ seat }: { seat: KelimeSeat }) {
  if (seat.waiting) return <WaitingBadge />;
  if (seat.solved) {
    return (
      <span className="progress solved">
        <Check size={14} aria-hidden />
        {seat.tries}/{KELIME_ROWS}
        {seat.first && <FirstSolverIcon />}
      </span>
    );
  }
  if (seat.done) return <span className="progress">X/{KELIME_ROWS}</span>;
  if (seat.away) return <span className="pill">{translate('AYRILDI')}</span>;
  return (
    <span className="progress">
      {seat.tries}/{KELIME_ROWS}
    </span>
  );
}

/**
 * A component of its own, because the lists below draw seats in a loop and a hook can't be called
 * inside a `map` callback.
 */
function PlayerName({ seat, size }: { seat: KelimeSeat; size: number }) {
  const { name } = usePlayerInfo(seat.user);
  return (
    <span className="player">
      <PlayerAvatar userId={seat.user} size={size} />
      <span>{name}</span>
    </span>
  );
}

/**
 * Empty seats must be filtered out before they come here. The lists use `user` as the key, so a
 * player may appear once.
 */
interface SeatsProps {
  seats: readonly KelimeSeat[];
}

/**
 * Marks solved seats in the row and in the side list; the grid for watchers goes without it.
 */
const rivalClass = ({ solved }: KelimeSeat) => joinClassNames('rival', solved && 'has-solved');

/** Above my board. */
export const MiniBoardsRow = ({ seats }: SeatsProps) => (
  <div className="rivals">
    {seats.map((seat) => (
      <div key={seat.user} className={rivalClass(seat)}>
        <PlayerName seat={seat} size={16} />
        <MiniBoard rows={seat.rows} />
        <KelimeSeatMeta seat={seat} />
      </div>
    ))}
  </div>
);

/** Beside my board. */
export const SeatSideList = ({ seats }: SeatsProps) => (
  <aside className="rivals-beside" aria-label={translate('Diğer oyuncular')}>
    {seats.map((seat) => (
      <div key={seat.user} className={rivalClass(seat)}>
        <MiniBoard rows={seat.rows} />
        <div>
          <PlayerName seat={seat} size={18} />
          <small>{translate('{n} puan', { n: seat.total })}</small>
          <KelimeSeatMeta seat={seat} />
        </div>
      </div>
    ))}
  </aside>
);

/** For who only watches: everybody's board. */
export const SeatGrid = ({ seats }: SeatsProps) => (
  <div className="watched">
    {seats.map((seat) => (
      <div key={seat.user} className="rival">
        <PlayerName seat={seat} size={18} />
        <MiniBoard rows={seat.rows} />
        <KelimeSeatMeta seat={seat} />
      </div>
    ))}
  </div>
);

/**
 * `rank` counts from 1, and 1 gets a class of its own. `children` are the columns after the name,
 * which differ between the end of a round and of a match.
 */
interface StandingRowProps {
  rank: number;
  seat: KelimeSeat;
  isMe: boolean;
  children: ReactNode;
}

/** One line of a result. */
export function RankedPlayer({ rank, seat, isMe, children }: StandingRowProps) {
  const { name } = usePlayerInfo(seat.user);
  return (
    <li className={joinClassNames('standing', isMe && 'mine', rank === 1 && 'first')}>
      <span className="rank">{rank}</span>
      <PlayerAvatar userId={seat.user} size={22} />
      <span className="name">{name}</span>
      {children}
    </li>
  );
}
