/** The auction and its outcome. */
import { Gavel } from 'lucide-react';
import type { BatakState } from '../../../../domain/games/batak.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import type { Act } from '../../kit/index.ts';
import { PlayerName } from '../../kit/index.ts';
import { SuitIcon, suitName, TrickBadge } from '../trick/index.ts';

interface StateProps {
  state: BatakState;
}

/**
 * While bidding, a seat shows its bid or its pass. Afterwards the highest bidder's seat carries
 * the contract, and the seats show the tricks they have taken.
 */
export function BatakSeatBadge({ state, seat: index }: StateProps & { seat: number }) {
  const { phase, high, seats } = state;
  // Must only be asked for an occupied seat; an empty one would throw here.
  const { bid, passed, tricks } = seats[index]!;
  // False for each seat as long as nobody has bid.
  const isBidder = high?.seat === index;
  if (phase === 'bidding') {
    // Comes before the bid, so a seat that has both a bid and a pass shows the pass.
    if (passed) return <TrickBadge tone="muted">{translate('Pas')}</TrickBadge>;
    // Null means that the seat has not bid, and no badge appears.
    return bid !== null && <TrickBadge tone={isBidder ? 'gold' : 'plain'}>{bid}</TrickBadge>;
  }
  return (
    <>
      {isBidder && (
        <TrickBadge tone="gold">
          <Gavel size={12} aria-hidden />
          {high.n}
        </TrickBadge>
      )}
      <TrickBadge tone={isBidder && tricks >= high.n ? 'gold' : 'plain'}>
        {translateWithContext('trick', '{n} el', { n: tricks })}
      </TrickBadge>
    </>
  );
}

/** The contract, in the corner of the table. */
export function BatakContractInfo({ state: { phase, high, seats, trump, broken } }: StateProps) {
  const user = high && seats[high.seat]?.user;
  // During the auction the highest bid can still change, so there is no contract to show. Between
  // the auction and the choice of trumps the bid is shown with a question mark for the suit.
  if (!user || phase === 'bidding' || phase === 'game_end') return null;
  return (
    <div className="contract">
      <span
        role="img"
        aria-label={trump ? translate('Koz: {suit}', { suit: suitName(trump) }) : translate('Koz seçiliyor')}
        className="trump"
      >
        {trump ? <SuitIcon suit={trump} size={22} /> : '?'}
      </span>
      <span className="felt-caps">{trump ? translate('KOZ') : translate('İHALE')}</span>
      <span className="bid">
        <span>
          <PlayerName user={user} />
        </span>
        {` · ${high.n}`}
      </span>
      {trump && !broken && <small>{translate('Koz kırılmadı')}</small>}
    </div>
  );
}

/**
 * Until the first bid this shows a dash and the lowest bid allowed, then the highest bid and who
 * made it.
 */
export function BatakBidInfo({ state: { high, seats, min_bid } }: StateProps) {
  const user = high && seats[high.seat]?.user;
  return (
    <>
      <span className="felt-caps">{translate('İHALE')}</span>
      <strong className="bid">{high?.n ?? '–'}</strong>
      <small>{user ? <PlayerName user={user} /> : translate('En az {n}', { n: min_bid })}</small>
    </>
  );
}

export function BatakBidPanel({ state, act }: StateProps & { act: Act }) {
  const { high, min_bid, max_bid, me } = state;
  // A bid has to beat the highest by at least one: after 7 the least is 8. The first bid may be
  // the minimum itself.
  const least = high ? high.n + 1 : min_bid;
  // The buttons run from the minimum to the maximum, both included, so 5 to 13 makes nine. Bids
  // that are too low stay in place but disabled. After a bid of the maximum no number is left,
  // only the pass, which in turn is closed to a player who has to bid.
  return (
    <div className="glass bids">
      <p>
        {me.must_bid
          ? translate('Herkes pas dedi; en az {n} söylemelisin', { n: min_bid })
          : high
            ? translate('Kaç alırsın? En az {n}', { n: least })
            : translate('Kaç alırsın?')}
      </p>
      <div>
        {Array.from({ length: max_bid - min_bid + 1 }, (_, place) => min_bid + place).map((n) => (
          <button key={n} type="button" disabled={n < least} onClick={() => act({ op: 'bid', n })}>
            {n}
          </button>
        ))}
        <button type="button" className="pass" disabled={me.must_bid} onClick={() => act({ op: 'pass' })}>
          {translate('Pas')}
        </button>
      </div>
    </div>
  );
}
