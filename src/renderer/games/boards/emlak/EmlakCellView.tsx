/*
 * Draws one square of the board as a button, from the fixed data in EMLAK_BOARD and the changing
 * cell of the game. Place and side come from layout.ts for the current rotation, and colours go to
 * the stylesheet as CSS variables. Corners have a drawing of their own, while other squares are
 * put together from band, label, owner strip, mortgage hatch and festival badge. On a small board
 * names give way to icons or short forms, and the full text moves to the tooltip. A landing is
 * shown by a glow that plays once for each move number.
 */
import {
  ArrowLeft,
  BusFront,
  Droplets,
  Gem,
  LockKeyhole,
  type LucideIcon,
  PartyPopper,
  Plane,
  ReceiptText,
  Ship,
  TicketsPlane,
  TrainFront,
  Zap,
} from 'lucide-react';
import { useEffect, useRef } from 'react';
import { EMLAK_BOARD, EMLAK_SALARY, HOTEL } from '../../../../domain/games/emlak-board.ts';
import type { EmlakCell, EmlakMap } from '../../../../domain/games/emlak.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { prefersReducedMotion } from '../../kit/index.ts';
import { variables } from './blocks.tsx';
import { boardSquarePosition, type Rotation, squareBox } from './layout.ts';
import { emlakSquareName, formatLira, groupColor, PAWN_COLORS } from './names.ts';

interface EmlakCellViewProps {
  sq: number;
  map: EmlakMap;
  /**
   * Null for squares that have no changing state, such as corners or taxes; what they show comes
   * from the fixed board.
   */
  cell: EmlakCell | null;
  rot: Rotation;
  /** The board is large enough for whole names and prices. */
  isLegible: boolean;
  /** Its rent is doubled. */
  festival: boolean;
  selectable: boolean;
  dim: boolean;
  /** The number of the move that has just ended here, else 0. */
  pulse: number;
  onClick(): void;
}

/**
 * The index is that of EMLAK_BOARD and stays the same in all rotations; only the position and side
 * computed from it change.
 */
export function EmlakCellView(props: EmlakCellViewProps) {
  const { sq, map, cell, rot, isLegible, festival, selectable, dim, pulse, onClick } = props;
  // An index outside of the board would throw here. EmlakBoard takes its indexes from the same
  // array, so each has an entry.
  const { kind, group, tax } = EMLAK_BOARD[sq]!;
  const { side, isCorner } = boardSquarePosition(sq, rot);
  const name = emlakSquareName(map, sq);
  // The owner is a seat number, and seat 0 can own too, so it is compared with null.
  const isOwned = cell !== null && cell.o !== null;
  // A company's rent is shown as a factor, for example 4×, and all other rents as an amount of
  // money.
  const rent = cell && (kind === 'company' ? `${cell.r}×` : formatLira(cell.r));
  const price = formatLira(EMLAK_BOARD[sq]!.price ?? 0);
  // A mortgage hides the rent, and rent replaces the price once somebody owns the square. The !
  // holds because isOwned implies a cell, and with a cell there is a rent.
  const value = cell?.m ? translate('İPOTEK') : isOwned ? rent! : price;
  // Without a cell there is neither owner nor price to tell, so the name stands alone. This is
  // also the button's accessible name, which is why it is complete even when the visible text is
  // cut short.
  const label =
    cell === null
      ? name
      : isOwned
        ? translate('{name}: sahibi var, kira {rent}', { name, rent })
        : `${name}: ${price}`;
  // The tooltip is left out when the square can be read in full. Index -1 finds no pawn colour, so
  // an unowned square gets a transparent owner colour. Values over 7 characters get a class of
  // their own, and a tax amount appears only where there is no cell.
  return (
    <button
      type="button"
      aria-label={label}
      title={isLegible ? undefined : label}
      className={joinClassNames('cell', side, {
        corner: isCorner,
        owned: isOwned,
        tax: kind === 'tax',
        selectable,
        dim,
        terse: !isLegible,
      })}
      style={variables({
        ...squareBox(sq, rot),
        '--group': groupColor(group),
        '--owner': PAWN_COLORS[cell?.o ?? -1] ?? 'transparent',
      })}
      onClick={onClick}
    >
      {isCorner ? (
        <EmlakCorner sq={sq} />
      ) : (
        <>
          {kind === 'city' && (
            <span className="band">
              {cell && cell.l > 0 && (
                <EmlakBuildings level={cell.l} vertical={side === 'left' || side === 'right'} />
              )}
            </span>
          )}
          <span className="label">
            <EmlakCellLabel sq={sq} name={name} isWhole={isLegible} />
            {cell ? (
              <small className={joinClassNames(value.length > 7 && 'long')}>{value}</small>
            ) : (
              tax !== undefined && <small>{formatLira(tax)}</small>
            )}
          </span>
          {isOwned && <span className="strip" />}
          {cell?.m && <span className="hatch" />}
          {festival && (
            <span className="feast">
              <PartyPopper aria-hidden />
            </span>
          )}
        </>
      )}
      <LandingGlow pulse={pulse} />
    </button>
  );
}

/** Only its opacity changes: the board isn't painted anew for it. */
function LandingGlow({ pulse }: { pulse: number }) {
  const ref = useRef<HTMLSpanElement>(null);
  // Runs when the number changes, so a second landing on the same square glows again because its
  // move has another number. At 0 no span is rendered and the ref is empty, so the early return
  // must come before the animation.
  useEffect(() => {
    if (!pulse || prefersReducedMotion()) return;
    const frames = [{ opacity: 0 }, { opacity: 1, offset: 0.25 }, { opacity: 0 }];
    ref.current!.animate(frames, { duration: 900, easing: 'ease-out' });
  }, [pulse]);
  // The span goes away as soon as the pulse moves on to another square, which also ends a glow
  // still playing.
  return pulse ? <span ref={ref} className="glow" /> : null;
}

/**
 * Keyed by the index in EMLAK_BOARD. If a square moves there, its key must move here as well, or
 * the icon will stand on the wrong square.
 */
const ICONS: Record<number, readonly [LucideIcon, color: string]> = {
  4: [ReceiptText, '#a3262f'],
  5: [TrainFront, '#3d4656'],
  12: [Zap, '#c58a00'],
  15: [Ship, '#3d4656'],
  25: [BusFront, '#3d4656'],
  28: [Droplets, '#2a7fd0'],
  35: [Plane, '#3d4656'],
  38: [Gem, '#a3262f'],
};

/**
 * Chance squares leave early and look the same at every size; for the rest the name competes with
 * the icon for space.
 */
function EmlakCellLabel({ sq, name, isWhole }: { sq: number; name: string; isWhole: boolean }) {
  if (EMLAK_BOARD[sq]!.kind === 'chance') {
    return (
      <>
        <em>?</em>
        <b className="long">{translate('ŞANS')}</b>
      </>
    );
  }
  // Squares without an entry fall back to an empty array, which leaves Icon undefined and lets the
  // name stand in for it.
  const [Icon, color] = ICONS[sq] ?? [];
  // Whole names get smaller type by length: long for 8 or 9 characters, longest from 10 up. On a
  // small board an icon replaces the name; without one, a name of more than 4 characters is cut to
  // 3 and a dot, so "Ankara" becomes "Ank.".
  return (
    <>
      {Icon && <Icon color={color} aria-hidden />}
      {isWhole ? (
        <b className={joinClassNames(name.length > 9 ? 'longest' : name.length > 7 && 'long')}>{name}</b>
      ) : (
        !Icon && <b className="short">{name.length > 4 ? `${name.slice(0, 3)}.` : name}</b>
      )}
    </>
  );
}

/**
 * Chosen by kind and not by index. Any corner that isn't start, jail or festival is drawn as the
 * flight corner.
 */
function EmlakCorner({ sq }: { sq: number }) {
  switch (EMLAK_BOARD[sq]!.kind) {
    case 'start':
      return (
        <span className="label start">
          <ArrowLeft aria-hidden />
          <b>{translate('BAŞLANGIÇ')}</b>
          <small>{translate('Geçerken {n}', { n: formatLira(EMLAK_SALARY) })}</small>
        </span>
      );
    case 'jail':
      return (
        <span className="label jail">
          <LockKeyhole aria-hidden />
          <b>{translate('NEZARET')}</b>
          <small>{translate('Ziyaret')}</small>
        </span>
      );
    case 'festival':
      return (
        <span className="label party">
          <PartyPopper aria-hidden />
          <b>{translate('FESTİVAL')}</b>
          <small>{translate('Kira ×2')}</small>
        </span>
      );
    default:
      return (
        <span className="label flight">
          <TicketsPlane aria-hidden />
          <b>{translate('SEYAHAT')}</b>
          <small>{translate('İstediğin yere uç')}</small>
        </span>
      );
  }
}

/** Each new one pops in. */
const EmlakBuildings = ({ level, vertical }: { level: number; vertical: boolean }) => (
  <span className={joinClassNames('buildings', vertical && 'vertical')}>
    {level >= HOTEL ? (
      <svg key="hotel" viewBox="0 0 16 12" className="hotel" aria-hidden>
        <path d="M.7 5 8 .8 15.3 5v6.3H.7z" fill="#d8343e" stroke="#fff" strokeWidth={0.9} />
        <path d="M7 7h2v4.3H7z" fill="#ffe9c9" />
      </svg>
    ) : (
      Array.from({ length: level }, (_, place) => (
        <svg key={place} viewBox="0 0 10 10" style={{ animationDelay: `${40 * place}ms` }} aria-hidden>
          <path d="M.5 5.5 5 1l4.5 4.5V9.5h-9z" fill="#2f9d62" stroke="#fff" strokeWidth={0.9} />
          <path d="M4 6.5h2v3H4z" fill="#14532f" />
        </svg>
      ))
    )}
  </span>
);
