/** What the game's panels and sheets are made of. */
import { X } from 'lucide-react';
import {
  type ComponentProps,
  type CSSProperties,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import {
  COMPANY_FACTOR,
  EMLAK_BOARD,
  mortgageValue,
  TRANSPORT_RENT,
} from '../../../../domain/games/emlak-board.ts';
import type { EmlakMap, EmlakState } from '../../../../domain/games/emlak.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { offerFocus, TEXT_FIELD } from '../../../core/hands.ts';
import { translate } from '../../../core/translate.ts';
import { IconButton, trapTab, useBorrowedFocus } from '../../../shell/kit/index.ts';
import { PlayerName } from '../../kit/index.ts';
import { EMLAK_GROUPS, emlakSquareName, formatLira, groupColor, PAWN_COLORS } from './names.ts';

/**
 * CSSProperties knows no custom properties, so the type adds names that begin with two dashes.
 * Without it an object literal holding '--group' would not compile as a style.
 */
type Wide = CSSProperties & Record<`--${string}`, string | number>;
/** Lets styles set the colours of owners and groups. */
export const variables = (values: Wide): CSSProperties => values;

/** The name that a seat goes by. */
export const SeatText = ({ s, seat }: { s: EmlakState; seat: number | null | undefined }) => {
  // A missing seat number becomes -1, which no array element has, so it ends as undefined just
  // like an empty seat, and nothing is rendered.
  const user = s.seats[seat ?? -1]?.user;
  return user === undefined ? null : <PlayerName user={user} />;
};

/** In the colour of their pawn. */
export const SeatName = ({ s, seat }: { s: EmlakState; seat: number | undefined }) =>
  seat === undefined ? null : (
    <b style={{ color: PAWN_COLORS[seat] }}>
      <SeatText s={s} seat={seat} />
    </b>
  );

interface SquareProps {
  map: EmlakMap;
  sq: number;
}

/**
 * Works for squares without a colour as well: groupColor falls back to the neutral grey when the
 * group is undefined or is not one of the coloured ones.
 */
export const SquareChip = ({ map, sq }: SquareProps) => (
  <span className="chip" style={variables({ '--group': groupColor(EMLAK_BOARD[sq]?.group) })}>
    <span>{emlakSquareName(map, sq)}</span>
  </span>
);

export function DeedCard({ map, sq, compact = false }: SquareProps & { compact?: boolean }) {
  // The square must be on the board, since the destructuring throws on undefined. SquareChip is
  // more lenient.
  const { kind, group } = EMLAK_BOARD[sq]!;
  // Only a city looks up its colours, because the groups of transports and companies lie beyond
  // the end of EMLAK_GROUPS. For those the style stays undefined and the classes alone decide the
  // look.
  const city = kind === 'city' ? EMLAK_GROUPS[group!] : undefined;
  return (
    <div
      className={joinClassNames('deed', compact && 'compact')}
      style={city && { background: city.color, color: city.ink }}
    >
      <small>
        {kind === 'city'
          ? translate('TAPU')
          : kind === 'transport'
            ? translate('ULAŞIM')
            : translate('ŞİRKET')}
      </small>
      <strong>{emlakSquareName(map, sq)}</strong>
    </div>
  );
}

export function DeedPriceTable({ sq, compact = false }: { sq: number; compact?: boolean }) {
  return (
    <dl className="prices">
      {priceRows(sq, compact).map(([label, value], place) => (
        <div key={label} className={joinClassNames(place === 0 && 'price')}>
          <dt>{label}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  );
}

/**
 * The price has to stay the first row, as the table gives place 0 its own class. Labels serve as
 * React keys, so no two rows of one square may share a label.
 */
function priceRows(sq: number, isCompact: boolean): [label: string, value: string][] {
  const { kind, price = 0, rent = [], house = 0 } = EMLAK_BOARD[sq]!;
  const lira = (amounts: readonly number[]) => amounts.map(formatLira).join(' / ');
  const rows: [string, string][] = [[translate('Fiyat'), formatLira(price)]];
  if (kind === 'city') {
    // The position in the list is the building level: 0 is bare land, 1 to 4 are houses and 5 is
    // the hotel. A shorter list reads as zeros.
    const [bare = 0, one = 0, two = 0, three = 0, four = 0, hotel = 0] = rent;
    // Owning the whole group doubles the rent of bare land, so 18 is listed as 18 and then 36.
    rows.push([translate('Kira'), formatLira(bare)], [translate('Grubun hepsi sende'), formatLira(2 * bare)]);
    // The compact table squeezes the four house rows into one that shows just the two ends.
    if (isCompact) rows.push([translate('1 / 4 ev'), lira([one, four])]);
    else {
      // Places count from 0 and houses from 1, hence the added one in the label.
      for (const [place, amount] of [one, two, three, four].entries()) {
        rows.push([translate('{n} ev', { n: place + 1 }), formatLira(amount)]);
      }
    }
    rows.push([translate('Otel'), formatLira(hotel)]);
    if (!isCompact) rows.push([translate('Ev maliyeti'), formatLira(house)]);
  } else if (kind === 'transport') {
    // The first amount has its own row, and slice(1) leaves the other three for the joint label,
    // in the same order.
    rows.push(
      [translate('1 ulaşım'), formatLira(TRANSPORT_RENT[0])],
      [translate('2 / 3 / 4 ulaşım'), lira(TRANSPORT_RENT.slice(1))],
    );
  } else {
    // Companies have no fixed rent. The factor is multiplied by the dice, and its index is the
    // number of companies owned less one.
    rows.push(
      [translate('1 şirket'), translate('zar × {n}', { n: COMPANY_FACTOR[0] })],
      [translate('2 şirket'), translate('zar × {n}', { n: COMPANY_FACTOR[1] })],
    );
  }
  if (!isCompact) rows.push([translate('İpotek değeri'), formatLira(mortgageValue(sq))]);
  return rows;
}

interface EmlakPanelFrameProps {
  /**
   * The word itself becomes a class beside 'frame', so a new tone needs a style of that name.
   */
  tone?: 'gold' | 'ember' | 'plain';
  className?: string;
  children: ReactNode;
}

export const EmlakPanelFrame = ({ tone = 'gold', className, children }: EmlakPanelFrameProps) => (
  <div className={joinClassNames('frame', tone, className)}>{children}</div>
);

/**
 * The order of the props matters: a caller may replace the type, but className comes after the
 * spread and wins over one passed in. The default type keeps the button from submitting a form
 * around it.
 */
export const EmlakBigButton = ({ big, ...rest }: ComponentProps<'button'> & { big?: boolean }) => (
  <button type="button" {...rest} className={joinClassNames('gold-button', big && 'big')} />
);

export const EmlakButton = ({ danger, ...rest }: ComponentProps<'button'> & { danger?: boolean }) => (
  <button type="button" {...rest} className={joinClassNames('dark-button', danger && 'danger')} />
);

interface EmlakSheetProps {
  label: string;
  /**
   * Called on Escape, on a press beside the box and by the close button. The sheet does not hide
   * itself, so the parent has to stop rendering it.
   */
  onClose(): void;
  children: ReactNode;
}

/** Lies over the whole game. Of several the last one closes first. */
export function EmlakSheet({ label, onClose, children }: EmlakSheetProps) {
  const layer = useRef<HTMLDivElement>(null);
  const box = useRef<HTMLDivElement>(null);
  // Undefined until it is measured, and also outside a '.game-body', which leaves the height
  // without a limit. A body 500 pixels high limits the box to 468.
  const [room, setRoom] = useState<number>();
  useBorrowedFocus(box);
  // An effect event sees the newest onClose, although the listener below is registered just once.
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    // Each open sheet listens on the window, and this lets only the top one answer. Sheets must
    // therefore be siblings, with the top one as the last div of their parent, because
    // :last-of-type goes by tag and not by class.
    if (layer.current!.parentElement!.querySelector(':scope > .sheet:last-of-type') !== layer.current) return;
    if (event.key === 'Tab') trapTab(event, box.current!);
    if (event.key !== 'Escape') return;
    // Not for the window's other layers too.
    event.stopPropagation();
    onClose();
  });
  useEffect(() => {
    const listen = (event: KeyboardEvent) => handleKey(event);
    // The capture phase on the window comes before handlers further down the page, which is what
    // lets stopPropagation keep Escape from them. Removal needs the same flag, or the listener
    // would stay.
    window.addEventListener('keydown', listen, true);
    return () => window.removeEventListener('keydown', listen, true);
  }, []);
  // Runs before the browser paints, so the box is not seen at its full height first.
  useLayoutEffect(() => {
    // The table may be higher than what is in view of it.
    setRoom(layer.current!.closest('.game-body')?.clientHeight);
    // That of a debt opens by itself, and somebody may be in the chat.
    if (document.activeElement?.matches(TEXT_FIELD)) offerFocus(box.current!);
    else box.current!.focus({ preventScroll: true });
  }, []);
  return (
    <div
      ref={layer}
      className="sheet"
      onPointerDown={({ target, currentTarget }) => target === currentTarget && onClose()}
    >
      <div
        ref={box}
        role="dialog"
        aria-modal
        aria-label={label}
        tabIndex={-1}
        className="glass"
        style={{ maxHeight: room && room - 32 }}
      >
        <IconButton label={translate('Kapat')} className="close" onClick={onClose}>
          <X size={18} aria-hidden />
        </IconButton>
        <div className="content">{children}</div>
      </div>
    </div>
  );
}
