/*
 * Draws three fixed guesses as coloured tiles for the picker, where digit n at a letter's place
 * gives that letter the class `mark-n`.
 */
import './kelime.css';
import { toTurkishUpper } from './keys.ts';

const ROWS = [
  ['araba', '10000'],
  ['kilim', '22000'],
  ['kitap', '22222'],
] as const;

/** Its picture in the picker. */
export const KelimePreview = () => (
  <span className="hunt-preview" aria-hidden>
    {ROWS.map(([word, marks]) =>
      [...word].map((letter, place) => (
        <b key={word + place} className={`mark-${marks[place]}`}>
          {toTurkishUpper(letter)}
        </b>
      )),
    )}
  </span>
);
