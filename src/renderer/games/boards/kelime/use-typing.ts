/** What somebody is typing, until the server has answered their guess. */
import { useEffect, useRef, useState } from 'react';
import { KELIME_LETTERS, type KelimeState } from '../../../../domain/games/kelime.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, gameSoundRecipes, usePending } from '../../kit/index.ts';
import type { BoardKey } from './keys.ts';
import { type Standing, textOf } from './standing.ts';

const NOTE_MS = 1700;
const DRAFT_MS = 120;

/** Something is wrong with the word: said for a moment, and the row shakes. */
export interface Note {
  id: number;
  text: string;
}

/** Whether the countdown before a round is over. `seq` names the state that told what is left of it. */
export function useHasStarted(starting: number | null, seq: number): boolean {
  const [startedAt, setStartedAt] = useState<number | null>(null);
  useEffect(() => {
    if (starting === null) return;
    const timer = setTimeout(() => setStartedAt(seq), starting + 5);
    return () => clearTimeout(timer);
  }, [starting, seq]);
  return starting === null || startedAt === seq;
}

export function useTyping(state: KelimeState, standing: Standing, act: Act) {
  const { phase, round, mode, me } = state;
  const { rows, isMyTurn, hasStarted, canType } = standing;
  const [typed, setTyped] = useState('');
  const [note, setNote] = useState<Note | null>(null);
  const say = (text: string) => setNote((last) => ({ id: (last?.id ?? 0) + 1, text }));

  // A new row, round or turn begins with nothing typed.
  const place = [phase, round, isMyTurn, rows.length].join();
  const [lastPlace, setLastPlace] = useState(place);
  if (place !== lastPlace) {
    setLastPlace(place);
    setTyped('');
  }

  const rejects = me.reject?.n ?? 0;
  const [lastRejects, setLastRejects] = useState(rejects);
  if (rejects !== lastRejects) {
    setLastRejects(rejects);
    if (rejects > lastRejects) say(translate('Sözlükte yok'));
  }
  const [isSent, setSent] = usePending<true>(`${place} ${rejects}`);

  useEffect(() => {
    if (!note) return;
    const timer = setTimeout(() => setNote(null), NOTE_MS);
    return () => clearTimeout(timer);
  }, [note]);

  // On a shared board the others see what is typed.
  const lastDraft = useRef('');
  const latestAct = useRef(act);
  useEffect(() => {
    latestAct.current = act;
  });
  useEffect(() => {
    if (!isMyTurn) lastDraft.current = '';
    if (!isMyTurn || !hasStarted || isSent || typed === lastDraft.current) return;
    const timer = setTimeout(() => {
      lastDraft.current = typed;
      latestAct.current({ op: 'draft', word: typed });
    }, DRAFT_MS);
    return () => clearTimeout(timer);
  }, [typed, isMyTurn, hasStarted, isSent]);

  const press = (key: BoardKey) => {
    if (!canType || isSent) return;
    if (key === 'back') setTyped((word) => word.slice(0, -1));
    else if (key !== 'enter') {
      if (typed.length >= KELIME_LETTERS) return;
      setTyped((word) => (word + key).slice(0, KELIME_LETTERS));
      gameSoundRecipes.key();
    } else if (typed.length < KELIME_LETTERS) say(translate('Harf eksik'));
    else if (rows.some(({ word }) => word === typed)) say(translate('Bu sözcüğü denedin.'));
    else {
      setSent(true);
      act({ op: 'guess', word: typed });
    }
  };

  return {
    /** What stands in the row that is being typed; null without one. */
    current: textOf(state, standing, mode === 'coop' && !isMyTurn ? (state.draft ?? '') : typed),
    note,
    isOpen: canType && !isSent,
    press,
  };
}
