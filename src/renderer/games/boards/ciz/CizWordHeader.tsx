/*
 * Shows the line above the board: the word or its mask, the round and a ring with the seconds
 * left. What Word shows depends on the phase first, then on what the state tells this viewer, so a
 * guesser gets boxes where the drawer reads the word. The ring needs both a deadline and a phase
 * for which limitOf knows the whole time.
 */
import { Check } from 'lucide-react';
import type { CizState } from '../../../../domain/games/ciz.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { TurnTimerRing, useCountdown } from '../../kit/index.ts';
import { limitOf } from './seats.ts';

/**
 * Inclusive: the timer turns late at 10 seconds left, not yet at 11.
 */
const LATE_SECONDS = 10;

interface CizWordHeaderProps {
  s: CizState;
  deadlineAt: number | null;
}

/** The word, or what is known of it, and the time left. */
export function CizWordHeader({ s, deadlineAt }: CizWordHeaderProps) {
  // The 0 for a missing countdown isn't seen without a deadline, since the timer is then left out.
  const seconds = useCountdown(deadlineAt) ?? 0;
  // In milliseconds: 80 seconds of drawing give 80000. It is undefined at the reveal, so that
  // phase has no ring here even with a deadline.
  const limit = limitOf(s);
  return (
    <header className="word">
      <Word s={s} />
      <span className="round">
        {translateWithContext('çizim', 'El {n}/{m}', { n: Math.max(1, s.round), m: s.rounds_total })}
      </span>
      {limit !== undefined && deadlineAt !== null && (
        <span
          role="timer"
          aria-label={translate('{n} sn kaldı', { n: seconds })}
          className={joinClassNames('left', seconds <= LATE_SECONDS && 'late')}
        >
          <TurnTimerRing deadlineAt={deadlineAt} total={limit} size={36} />
          {seconds}
        </span>
      )}
    </header>
  );
}

function Word({ s: { phase, me, word, mask } }: { s: CizState }) {
  if (phase === 'choosing') {
    return <b>{me.drawing ? translate('Bir kelime seç') : translate('Kelime seçiliyor…')}</b>;
  }
  // Comes before the mask, because the state can hold both: the drawer and those who have guessed
  // read the word, the others fall through to the boxes.
  if (phase === 'drawing' && word && (me.drawing || me.guessed)) {
    return (
      <>
        {me.drawing ? (
          <span className="felt-caps">{translate('ÇİZ')}</span>
        ) : (
          <Check size={18} className="known" aria-hidden />
        )}
        <b>{word}</b>
      </>
    );
  }
  if (phase === 'drawing' && mask) return <Mask mask={mask} />;
  if (word) {
    return (
      <>
        <span className="felt-caps">{translate('KELİME')}</span>
        <b>{word}</b>
      </>
    );
  }
  return <b>{phase === 'game_end' ? translate('Oyun bitti') : translate('Tur bitti')}</b>;
}

function Mask({ mask }: { mask: string }) {
  // The mask '__n__ ____r_' has 12 characters, one of them a blank, so the label counts 11
  // letters.
  const letters = [...mask];
  const count = translate('{n} harf', { n: letters.filter((letter) => letter !== ' ').length });
  return (
    <>
      <span role="img" aria-label={count} className="boxes">
        {letters.map((letter, place) => {
          if (letter === ' ') return <i key={place} className="gap" />;
          if (letter === '_') return <i key={place} />;
          // The letter is part of the key, so a box that opens becomes a new element. Turkish
          // upper case turns i into İ, not I.
          return (
            <i key={`${place}${letter}`} className="known">
              {letter.toLocaleUpperCase('tr')}
            </i>
          );
        })}
      </span>
      <small aria-hidden>{count}</small>
    </>
  );
}
