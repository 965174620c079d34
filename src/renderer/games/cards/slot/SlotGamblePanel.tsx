/*
 * Runs the panel where a pending win is staked on the colour or suit of a card. A guess goes out
 * through `act`, and its result arrives as a changed `gamble.draws` with the new card first in
 * `gamble.history`. `useReveal` watches that counter, shows the card for a moment and holds the
 * timers. The choices stay locked from the guess until the card is gone; then the panel is ready
 * for another guess or, after a loss, closes.
 */
import { X } from 'lucide-react';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { suitOf, type Suit } from '../../../../domain/games/cards.ts';
import type { SlotGamble, SlotPick, SlotSeat, SlotState } from '../../../../domain/games/slot.ts';
import type { TextKey } from '../../../catalog/index.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { Button, IconButton } from '../../../shell/kit/index.ts';
import {
  type Act,
  formatChips,
  gameSoundRecipes,
  useCountdown,
  useFocusOnTurn,
  usePending,
} from '../../kit/index.ts';
import { PlayingCard } from '../../kit/playing-cards/index.ts';
import { useEscape } from './use-escape.ts';

const GAMBLE_SUITS: readonly (readonly [suit: Suit, name: TextKey])[] = [
  ['h', 'Kupa'],
  ['d', 'Karo'],
  ['s', 'Maça'],
  ['c', 'Sinek'],
];
/** With the sign that keeps them from being drawn as emoji. */
const SUIT_GLYPHS: Record<Suit, string> = {
  s: '♠\uFE0E',
  h: '♥\uFE0E',
  d: '♦\uFE0E',
  c: '♣\uFE0E',
};

/**
 * Milliseconds from the flip to the win or lose sound. It must stay below the two times that
 * follow, or the card would be gone before its sound.
 */
const RESULT_MS = 260;
const WON_MS = 1100;
const LOST_MS = 1500;

interface SlotGamblePanelProps {
  seat: SlotSeat;
  state: SlotState;
  deadlineAt: number | null;
  act: Act;
  onClose(): void;
}

/** Double or nothing, over the reels. */
export function SlotGamblePanel({ seat, state, deadlineAt, act, onClose }: SlotGamblePanelProps) {
  const { gamble, pending } = seat;
  const { drawn, isWaiting, setWaiting } = useReveal(seat, onClose);
  // The deadline is withheld while a card is on show.
  const seconds = useCountdown(drawn ? null : deadlineAt);
  // A card on show locks the choices by itself; without one, the wait for an answer decides.
  const isLocked = Boolean(drawn ?? isWaiting);
  const panel = useRef<HTMLDivElement>(null);
  const choices = useRef<HTMLDivElement>(null);
  useEscape(panel, onClose);
  // The counter is turned into text because the number 0, before the first draw, would be falsy
  // and read like no turn at all.
  useFocusOnTurn(choices, !isLocked && gamble.can && `${gamble.draws}`);
  // During the reveal of a lost card the button shows 0 and is disabled, whatever `pending` holds.
  const amount = drawn && !drawn.won ? 0 : pending;
  const guess = (pick: SlotPick) => {
    // Locks the choices before the answer arrives, so one turn doesn't send several guesses.
    setWaiting(true);
    act({ op: 'gamble', pick });
  };
  const left = translate('Kalan hak {n}', { n: state.gamble_steps - gamble.steps });
  return (
    <div ref={panel} role="dialog" aria-label={translate('RİSK')} className="cover gamble">
      <header>
        <b className="felt-caps">{translate('RİSK')}</b>
        <span>
          {left}
          {seconds !== null && ` · ${translate('{n} sn', { n: seconds })}`}
        </span>
        <IconButton label={translate('Riski kapat')} onClick={onClose}>
          <X size={18} aria-hidden />
        </IconButton>
      </header>
      <div ref={choices} className="guess">
        <span className="hues">
          {(['red', 'black'] as const).map((hue) => (
            <button
              key={hue}
              type="button"
              className={hue}
              disabled={!gamble.can || isLocked}
              onClick={() => guess(hue)}
            >
              {hue === 'red' ? translate('KIRMIZI') : translate('SİYAH')} <small>×2</small>
            </button>
          ))}
        </span>
        <figure>
          <PlayingCard code={drawn?.card ?? '?'} width={70} glow={drawn?.won} />
          <figcaption>
            {drawn && (drawn.won ? <b>+{formatChips(pending)}</b> : translate('Kaybettin'))}
          </figcaption>
        </figure>
        <span className="suits">
          {GAMBLE_SUITS.map(([suit, name]) => (
            <button
              key={suit}
              type="button"
              aria-label={translate('{suit} (×4)', { suit: translate(name) })}
              disabled={!gamble.can_suit || isLocked}
              onClick={() => guess(suit)}
            >
              <SuitGlyph suit={suit} />
              <small>×4</small>
            </button>
          ))}
        </span>
      </div>
      <footer>
        <span role="list" aria-label={translate('Son kartlar')} className="history">
          {gamble.history.map(({ card }, place) => (
            <span key={gamble.draws - place} role="listitem">
              <SuitGlyph suit={suitOf(card)} />
            </span>
          ))}
        </span>
        <Button
          size="sm"
          className="golden"
          disabled={amount === 0 || isLocked}
          onClick={() => {
            gameSoundRecipes.chips();
            act({ op: 'collect' });
            onClose();
          }}
        >
          {translate('Al {n}', { n: formatChips(amount) })}
        </Button>
      </footer>
    </div>
  );
}

const SuitGlyph = ({ suit }: { suit: Suit }) => (
  <span className={joinClassNames('glyph', (suit === 'h' || suit === 'd') && 'red')}>
    {SUIT_GLYPHS[suit]}
  </span>
);

/** Shows each card that is drawn for a moment; a lost one closes the panel. */
function useReveal({ gamble, stage }: SlotSeat, onClose: () => void) {
  const [drawn, setDrawn] = useState<SlotGamble['history'][number] | null>(null);
  const [isWaiting, setWaiting] = usePending<true>(gamble.draws);
  // Starts at the present count, so that opening the panel doesn't replay an earlier draw.
  const seen = useRef(gamble.draws);
  const timers = useRef<ReturnType<typeof setTimeout>[]>([]);
  // A ref, since the effect below needs its current value but must not run again when it changes.
  const isRevealing = useRef(false);
  // Lets timers and effects call the newest `onClose` without having it as a dependency.
  const close = useEffectEvent(onClose);
  const reveal = useEffectEvent(() => {
    // The newest card comes first in the history.
    const card = gamble.history[0];
    if (!card) return;
    setDrawn(card);
    isRevealing.current = true;
    gameSoundRecipes.flip();
    const result = card.won ? gameSoundRecipes.win : gameSoundRecipes.lose;
    const end = () => {
      setDrawn(null);
      isRevealing.current = false;
      if (!card.won) close();
    };
    // A won card sounds at 260 ms and goes at 1100; a lost one stays until 1500 and then closes
    // the panel.
    timers.current = [setTimeout(result, RESULT_MS), setTimeout(end, card.won ? WON_MS : LOST_MS)];
  });
  useEffect(() => {
    // A draw is checked before the stage, because a lost one can change both in the same update,
    // and closing at once would hide the card. During a reveal the flag holds the close back.
    // Leaving the gamble stage without a draw closes the panel directly.
    if (gamble.draws !== seen.current) {
      seen.current = gamble.draws;
      reveal();
    } else if (stage !== 'gamble' && !isRevealing.current) close();
  }, [gamble.draws, stage]);
  // Runs on unmount only and reads the ref at that moment, so it clears the timers of the latest
  // reveal and none of them sounds or closes anything afterwards.
  useEffect(() => () => timers.current.forEach(clearTimeout), []);
  return { drawn, isWaiting, setWaiting };
}
