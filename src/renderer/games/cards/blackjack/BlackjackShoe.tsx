/*
 * Shows the shoe with its fill level, the tray of discarded cards and a short notice whenever the
 * cards are shuffled. The notice starts from the rising shuffle counter in the state:
 * useShuffleNotice keeps the number for a while, and ShuffleRiffle plays sound and motion once per
 * mount. The number is also the riffle's key, so a shuffle that follows while the notice is still
 * up mounts a new one.
 */
import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import type { BlackjackState } from '../../../../domain/games/blackjack.ts';
import { translate } from '../../../core/translate.ts';
import { Tooltip } from '../../../shell/kit/index.ts';
import {
  gameSoundRecipes,
  prefersReducedMotion,
  SNAP_EASING,
  useStateChange,
  useTimers,
} from '../../kit/index.ts';
import { PlayingCard } from '../../kit/playing-cards/index.ts';

/**
 * Both refs belong to the caller, which needs these elements as the places where cards come from
 * and go to.
 */
interface BlackjackShoeProps {
  state: BlackjackState;
  shoeRef: RefObject<HTMLSpanElement | null>;
  trayRef: RefObject<HTMLSpanElement | null>;
}

const MOST_IN_TRAY = 10;

export function BlackjackShoe({ state, shoeRef, trayRef }: BlackjackShoeProps) {
  // The order matters, as the default of left uses all: a state without a shoe count shows a full
  // gauge. With the defaults the cut mark stands at 78 / 312, a quarter of the height.
  const { shoe_total: all = 312, shoe: left = all, cut = 78, discards = 0 } = state;
  const shuffle = useShuffleNotice(state);
  // Rounding up makes even one discard visible. With 312 cards in all, 100 discards give 4.49 and
  // so 5 cards; from 201 on the tray stays at 10.
  const inTray = Math.min(MOST_IN_TRAY, Math.ceil((discards / all) * 14));
  const text = translate('Ayakkabıda {n} kart · {cut} kart kalınca karıştırılır', { n: left, cut });
  return (
    <div className="shoe">
      <span
        ref={trayRef}
        role="img"
        aria-label={translate('Atılan kartlar: {n}', { n: discards })}
        className="tray"
      >
        {Array.from({ length: inTray }, (_, place) => (
          <span key={place} style={{ translate: `${0.4 * place}px ${-1.2 * place}px` }}>
            <PlayingCard code="?" width={24} />
          </span>
        ))}
      </span>
      <Tooltip label={text} side="left">
        <span role="img" aria-label={text} className="stock">
          <span className="gauge">
            <i style={{ scale: `1 ${left / all}` }} />
            <u style={{ bottom: `${(100 * cut) / all}%` }} />
          </span>
          <span ref={shoeRef} className="cards">
            <PlayingCard code="?" width={36} />
            <PlayingCard code="?" width={36} />
          </span>
        </span>
      </Tooltip>
      {shuffle !== null && <ShuffleRiffle key={shuffle} />}
    </div>
  );
}

const NOTICE_MS = 1900;

/** The number of the shuffle that is going on. */
function useShuffleNotice(state: BlackjackState): number | null {
  const [shuffle, setShuffle] = useState<number | null>(null);
  const later = useTimers();
  useStateChange(state, ({ shuffles = 0 }, { shuffles: before = 0 }) => {
    // An equal or lower counter is no shuffle, so a state that starts counting again stays quiet.
    if (shuffles <= before) return;
    setShuffle(shuffles);
    // The timer clears only its own number. If shuffle 2 begins while 1 still shows, the timer of
    // 1 finds 2 and leaves it for its full time.
    later(() => setShuffle((shown) => (shown === shuffles ? null : shown)), NOTICE_MS);
  });
  return shuffle;
}

function ShuffleRiffle() {
  const ref = useRef<HTMLSpanElement>(null);
  // Runs before the browser paints, so the cards are never seen lying in their final place first.
  useLayoutEffect(() => {
    gameSoundRecipes.shuffle();
    // Checked after the sound, so that with reduced motion the shuffle is still heard.
    if (prefersReducedMotion()) return;
    for (const [place, card] of [...ref.current!.children].entries()) {
      // Cards come in turn from the left and the right: place 0 starts 22 pixels to the left,
      // place 1 as far to the right.
      const side = place % 2 ? 1 : -1;
      const start = `translateX(${22 * side}px) rotate(${14 * side}deg)`;
      // The backwards fill keeps each card hidden at its start during its delay. The eighth begins
      // after 770 ms and ends at 1290 ms, well within the time of the notice.
      card.animate(
        [
          { transform: start, opacity: 0 },
          { opacity: 1, offset: 0.15 },
          { transform: 'none', opacity: 1 },
        ],
        { duration: 520, delay: 110 * place, easing: SNAP_EASING, fill: 'backwards' },
      );
    }
  }, []);
  return (
    <div role="status" className="riffle">
      <span ref={ref}>
        {Array.from({ length: 8 }, (_, place) => (
          <span key={place} style={{ top: -place }}>
            <PlayingCard code="?" width={32} />
          </span>
        ))}
      </span>
      {translate('Karıştırılıyor…')}
    </div>
  );
}
