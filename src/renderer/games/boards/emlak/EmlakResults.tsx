/*
 * Shows the end of a game: who won, a row for each standing and the button for another round. The
 * order of s.standings is the ranking. Nothing is sorted here, so the first entry is the winner
 * and a row's rank is its index plus one.
 */
import { Crown } from 'lucide-react';
import type { EmlakStanding, EmlakState } from '../../../../domain/games/emlak.ts';
import type { Id } from '../../../../domain/records.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, PlayAgainButton, usePlayerInfo } from '../../kit/index.ts';
import { formatLira, PAWN_COLORS } from './names.ts';

export function EmlakResults({ s, meId, act }: { s: EmlakState; meId: Id | undefined; act: Act }) {
  // Without standings the fallback keeps winner a string for usePlayerInfo, which is a hook and so
  // has to run on every render.
  const winner = s.standings[0]?.user ?? '';
  const { name } = usePlayerInfo(winner);
  return (
    <div className="glass game-result">
      <Crown size={36} className="crown" aria-hidden />
      <span className="felt-caps">{translate('OYUN BİTTİ')}</span>
      <h3>
        {winner === meId ? translate('Emlak kralı sensin!') : translate('Emlak kralı: {name}', { name })}
      </h3>
      <ol>
        {s.standings.map((standing, place) => (
          <EmlakResultRow key={standing.seat} r={standing} rank={place + 1} me={standing.user === meId} />
        ))}
      </ol>
      <PlayAgainButton state={s} act={act} />
    </div>
  );
}

/**
 * A component of its own because usePlayerInfo is a hook and the number of standings can vary. The
 * colour follows the seat and not the rank, so it matches the pawn on the board.
 */
function EmlakResultRow({ r, rank, me }: { r: EmlakStanding; rank: number; me: boolean }) {
  const { name } = usePlayerInfo(r.user);
  return (
    <li className={joinClassNames(me && 'mine')}>
      <b className={joinClassNames(rank === 1 && 'first')}>{rank}</b>
      <i style={{ background: PAWN_COLORS[r.seat] }} />
      <span>{name}</span>
      {r.bankrupt ? <em>{translate('İflas')}</em> : <strong>{formatLira(r.worth)}</strong>}
    </li>
  );
}
