/** Whether a line in the feed is the word that is drawn. */
import { foldForSearch } from '../../domain/fold.ts';

type Closeness = 'correct' | 'close' | 'other';

/** Words shorter than this are never close to others: "at" and "et" have nothing in common. */
const SHORTEST_CLOSE = 4;

export function judgeGuess(line: string, word: string): Closeness {
  const [guess, wanted] = [plain(line), plain(word)];
  if (guess === wanted) return 'correct';
  const isClose = guess.includes(wanted) || (wanted.length >= SHORTEST_CLOSE && isOneSlipAway(guess, wanted));
  return isClose ? 'close' : 'other';
}

/** Nobody has to find the Turkish letters on a foreign keyboard. */
const plain = (text: string): string => foldForSearch(text.trim());

/** One letter added, missing, wrong, or two neighbours swapped. */
function isOneSlipAway(guess: string, wanted: string): boolean {
  let start = 0;
  while (start < wanted.length && guess[start] === wanted[start]) start++;
  const [a, b] = [guess.slice(start), wanted.slice(start)];
  const isSwapped = a[0] === b[1] && a[1] === b[0] && a.slice(2) === b.slice(2);
  return a.slice(1) === b || a === b.slice(1) || a.slice(1) === b.slice(1) || isSwapped;
}
