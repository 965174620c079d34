/*
 * Draws the whole board: the centre with pot, festival and dice, one cell for each entry of
 * EMLAK_BOARD, and the layer of tokens above them. It keeps no game state; everything comes in as
 * props, and a click goes back out as the index of its square. That index ties things together,
 * since the cells, the festival, the selectable set and the landing pulse all refer to it. The
 * measured width of the plane decides how much text the cells show and how large tokens and
 * overlay are.
 */
import { PartyPopper } from 'lucide-react';
import { type ReactNode, useRef } from 'react';
import { EMLAK_BOARD } from '../../../../domain/games/emlak-board.ts';
import type { EmlakMap, EmlakState } from '../../../../domain/games/emlak.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { Tooltip } from '../../../shell/kit/index.ts';
import { useSize } from '../../kit/index.ts';
import { variables } from './blocks.tsx';
import { EmlakCellView } from './EmlakCellView.tsx';
import { EmlakDice } from './EmlakDice.tsx';
import { EmlakTokenLayer } from './EmlakTokens.tsx';
import { EMLAK_TILT_DEG } from './layout.ts';
import type { LandingPulse } from './use-emlak-events.ts';
import type { EmlakViewPrefs } from './use-emlak-view.ts';
import { emlakSquareName, formatLira } from './names.ts';

/**
 * Only the part of the state that the board draws, so a caller can show a board without having a
 * whole EmlakState.
 */
type Shown = Pick<
  EmlakState,
  'map' | 'board' | 'seats' | 'festival' | 'pot' | 'dice' | 'rolls' | 'move' | 'moves'
>;

interface EmlakBoardProps extends Shown, EmlakViewPrefs {
  /** Null outside of a game. */
  turn: number | null;
  /**
   * Null marks no square at all, the same as an empty set.
   */
  selectable: ReadonlySet<number> | null;
  /** All squares fade but this seat's. */
  dimFor: number | null;
  /**
   * The square where a move ended together with that move's number. Only that square gets the
   * number, all others get 0.
   */
  pulse: LandingPulse | null;
  onCell(sq: number): void;
  /** Over the board, without its tilt. */
  overlay: ReactNode;
}

/** From here on whole names can be read. The plane is drawn at twice its size. */
const LEGIBLE = 1060;

/**
 * The tilt is a CSS variable on the outermost element, set to 0deg when flat, so both views share
 * the same tree and switching doesn't rebuild the cells.
 */
export function EmlakBoard(props: EmlakBoardProps) {
  const { map, board, seats, festival, pot, dice, rolls, move, moves, rot, tilt, turn } = props;
  // With dimFor set, a square fades unless its owner is exactly that seat. Unowned squares and
  // those with no cell fade too, as null and undefined never equal a seat number.
  const { selectable, dimFor, pulse, onCell, overlay } = props;
  const plane = useRef<HTMLDivElement>(null);
  // Tokens and overlay scale with this width. A width of 1000 gives tokens of 2 × 17 = 34, and 24
  // is the least; halving before rounding keeps the size even. The overlay has a zoom of 0.8 at
  // 552, stays at 1 from 690 up and never goes below 0.65.
  const { width } = useSize(plane);
  return (
    <div
      className={joinClassNames('board', tilt && 'tilted')}
      style={variables({ '--tilt': `${tilt ? EMLAK_TILT_DEG : 0}deg` })}
    >
      <div className="stand">
        <div ref={plane} className="plane">
          <EmlakBoardCentre map={map} pot={pot} festival={festival}>
            <EmlakDice dice={dice} rolls={rolls} />
          </EmlakBoardCentre>
          {EMLAK_BOARD.map((_, sq) => (
            <EmlakCellView
              // The board never changes its order.
              // oxlint-disable-next-line react/no-array-index-key
              key={sq}
              sq={sq}
              map={map}
              isLegible={width >= LEGIBLE}
              cell={board[sq] ?? null}
              rot={rot}
              festival={festival === sq}
              selectable={selectable?.has(sq) ?? false}
              dim={dimFor !== null && board[sq]?.o !== dimFor}
              pulse={pulse?.sq === sq ? pulse.n : 0}
              onClick={() => onCell(sq)}
            />
          ))}
          <EmlakTokenLayer
            seats={seats}
            rot={rot}
            turn={turn}
            // The plane is drawn at twice its size.
            face={2 * Math.max(12, Math.round((0.034 * width) / 2))}
            move={move}
            moves={moves}
          />
        </div>
      </div>
      {/* As large as can be read, and no larger than a small board. */}
      <div className="over-board" style={{ zoom: Math.min(1, Math.max(0.65, width / 690)) }}>
        {overlay}
      </div>
    </div>
  );
}

interface EmlakBoardCentreProps {
  map: EmlakMap;
  pot: number;
  festival: number | null;
  children: ReactNode;
}

/**
 * An empty pot is hidden, but the festival is compared with null, because it is an index and 0
 * would count as a square. The dice come in as children, which keeps the centre free of their
 * animation.
 */
const EmlakBoardCentre = ({ map, pot, festival, children }: EmlakBoardCentreProps) => (
  <div className="centre">
    <strong>{translate('EMLAK KRALI')}</strong>
    <small>{map === 'world' ? translate('DÜNYA TURU') : translate('TÜRKİYE TURU')}</small>
    {pot > 0 && (
      <Tooltip label={translate('Festival kasası: Festival karesine gelen hepsini alır')}>
        <span className="pill kitty">
          <PartyPopper aria-hidden />
          {formatLira(pot)}
        </span>
      </Tooltip>
    )}
    {festival !== null && (
      <span className="pill gold kitty right">
        {translate('Festival: {name} ×2', { name: emlakSquareName(map, festival) })}
      </span>
    )}
    {children}
  </div>
);
