/** What the difference between two states sets off: sounds, words over the board, the glow of a square, a card. */
import { useRef, useState } from 'react';
import {
  CHANCE_CARD_MS,
  DICE_ROLL_MS,
  EXACT_START_BONUS,
  HOTEL,
  moveMs,
  TOKEN_HOP_MS,
} from '../../../../domain/games/emlak-board.ts';
import type { EmlakCardDraw, EmlakLogEntry, EmlakState } from '../../../../domain/games/emlak.ts';
import type { Id } from '../../../../domain/records.ts';
import { translate } from '../../../core/translate.ts';
import {
  type BurstTextProps,
  gameSoundRecipes,
  isTurnNew,
  useStateChange,
  useTimers,
} from '../../kit/index.ts';

/**
 * Compares entry numbers and not log lengths, so it still works if old entries drop off the front.
 * If the log before ended at 41 and now holds 40 to 43, the news is 42 and 43. An empty log before
 * counts as 0, which makes each entry with a higher number new.
 */
const newsOf = ({ log }: EmlakState, before: EmlakState): EmlakLogEntry[] => {
  const last = before.log.at(-1)?.n ?? 0;
  return log.filter(({ n }) => n > last);
};

/**
 * Caps the hop sounds of one move: 20 steps still give 12.
 */
const MOST_HOPS = 12;

/**
 * Counters such as `rolls` and `moves` tell what is new, not the values beside them, so the same
 * throw twice in a row is heard twice. Some sounds play at once, others wait in timers to match
 * what moves on the board.
 */
export function useEmlakSounds(state: EmlakState, userId: Id | undefined): void {
  const later = useTimers();
  useStateChange(state, (now, before) => {
    const { move, trade, me } = now;
    if (now.rolls > before.rolls) gameSoundRecipes.dice();
    if (now.moves > before.moves && move) {
      // A pawn that moves by a roll sets off only after the dice have come to rest.
      const start = move.kind === 'roll' ? DICE_ROLL_MS : 0;
      // Steps backwards are negative, hence the absolute value. With 0 steps the loop below makes
      // no sound.
      const hops = Math.min(MOST_HOPS, Math.abs(move.steps));
      if (move.kind === 'jail' || move.kind === 'travel') later(() => gameSoundRecipes.swish(), start);
      else {
        // Three steps after a roll give 'key' at one and two hop times past the dice, then
        // 'checker' at three, as the pawn is set down.
        for (let hop = 1; hop <= hops; hop++) {
          const sound = hop === hops ? 'checker' : 'key';
          later(() => gameSoundRecipes[sound](), start + hop * TOKEN_HOP_MS);
        }
      }
    }
    for (const entry of newsOf(now, before)) {
      if (entry.k === 'jail') later(() => gameSoundRecipes.caught(), 700);
      else soundOf(entry)?.();
    }
    // Only the player the offer is made to hears the knock. The id is compared because the same
    // offer may still be there in later states and must not knock again.
    if (trade && trade.id !== before.trade?.id && trade.to === me.seat) gameSoundRecipes.knock();
    if (now.step === 'auction' && before.step !== 'auction') gameSoundRecipes.knock();
    if (isTurnNew(now, before)) gameSoundRecipes.turn();
    // Both sides of the test are needed: the end is heard once, on the way into it, and an
    // onlooker hears neither sound. Only the first of the standings wins; the others get the
    // losing sound.
    if (now.phase === 'game_end' && before.phase !== 'game_end' && me.seat !== null) {
      if (now.standings[0]?.user === userId) gameSoundRecipes.win();
      else gameSoundRecipes.lose();
    }
  });
}

/**
 * Hands back the sound without playing it, or undefined for entries that stay silent. 'jail' has
 * no case here because the caller plays it late.
 */
function soundOf({ k, seat }: EmlakLogEntry): (() => void) | undefined {
  switch (k) {
    case 'buy':
    case 'pot':
      return gameSoundRecipes.chips;
    // An auction entry that names no seat stays silent.
    case 'auction':
      return seat === undefined ? undefined : gameSoundRecipes.chips;
    case 'rent':
      return gameSoundRecipes.chip;
    case 'build':
      return gameSoundRecipes.tile;
    case 'card':
      return gameSoundRecipes.flip;
    case 'bankrupt':
      return gameSoundRecipes.sink;
    case 'trade':
      return gameSoundRecipes.solve;
    case 'festival':
      return gameSoundRecipes.pisti;
    default:
      return undefined;
  }
}

/**
 * The id is left out because the hook makes it from the entry's number and the text.
 */
type Burst = Omit<BurstTextProps, 'id'> & { delay: number };

/**
 * The delays let the board catch up before the word tells the outcome: a roll of 4 and 4 gives
 * "ÇİFT!" after 700 ms, while a bankruptcy shows at once. Of the builds only those that reach the
 * hotel level have a word.
 */
function burstOf({ k, a, b, level = 0, amount }: EmlakLogEntry): Burst | undefined {
  if (k === 'roll' && a === b) return { text: translate('ÇİFT!'), delay: 700 };
  if (k === 'jail') return { text: translate('NEZARETE!'), tone: 'ember', delay: 600 };
  if (k === 'bankrupt') return { text: translate('İFLAS!'), tone: 'ember', delay: 0 };
  if (k === 'build' && level >= HOTEL) return { text: translate('OTEL!'), delay: 0 };
  if (k === 'festival') return { text: translate('FESTİVAL!'), delay: 0 };
  if (k === 'salary' && amount === EXACT_START_BONUS) return { text: translate('TAM İSABET!'), delay: 1200 };
  return undefined;
}

/** The word over the board. Of several events in one state the last one that has a word is celebrated. */
export function useEmlakBursts(state: EmlakState): BurstTextProps | null {
  const [shown, setShown] = useState<BurstTextProps | null>(null);
  // The number of the latest news. A waiting timer compares its own number with it and gives way
  // if something newer has come.
  const newest = useRef(0);
  const later = useTimers();
  useStateChange(state, (now, before) => {
    const news = newsOf(now, before);
    const last = news.at(-1)?.n;
    if (last === undefined) return;
    // Set before looking for a word, so news without one also cancels a word that still waits. A
    // double that is followed by another entry within its 700 ms is never shown.
    newest.current = last;
    // The empty array drops entries without a word, and the last of the rest is taken.
    const burst = news.flatMap((entry) => burstOf(entry) ?? []).at(-1);
    if (!burst) return;
    const { text, tone = 'gold', delay } = burst;
    later(() => {
      if (newest.current === last) setShown({ id: `${last}-${text}`, text, tone });
    }, delay);
  });
  return shown;
}

/**
 * The number tells two landings on the same square apart.
 */
export interface LandingPulse {
  sq: number;
  /** The move's number. */
  n: number;
}

/** Where a pawn has just arrived. */
export function useLandingPulse(state: EmlakState): LandingPulse | null {
  const [pulse, setPulse] = useState<LandingPulse | null>(null);
  const newest = useRef(0);
  const later = useTimers();
  // A state without a new move leaves the old pulse standing.
  useStateChange(state, ({ move, moves: n }, before) => {
    if (!move || n === before.moves) return;
    newest.current = n;
    // Waits until the pawn has walked its way. If another move has begun by then, this landing is
    // skipped.
    later(() => newest.current === n && setPulse({ sq: move.to, n }), moveMs(move));
  });
  return pulse;
}

/** The chance card on the table. */
export function useChanceCard(state: EmlakState): EmlakCardDraw | null {
  const [shown, setShown] = useState<EmlakCardDraw | null>(null);
  const later = useTimers();
  useStateChange(state, ({ card }, before) => {
    // Compared by number, as the same card may come again in later states as another object. A
    // state without a card doesn't take the shown one away; its timer does.
    if (!card || card.n === before.card?.n) return;
    setShown(card);
    // Clears only its own card. One drawn in the meantime stays for its full time.
    later(() => setShown((current) => (current?.n === card.n ? null : current)), CHANCE_CARD_MS);
  });
  return shown;
}
