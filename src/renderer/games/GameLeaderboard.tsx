/*
 * Draws the ranking of one server's players, with chips and the games each plays most. The server
 * id is the React key of the inner component, so another server mounts it anew and loads again.
 * Rows go from the request through a check of their shape into a value that is loading, failed or
 * loaded, and the body picks its picture from that. For each entry `topPlayedGames` cuts the stats
 * down to a few kinds, and a small chip shows each of them.
 */
import { Trophy } from 'lucide-react';
import type { GameKind, Id, LeaderboardRow } from '../../domain/records.ts';
import type { TextKey } from '../catalog/index.ts';
import { ask } from '../core/api/ask.ts';
import { joinClassNames } from '../core/classes.ts';
import { ClientStore } from '../core/store/index.ts';
import { translate } from '../core/translate.ts';
import { type Loaded, useLoaded } from '../core/use-loaded.ts';
import './leaderboard.css';
import { FeltTable, formatPoints, SeatAvatar } from './kit/index.ts';

/** Who has the most chips in a server, and what they play. It asks once each time it is opened. */
export const GameLeaderboard = ({ serverId }: { serverId: Id }) => (
  <Leaderboard key={serverId} id={serverId} />
);

function Leaderboard({ id }: { id: Id }) {
  const rows = useLoaded(() => loadRows(id));
  return (
    <FeltTable className="leaderboard">
      <header>
        <Trophy size={20} aria-hidden />
        <h3>{translate('Sunucu sıralaması')}</h3>
        <small>{translate('Sanal fiş · gerçek para yok')}</small>
      </header>
      <LeaderboardBody rows={rows} />
    </FeltTable>
  );
}

async function loadRows(serverId: Id): Promise<LeaderboardRow[]> {
  const { rows } = await ask('GET /api/servers/:server/game-stats', { server: serverId });
  // The type of the answer is only a promise made at compile time. Without this check a missing
  // list would break later, at `rows.value.length` in the middle of rendering.
  if (!Array.isArray(rows)) throw new TypeError('The leaderboard has no rows.');
  return rows;
}

function LeaderboardBody({ rows }: { rows: Loaded<LeaderboardRow[]> }) {
  if (rows.state === 'failed') return <p>{translate('Sıralama yüklenemedi.')}</p>;
  if (rows.state === 'loading') {
    return (
      <div className="bars">
        <i />
        <i />
        <i />
      </div>
    );
  }
  // `value` can be read only here, after the failed and loading states have been ruled out.
  if (!rows.value.length) return <p>{translate('Henüz kimse oynamadı. İlk eli sen aç!')}</p>;
  // The order is the one that was received. Nothing is sorted here, so the rank is simply the
  // position plus one.
  return (
    <ol>
      {rows.value.map((row, place) => (
        <LeaderboardEntry key={row.user_id} row={row} rank={place + 1} />
      ))}
    </ol>
  );
}

function LeaderboardEntry({ row: { user_id, chips, stats }, rank }: { row: LeaderboardRow; rank: number }) {
  const isMe = ClientStore(({ me }) => me?.id === user_id);
  // `isMe || undefined` leaves the attribute out for everybody else. Ranks 2 and 3 get neither
  // `first` nor `dim`.
  return (
    <li aria-current={isMe || undefined}>
      <b className={joinClassNames(rank === 1 ? 'first' : rank > 3 && 'dim')}>{rank}</b>
      <SeatAvatar userId={user_id} size={26} me={isMe} className="flat" />
      <span className="sum">
        <strong>{translate('{n} fiş', { n: formatPoints(chips) })}</strong>
        <small>
          {topPlayedGames(stats).map(({ kind, label }) => (
            <GameStatChip key={kind} label={label} s={stats[kind]} hands={stats[`${kind}_el`]} />
          ))}
        </small>
      </span>
    </li>
  );
}

/** Short names; of games played equally often the first one here comes first. */
const GAME_SHORT_LABELS: Record<GameKind, TextKey> = {
  blackjack: 'BJ',
  pisti: 'Pişti',
  okey: '101',
  okey_normal: 'Okey',
  tavla: 'Tavla',
  dama: 'Dama',
  satranc: 'Satranç',
  amiral: 'Amiral',
  batak: 'Batak',
  king: 'King',
  poker: 'Poker',
  renk: 'Renk',
  ciz: 'Çiz',
  kelime: 'Kelime',
  emlak: 'Emlak',
  slot: 'Slot',
  vampir: 'Vampir',
};
/**
 * The cut comes after filtering and sorting, so a game nobody played takes no place. With 2 games
 * and 30 hands blackjack counts 32 and goes before okey with 20.
 */
const MOST_GAMES = 4;

/** What somebody plays most, by games and hands together. */
export const topPlayedGames = (
  stats: LeaderboardRow['stats'],
): { kind: GameKind; label: string; n: number }[] =>
  (Object.keys(GAME_SHORT_LABELS) as GameKind[])
    .map((kind) => ({
      kind,
      label: translate(GAME_SHORT_LABELS[kind]),
      n: (stats[kind]?.played ?? 0) + (stats[`${kind}_el`]?.played ?? 0),
    }))
    .filter(({ n }) => n > 0)
    .toSorted((a, b) => b.n - a.n)
    .slice(0, MOST_GAMES);

/**
 * Stats are keyed by plain strings: games are under the kind, as in `okey`, and hands under the
 * kind with `_el`, as in `okey_el`.
 */
type Score = LeaderboardRow['stats'][string];

/** Games won and played; the hands of who has finished none. */
function GameStatChip({ label, s, hands }: { label: string; s?: Score; hands?: Score }) {
  // Finished games win over hands. A score with `played` at 0 is treated like a missing one and
  // falls through to the hands.
  if (s?.played) {
    const { won, played } = s;
    return (
      <span title={translate('{won} kazandı / {played} oynadı', { won, played })}>
        {label} {won}/{played}
      </span>
    );
  }
  if (!hands?.played) return null;
  const { won, played: n } = hands;
  return (
    <span title={translate('{n} el oynadı, {won} elde önde bitirdi', { n, won })}>
      {label} {translate('{n} el', { n })}
    </span>
  );
}
