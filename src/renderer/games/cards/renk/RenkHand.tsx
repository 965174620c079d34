/*
 * Shows the player's own cards as a fan, with a line below for time, points and the last card
 * call. A press on a plain card sends it at once; a wild card first opens the colour picker, and
 * the choice then goes the same way through `play`. After that `pending` keeps the hand closed
 * until the card count, turn or play number changes. Cards are laid out once the row has been
 * measured.
 */
import { X } from 'lucide-react';
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  isWildCard,
  RENK_COLOR_ORDER,
  type RenkCard as Card,
  type RenkColor,
  type RenkSeat,
  type RenkState,
} from '../../../../domain/games/renk.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { IconButton, useBorrowedFocus } from '../../../shell/kit/index.ts';
import {
  type Act,
  gameSoundRecipes,
  markedOnTable,
  SeatAvatar,
  SeatStatusBadge,
  useDealIn,
  useFocusOnTurn,
  usePending,
  useSize,
} from '../../kit/index.ts';
import { FAN_LIMITS, fanDrop, handFanLayout } from './layout.ts';
import { colorName, RENK_COLORS, renkCardLabel, renkSortKey } from './names.ts';
import { ColorMark, RenkCard } from './RenkCard.tsx';

interface RenkHandProps {
  state: RenkState;
  seat: RenkSeat;
  width: number;
  deadlineAt: number | null;
  live: RefObject<boolean>;
  act: Act;
}

interface Entry {
  code: Card;
  /** Equal cards are told apart, and a new round has new ones. */
  key: string;
  playable: boolean;
}

/**
 * `playable` goes by the place in the hand as it was sent, so the two are joined before sorting.
 * Two equal cards `r5` in round 2 get the keys `2-r5#1` and `2-r5#2`.
 */
function entriesOf({ me: { hand = [], playable = [] }, round }: RenkState): Entry[] {
  const copies = new Map<Card, number>();
  const entries = hand.map((code, index) => {
    const copy = (copies.get(code) ?? 0) + 1;
    copies.set(code, copy);
    return { code, key: `${round}-${code}#${copy}`, playable: playable[index] ?? false };
  });
  return entries.toSorted((a, b) => renkSortKey(a.code) - renkSortKey(b.code));
}

export function RenkHand({ state, seat, width, deadlineAt, live, act }: RenkHandProps) {
  const { me, phase, turn, plays, paused } = state;
  const row = useRef<HTMLDivElement>(null);
  const room = useSize(row).width;
  const entries = entriesOf(state);
  const count = entries.length;
  const isMyTurn = phase === 'playing' && turn === me.seat;

  // One card on its way locks the hand, until something has happened.
  const [pending, setPending] = usePending<string>(`${count} ${turn} ${plays}`);
  const [wild, setWild] = useState<Entry | null>(null);
  // Closes the picker during rendering, as soon as the turn has passed or the card has left the
  // hand. It can't loop, since `wild` is null the next time.
  if (wild && !(isMyTurn && entries.some(({ key }) => key === wild.key))) setWild(null);
  // The picker isn't part of this: a hand stays open behind it, so another card can still be
  // chosen.
  const isOpen = isMyTurn && !paused && !pending;

  const play = ({ key, code }: Entry, color?: RenkColor) => {
    setWild(null);
    setPending(key);
    gameSoundRecipes.card();
    // `color` is left out of the move entirely for a plain card, not sent as undefined.
    act({ op: 'play', card: code, ...(color && { color }) });
  };
  const fan = useRef<HTMLDivElement>(null);
  // Cards exist only when `room` is above 0, so before that there would be nothing to focus.
  useFocusOnTurn(fan, isOpen && room > 0 && `${count}`);

  const { step, spread, total, offset, scroll } = handFanLayout(count, width, room - 2 * FAN_LIMITS.side);
  // Places are counted from here. With 7 cards it is 3, so the tilt runs from -3 to 3 times
  // `spread`; with 4 cards it is 1.5, and no card stands straight. The row's height uses the drop
  // at this distance, that of the outermost cards.
  const middle = (count - 1) / 2;
  return (
    <div data-seat={me.seat} className="own">
      <div
        ref={row}
        className={joinClassNames('row', scroll && 'scroll')}
        style={{ height: 1.5 * width + FAN_LIMITS.above + fanDrop(middle, spread) + 6 }}
      >
        <div ref={fan} className="fan" style={{ width: total }}>
          {room > 0 &&
            entries.map((entry, place) => (
              <RenkHandCard
                key={entry.key}
                entry={entry}
                width={width}
                x={offset + place * step}
                y={FAN_LIMITS.above + fanDrop(place - middle, spread)}
                tilt={(place - middle) * spread}
                delay={40 * place}
                enabled={isOpen && entry.playable}
                dim={isMyTurn && !entry.playable}
                raised={pending === entry.key || wild?.code === entry.code}
                live={live}
                onPlay={() => (isWildCard(entry.code) ? setWild(entry) : play(entry))}
              />
            ))}
        </div>
      </div>
      {wild && <ColorPicker onPick={(color) => play(wild, color)} onClose={() => setWild(null)} />}
      <div className="own-line">
        <SeatAvatar
          userId={seat.user}
          size={28}
          me
          turn={isMyTurn}
          deadlineAt={deadlineAt}
          total={state.turn_ms}
          className="flat"
        />
        <b>{translate('{n} puan', { n: seat.total })}</b>
        <SeatStatusBadge away={seat.away} waiting={seat.waiting} />
        <LastCardCall state={state} seat={seat} act={act} />
      </div>
    </div>
  );
}

function LastCardCall({ state: { me }, seat, act }: Pick<RenkHandProps, 'state' | 'seat' | 'act'>) {
  // The button goes first, and it stands out when one card is left. The note that one has called
  // shows with at most two cards, so it goes away once the hand has grown again.
  if (me.can_call) {
    const call = () => {
      gameSoundRecipes.lastCard();
      act({ op: 'call_last' });
    };
    return (
      <button type="button" className={joinClassNames('say', seat.count === 1 && 'now')} onClick={call}>
        {translate('Son kart!')}
      </button>
    );
  }
  return me.called && seat.count <= 2 ? <span className="pill gold">{translate('SÖYLEDİN')}</span> : null;
}

interface RenkHandCardProps {
  entry: Entry;
  width: number;
  x: number;
  y: number;
  tilt: number;
  delay: number;
  /**
   * Not the opposite of `dim`. While others play, cards are neither enabled nor dimmed, and during
   * a pause or a pending move on my turn a playable card is disabled but not dimmed.
   */
  enabled: boolean;
  dim: boolean;
  raised: boolean;
  live: RefObject<boolean>;
  onPlay(): void;
}

function RenkHandCard(props: RenkHandCardProps) {
  const { entry, width, x, y, tilt, delay, enabled, dim, raised, live, onPlay } = props;
  const ref = useRef<HTMLSpanElement>(null);
  // The delay is 40 ms for each place, so the sixth card starts after 200 ms and the hand is dealt
  // from left to right.
  useDealIn(ref, (card) => (live.current ? markedOnTable(card, 'deck') : null), { delay });
  return (
    // It flies straight: only what lies in it is tilted.
    <span ref={ref} style={{ translate: `${x}px ${y}px` }}>
      <button
        type="button"
        aria-label={translate('{card} oyna', { card: renkCardLabel(entry.code) })}
        disabled={!enabled}
        className={joinClassNames(raised && 'raised')}
        style={{ rotate: `${tilt}deg` }}
        onClick={onPlay}
      >
        <RenkCard code={entry.code} width={width} dim={dim} glow={enabled} />
      </button>
    </span>
  );
}

interface ColorPickerProps {
  onPick(color: RenkColor): void;
  onClose(): void;
}

function ColorPicker({ onPick, onClose }: ColorPickerProps) {
  const box = useRef<HTMLDivElement>(null);
  useBorrowedFocus(box);
  // `onClose` is a new function at each render of the hand. Through this event the effect calls
  // the latest one yet runs once; if it ran again, the focus would jump back to the first colour.
  const close = useEffectEvent(onClose);
  useEffect(() => {
    box.current!.querySelector('button')!.focus();
    // Nothing else closes with it.
    const closeByKey = (event: KeyboardEvent) => {
      if (event.key !== 'Escape') return;
      // The listener sits on the window in the capture phase, so it gets the key before any
      // element does and can keep it from them.
      event.stopPropagation();
      close();
    };
    window.addEventListener('keydown', closeByKey, true);
    // The same function and the same capture flag are needed here, or the listener would stay.
    return () => window.removeEventListener('keydown', closeByKey, true);
  }, []);
  return (
    <div ref={box} role="dialog" aria-label={translate('Renk seç')} className="glass colors">
      <span>{translate('Renk seç')}</span>
      <div>
        {RENK_COLOR_ORDER.map((color) => {
          const { hi, lo } = RENK_COLORS[color];
          return (
            <button
              key={color}
              type="button"
              aria-label={colorName(color)}
              style={{ background: `radial-gradient(circle at 35% 30%, ${hi}, ${lo})` }}
              onClick={() => onPick(color)}
            >
              <ColorMark color={color} size={14} fill="#fff" />
            </button>
          );
        })}
        <IconButton label={translate('Vazgeç')} onClick={onClose}>
          <X size={18} aria-hidden />
        </IconButton>
      </div>
    </div>
  );
}
