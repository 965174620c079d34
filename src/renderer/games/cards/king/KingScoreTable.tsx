/*
 * Draws the score sheet of a game of king with one row for each hand from the first to the last.
 * Hands found in the history become rows of scores, the others show what is being played or who
 * will choose. Below the totals stands how often each penalty can still be played.
 */
import { Crown } from 'lucide-react';
import { KING_PENALTIES, type KingHandLog, type KingState } from '../../../../domain/games/king.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { PlayerName } from '../../kit/index.ts';
import { ScoreNumber, TotalsRow } from '../trick/index.ts';
import { ContractChip, contractName } from './contracts.tsx';

interface KingScoreTableProps {
  state: KingState;
  /**
   * Marks the row of the latest hand.
   */
  highlightLast?: boolean;
}

/** All hands of the game, those to come too, and the penalties that are left. */
export function KingScoreTable({ state, highlightLast = false }: KingScoreTableProps) {
  const { seats, me, history, hands_total: total, limits, used } = state;
  return (
    <>
      <div className="chart">
        <table>
          <thead>
            <tr>
              <th>#</th>
              <th className="what">{translateWithContext('king', 'Oyun')}</th>
              {seats.map((seat, index) => (
                <th key={index} className={index === me.seat ? 'up' : undefined}>
                  {seat && (
                    <>
                      <PlayerName user={seat.user} />
                      <small title={translate('Kalan koz / ceza hakkı')}>
                        {translate('K{k} C{c}', { k: seat.koz_left, c: seat.ceza_left })}
                      </small>
                    </>
                  )}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {Array.from({ length: total }, (_, place) => {
              // The history is filled in order, so `place` counts from 0 while hand numbers start
              // at 1. With 20 hands and 3 played, places 0 to 2 have a log and places 3 to 19
              // become coming hands.
              const log = history[place];
              if (!log) return <ComingHand key={place} state={state} hand={place + 1} />;
              // Comparing by identity is enough, as both sides come from the same history array.
              return <PlayedHand key={place} log={log} isLatest={highlightLast && log === history.at(-1)} />;
            })}
          </tbody>
          <TotalsRow totals={seats.map((seat) => seat?.total ?? 0)} isPlayed={history.length > 0} />
        </table>
      </div>
      <p aria-label={translate('Kalan cezalar')} className="penalties-left">
        {translate('Kalan cezalar')}
        {KING_PENALTIES.map((game) => {
          // A penalty that has not been played has no entry in `used` and counts as 0. When
          // nothing is left the chip stays in the row with the class `none`, so the row keeps its
          // length.
          const left = limits.per_game - (used[game] ?? 0);
          return (
            <span key={game} title={contractName(game)} className={left ? undefined : 'none'}>
              <ContractChip g={game} size={20} />
              {left}
            </span>
          );
        })}
      </p>
    </>
  );
}

/**
 * The scores are in seat order like the header, which is what keeps each number under its player.
 * The chooser's cell is marked by that same index.
 */
const PlayedHand = ({ log, isLatest }: { log: KingHandLog; isLatest: boolean }) => (
  <tr className={isLatest ? 'latest' : undefined}>
    <th>{log.hand}</th>
    <td className="what">
      <span>
        <ContractChip g={log.game} trump={log.trump} size={18} />
        <span className="name">{contractName(log.game)}</span>
      </span>
    </td>
    {log.scores.map((score, seat) => (
      <td key={seat} className={seat === log.chooser ? 'chose' : undefined}>
        <ScoreNumber n={score} plus />
      </td>
    ))}
  </tr>
);

/** The present hand, or who will choose a later one. */
function ComingHand({ state, hand }: { state: KingState; hand: number }) {
  const { seats, hand_no, game, trump, phase } = state;
  // The hand number alone is not enough: once the game has ended no row may count as the present
  // one.
  const isNow = hand === hand_no && phase !== 'game_end';
  // The right to choose goes round the table by seat: with four seats, hand 1 belongs to seat 0,
  // hand 4 to seat 3 and hand 5 to seat 0 again. An empty seat gives undefined, and the name is
  // left out.
  const user = seats[(hand - 1) % seats.length]?.user;
  return (
    <tr className={joinClassNames(isNow ? 'now' : 'later')}>
      <th>{hand}</th>
      <td colSpan={seats.length + 1} className="what">
        {isNow && game ? (
          <span>
            <ContractChip g={game} trump={trump} size={18} />
            {contractName(game)} · {translate('oynanıyor')}
          </span>
        ) : (
          <span>
            <Crown size={14} aria-hidden />
            <span className="name">{user && <PlayerName user={user} />}</span>
          </span>
        )}
      </td>
    </tr>
  );
}
