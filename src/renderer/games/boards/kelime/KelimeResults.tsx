/** The panels over the table at the end of a round and of a match. */
import { Copy } from 'lucide-react';
import { isSolved, KELIME_ROWS, type KelimeSeat, type KelimeState } from '../../../../domain/games/kelime.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { Button, toast } from '../../../shell/kit/index.ts';
import { type Act, PlayAgainButton, SeatAvatar, useCountdown } from '../../kit/index.ts';
import { SolvedWordTiles } from './GuessGrid.tsx';
import { formatMinSec, type PlayedRound, shareText } from './history.ts';
import { toTurkishUpper } from './keys.ts';
import { FirstSolverIcon, MiniBoard, RankedPlayer } from './MiniBoards.tsx';

/**
 * Lists the players by `standings`, or in seat order while there are none. A shared game has no
 * ranking, so it gets the group's result in place of the list.
 */
export function KelimeRoundEnd({ state, deadlineAt }: { state: KelimeState; deadlineAt: number | null }) {
  const { round, answer, mode, seats, standings, me } = state;
  const seconds = useCountdown(deadlineAt);
  // Keeps the seat numbers of players who took part in the round. With no standings and seats [A,
  // null, B waiting, C] this gives [0, 3]. The `seats[place]!` below relies on this filter, and
  // the rank is the position after it, so gaps leave no holes in the numbering.
  const places = (standings ?? [...seats.keys()]).filter((place) => seats[place] && !seats[place].waiting);
  return (
    <div className="glass hunt-result">
      <header>
        <h3>{translate('{n}. tur bitti', { n: round })}</h3>
        {seconds !== null && (
          <span>{translateWithContext('kelime', 'Sonraki tur {n} sn', { n: seconds })}</span>
        )}
      </header>
      {answer && <SolvedWordTiles word={answer} size={40} />}
      {mode === 'coop' ? (
        <FoundTogether state={state} />
      ) : (
        <ol>
          {places.map((place, index) => (
            <StandingRow key={place} rank={index + 1} seat={seats[place]!} isMe={place === me.seat} />
          ))}
        </ol>
      )}
    </div>
  );
}

/**
 * Judges the round by the group's last row. Here `n` is the round just ended and not the length of
 * the match: one word found by the end of round 2 reads 1/2.
 */
function FoundTogether({ state: { shared, coop_wins: w, round: n } }: { state: KelimeState }) {
  const isFound = isSolved(shared.at(-1)?.marks);
  return (
    <>
      <p className={joinClassNames('together', isFound && 'found')}>
        {isFound ? translate('Bulduk! {n}/6', { n: shared.length }) : translate('Bu sefer olmadı.')}
      </p>
      <p>{translate('Grup bu maçta {w}/{n} sözcük buldu.', { w, n })}</p>
    </>
  );
}

/**
 * Shows how one player did in this round, then the points won in it, then the total of the match.
 * Who did not solve gets X for the tries and no time; a solved seat with a null `solved_ms` shows
 * its tries alone.
 */
const StandingRow = ({ rank, seat, isMe }: { rank: number; seat: KelimeSeat; isMe: boolean }) => (
  <RankedPlayer rank={rank} seat={seat} isMe={isMe}>
    <MiniBoard rows={seat.rows} />
    <span className="tries">
      {seat.solved ? seat.tries : 'X'}/{KELIME_ROWS}
      {seat.solved && seat.solved_ms !== null && <small>{formatMinSec(seat.solved_ms)}</small>}
    </span>
    <span className="points">
      {seat.first && <FirstSolverIcon />}+{seat.points}
    </span>
    <b>{seat.total}</b>
  </RankedPlayer>
);

interface KelimeGameEndProps {
  state: KelimeState;
  history: readonly PlayedRound[];
  isContrast: boolean;
  act: Act;
}

/**
 * Ends either kind of match. The button for copying appears once `history` holds a round, since
 * the text would otherwise be a headline without squares.
 */
export function KelimeGameEnd({ state, history, isContrast, act }: KelimeGameEndProps) {
  const { answer, mode, words } = state;
  // The click handler drops this promise with `void`, so a refused clipboard has to be caught in
  // here. Otherwise it would become an unhandled rejection and the player would see no message.
  const copy = async () => {
    try {
      await navigator.clipboard.writeText(shareText(state, history, isContrast));
      toast.success(translate('Sonuç kopyalandı'));
    } catch {
      toast.error(translate('Kopyalanamadı'));
    }
  };
  return (
    <div className="glass hunt-result over">
      <span className="felt-caps">{translate('MAÇ BİTTİ')}</span>
      {answer && <SolvedWordTiles word={answer} size={34} />}
      {mode === 'race' ? <RaceResult state={state} /> : <GroupResult state={state} />}
      {words.length > 0 && (
        <ul className="words">
          {words.map((word) => (
            <li key={word}>{toTurkishUpper(word)}</li>
          ))}
        </ul>
      )}
      <footer>
        {history.length > 0 && (
          <Button size="sm" variant="secondary" onClick={() => void copy()}>
            <Copy size={16} aria-hidden />
            {translate('Sonucu kopyala')}
          </Button>
        )}
        <PlayAgainButton state={state} act={act} />
      </footer>
    </div>
  );
}

/**
 * Puts the first three on the podium and the others in a list that goes on counting from 4.
 */
function RaceResult({ state: { standings, seats, me } }: { state: KelimeState }) {
  // Drops empty seats but, unlike the end of a round, keeps waiting ones. Null standings leave
  // three empty steps and no list.
  const places = (standings ?? []).filter((place) => seats[place]);
  return (
    <>
      <div className="podium">
        {[2, 1, 3].map((place) => {
          // `place` is a rank from 1, `index` a seat number. The steps are drawn in the order 2,
          // 1, 3, which puts the winner in the middle. With two players, place 3 reads
          // `places[2]`, finds undefined, and its step stays in the layout without a player.
          const index = places[place - 1];
          const seat = index === undefined ? null : seats[index];
          return (
            <div key={place} className={`place-${place}`}>
              {seat && (
                <>
                  <SeatAvatar
                    userId={seat.user}
                    size={place === 1 ? 38 : 30}
                    me={index === me.seat}
                    sub={translate('{n} puan', { n: seat.total })}
                  />
                  <span className="step">{place}</span>
                </>
              )}
            </div>
          );
        })}
      </div>
      {places.length > 3 && (
        <ol>
          {places.slice(3).map((index, place) => (
            <RankedPlayer key={index} rank={place + 4} seat={seats[index]!} isMe={index === me.seat}>
              <b>{translate('{n} puan', { n: seats[index]!.total })}</b>
            </RankedPlayer>
          ))}
        </ol>
      )}
    </>
  );
}

/**
 * Sets the words found against the rounds of the whole match. Finding 3 of 5 takes the text chosen
 * below, while 5 of 5 replaces it in the markup.
 */
function GroupResult({ state: { coop_wins: w, rounds_total: n } }: { state: KelimeState }) {
  const found = w > 0 ? translate('Grup bu kadar sözcük buldu.') : translate('Bu maçta sözcük bulunamadı.');
  return (
    <>
      <strong className="score">
        {w}/{n}
      </strong>
      <p>{w === n ? translate('Hepsini buldunuz!') : found}</p>
    </>
  );
}
