/*
 * Draws the keyboard on screen and reports each press through `onKey`, without knowing what is
 * being typed. The colours of the keys don't come straight from the props: they pass through
 * useRevealedMarks, which holds them back while a new row turns over, so the keys don't give the
 * result away early. Class names and spoken labels use the same delayed marks.
 */
import { CornerDownLeft, Delete } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import type { LetterMarks } from '../../../../domain/games/kelime.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { markText } from './GuessGrid.tsx';
import { type BoardKey, KEYBOARD_ROWS, toTurkishUpper } from './keys.ts';
import { KELIME_REVEAL_MS } from './reveal.ts';

interface KelimeKeyboardProps {
  /** What is known of each letter. */
  keyboard: LetterMarks;
  /** How many rows the board has. */
  rows: number;
  /**
   * Called with a letter, 'enter' or 'back'; what they do is up to the caller.
   */
  onKey(key: BoardKey): void;
  disabled: boolean;
}

export function KelimeKeyboard({ keyboard, rows, onKey, disabled }: KelimeKeyboardProps) {
  const marks = useRevealedMarks(keyboard, rows);
  return (
    <div className="keyboard" role="group" aria-label={translate('Klavye')}>
      {KEYBOARD_ROWS.map((keys) => (
        <div key={keys[0]}>
          {keys.map((key) => (
            <button
              key={key}
              type="button"
              tabIndex={-1}
              disabled={disabled}
              aria-label={keyLabel(key, marks)}
              className={joinClassNames(key.length > 1 && 'broad', key in marks && `mark-${marks[key]}`)}
              // The keys are for the pointer: the focus stays on the board.
              onMouseDown={(event) => event.preventDefault()}
              onClick={() => onKey(key)}
            >
              <KeyFace value={key} />
            </button>
          ))}
        </div>
      ))}
    </div>
  );
}

/**
 * Letters are shown in capitals by the Turkish rules, where i becomes İ.
 */
function KeyFace({ value }: { value: BoardKey }) {
  if (value === 'back') return <Delete size={20} aria-hidden />;
  if (value !== 'enter') return toTurkishUpper(value);
  return (
    <>
      <CornerDownLeft size={14} aria-hidden />
      {translate('GİR')}
    </>
  );
}

function keyLabel(key: BoardKey, marks: LetterMarks): string {
  if (key === 'enter') return translate('Tahmin et');
  if (key === 'back') return translate('Sil');
  // Undefined means not yet tried. Mark 0 is a result and has to be spoken, so it isn't tested for
  // truth.
  const mark = marks[key];
  return mark === undefined ? toTurkishUpper(key) : `${toTurkishUpper(key)}, ${markText(mark)}`;
}

/** What a new row tells shows on the keys only when its letters have turned over. */
function useRevealedMarks(keyboard: LetterMarks, rows: number): LetterMarks {
  // Starts with the marks at hand, so a keyboard that appears in mid-round is coloured at once.
  const [shown, setShown] = useState(keyboard);
  const lastRows = useRef(rows);
  const latest = useRef(keyboard);
  // Has no dependencies and stands before the other effect, so the ref holds the newest marks
  // after each render and the timer doesn't show old ones.
  useEffect(() => {
    latest.current = keyboard;
  });
  // Compared as text, because an equal object with a new identity would otherwise restart the
  // timer.
  const content = JSON.stringify(keyboard);
  useEffect(() => {
    // Only an added row has letters to turn over. When the rows go from 4 to 0 for a new round,
    // the keys change without the wait.
    const hasGrown = rows > lastRows.current;
    lastRows.current = rows;
    const timer = setTimeout(() => setShown(latest.current), hasGrown ? KELIME_REVEAL_MS : 0);
    // A newer change replaces the waiting one, and nothing is set after the keyboard is gone.
    return () => clearTimeout(timer);
  }, [content, rows]);
  return shown;
}
