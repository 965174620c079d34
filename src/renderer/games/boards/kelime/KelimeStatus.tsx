/** What happens, in words: over the keyboard, and in the bar under the table. */
import { Contrast } from 'lucide-react';
import type { KelimeState } from '../../../../domain/games/kelime.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { IconButton } from '../../../shell/kit/index.ts';
import { type Act, SeatButton, TurnText, usePlayerInfo } from '../../kit/index.ts';
import type { Standing } from './standing.ts';
import type { Note } from './use-typing.ts';

interface CoopStatusProps {
  state: KelimeState;
  standing: Standing;
  note: Note | null;
}

/**
 * A note from typing goes before the state of the game. The paragraph stays mounted even when
 * empty, so that screen readers have a live region to watch. The span is keyed by the note's id,
 * so a second note with the same text is a new element.
 */
export function CoopStatus({ state, standing, note }: CoopStatusProps) {
  const onTurn = state.turn === null ? null : state.seats[state.turn];
  // Hooks must run in every render, so this one is also called when nobody is on turn. The name it
  // then gives is thrown away: `statusOf` gets null.
  const { name } = usePlayerInfo(onTurn?.user ?? '');
  const [text, tone] = note ? [note.text, 'warning'] : statusOf(state, standing, onTurn ? name : null);
  return (
    <p className="status" role="status">
      {text && (
        <span key={note ? note.id : text} className={tone}>
          {text}
        </span>
      )}
    </p>
  );
}

/**
 * Picks the first case that fits, so the order matters. An empty tuple means no text and no tone.
 */
function statusOf(
  { phase, mode, me, seats }: KelimeState,
  { isWatching, isMyTurn, isSolved }: Standing,
  nameOnTurn: string | null,
): [text?: string, tone?: 'good'] {
  const mine = me.seat === null ? null : seats[me.seat];
  if (phase !== 'playing') return [];
  // Comes before the check for watching, so a player who has a seat but waits for the next round
  // is told about that round.
  if (mine?.waiting) return [translate('Sonraki turda oynayacaksın.')];
  if (isWatching) return [translate('İzliyorsun: harfler tur bitince açılır.')];
  if (mode === 'race') {
    // Needs the seat as well, for its numbers: 4 tries and 3 points read 4/6 and +3.
    if (isSolved && mine) {
      return [translate('Buldun! {n}/6 · +{p} puan', { n: mine.tries, p: mine.points }), 'good'];
    }
    return me.done ? [translate('Hakların bitti; diğerleri bekleniyor.')] : [];
  }
  // From here on the game is a shared one, since a race has returned above.
  if (isMyTurn) return [translate('Sıra sende: grup için bir sözcük yaz.'), 'good'];
  return nameOnTurn === null ? [] : [translate('Sıra {name} adlı oyuncuda', { name: nameOnTurn })];
}

interface KelimeStatusBarProps {
  state: KelimeState;
  act: Act;
  isContrast: boolean;
  toggleContrast(): void;
}

export function KelimeStatusBar({ state, act, isContrast, toggleContrast }: KelimeStatusBarProps) {
  const { round, rounds_total: total } = state;
  return (
    <div className="game-bar">
      <BarText state={state} />
      <span className="info">{translate('Tur {n}/{total}', { n: round, total })}</span>
      <IconButton
        label={isContrast ? translate('Yüksek karşıtlığı kapat') : translate('Yüksek karşıtlık')}
        aria-pressed={isContrast}
        className={joinClassNames(isContrast && 'is-on')}
        onClick={toggleContrast}
      >
        <Contrast size={18} aria-hidden />
      </IconButton>
      <SeatButton state={state} act={act} next={translateWithContext('kelime', 'Sonraki ele otur')} />
    </div>
  );
}

/**
 * Names the player on turn in a shared game, and otherwise gives one line about the match.
 */
function BarText({ state: { phase, mode, me, seats, turn } }: { state: KelimeState }) {
  const mine = me.seat === null ? null : seats[me.seat];
  const onTurn = turn === null ? null : seats[turn];
  if (phase === 'playing' && mode === 'coop' && onTurn) {
    // `onTurn` is set here, so `turn` is a number and a watcher, whose seat is null, can't be
    // taken for the player on turn.
    return <TurnText userId={onTurn.user} isMine={turn === me.seat} />;
  }
  // A shared game with nobody on turn yields false, which React draws as an empty span. The last
  // text serves any phase that is neither playing nor the end of a round.
  const line =
    phase === 'playing'
      ? mode === 'race' &&
        (mine && !mine.waiting ? translate('{n} puan', { n: mine.total }) : translate('Yarış sürüyor'))
      : phase === 'round_end'
        ? translateWithContext('kelime', 'Tur bitti')
        : translate('Maç bitti');
  return <span className="line">{line}</span>;
}
