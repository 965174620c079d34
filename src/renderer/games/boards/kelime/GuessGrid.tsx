/*
 * Draws guesses as rows of letter tiles. GuessGrid decides for each place which letter, mark and
 * delays apply, and LetterTile turns them into class names and CSS variables, so the timing of the
 * turning and hopping is handed to the stylesheet. SolvedWordTiles uses the same tile for a word
 * whose letters are all right, and the lobby and keyboard borrow from here too.
 */
import { type CSSProperties, type RefObject } from 'react';
import {
  KELIME_LETTERS,
  KELIME_ROWS,
  type KelimeMark,
  type KelimeRow,
} from '../../../../domain/games/kelime.ts';
import type { Id } from '../../../../domain/records.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { PlayerAvatar } from '../../kit/index.ts';
import { toTurkishUpper } from './keys.ts';
import { FLIP_STAGGER_MS, KELIME_REVEAL_MS } from './reveal.ts';

/**
 * The mark is the index: 0 for absent, 1 for elsewhere in the word, 2 for the right place.
 */
export const markText = (mark: KelimeMark): string =>
  [translate('yok'), translate('var, başka yerde'), translate('doğru yerde')][mark]!;

interface LetterTileProps {
  letter: string;
  /** Once it is known. */
  mark?: KelimeMark | undefined;
  /** In milliseconds; null for a tile that doesn't turn over, or doesn't hop. */
  flipDelay?: number | null;
  bounceDelay?: number | null;
}

/**
 * The delays are tested against null because 0 is a real delay: the first tile of a new row starts
 * at once and must still turn.
 */
export function LetterTile({ letter, mark, flipDelay = null, bounceDelay = null }: LetterTileProps) {
  const upper = toTurkishUpper(letter);
  // Mark 0 is known too, so a plain truth test would show an absent letter as merely typed.
  const isKnown = mark !== undefined;
  return (
    <b
      role="img"
      aria-label={isKnown ? `${upper}, ${markText(mark)}` : upper || translate('boş')}
      className={joinClassNames(
        'letter',
        isKnown ? `mark-${mark}` : letter && 'typed',
        flipDelay !== null && 'turning',
        bounceDelay !== null && 'hopping',
      )}
      style={{ '--turn': `${flipDelay ?? 0}ms`, '--hop': `${bounceDelay ?? 0}ms` } as CSSProperties}
    >
      {upper}
    </b>
  );
}

interface GuessGridProps {
  rows: readonly KelimeRow[];
  /** What is being typed; null without such a row. */
  current: string | null;
  typingRow: RefObject<HTMLDivElement | null>;
  /** The row that has just come. */
  newRow: number | null;
  solved: boolean;
  /** On a shared board: whose each row is. */
  authors: readonly (Id | undefined)[] | null;
}

/**
 * Between the hops of neighbouring tiles. The third tile hops 180 ms after the row has been
 * revealed.
 */
const BOUNCE_STAGGER_MS = 90;

/**
 * The grid has its full number of rows from the start; rows not yet reached are drawn with empty
 * tiles. A tile's key holds its letter and whether the row is a guess, so typing a letter or
 * sending the row gives React a new element, and its animation starts afresh.
 */
export const GuessGrid = ({ rows, current, typingRow, newRow, solved, authors }: GuessGridProps) => (
  <div
    className={joinClassNames('guesses', authors && 'shared')}
    role="group"
    aria-label={translate('Tahminler')}
  >
    {Array.from({ length: KELIME_ROWS }, (_, index) => {
      const row = rows[index];
      // The typed row is the first one after the guesses. On a full board no index fits, and
      // nothing is typed.
      const isTyping = index === rows.length && current !== null;
      const word = row?.word ?? (isTyping ? current : '');
      const isNew = index === newRow;
      // Only rows already guessed carry an avatar; the typed one has no author yet.
      const author = row && authors?.[index];
      return (
        <div key={index} ref={isTyping ? typingRow : undefined}>
          {author && <PlayerAvatar userId={author} size={22} />}
          {Array.from({ length: KELIME_LETTERS }, (__, place) => (
            <LetterTile
              key={`${place}${word[place] ?? ''}${row ? '!' : ''}`}
              letter={word[place] ?? ''}
              mark={row?.marks[place]}
              flipDelay={isNew ? place * FLIP_STAGGER_MS : null}
              bounceDelay={isNew && solved ? KELIME_REVEAL_MS + place * BOUNCE_STAGGER_MS : null}
            />
          ))}
        </div>
      );
    })}
  </div>
);

/** The word of a round, opened letter by letter. */
export const SolvedWordTiles = ({ word, size }: { word: string; size: number }) => (
  <div
    className="solved-word"
    role="group"
    aria-label={translate('Sözcük: {w}', { w: toTurkishUpper(word) })}
    style={{ '--tile': `${size}px` } as CSSProperties}
  >
    {[...word].map((letter, place) => (
      <LetterTile key={place} letter={letter} mark={2} flipDelay={place * FLIP_STAGGER_MS} />
    ))}
  </div>
);
