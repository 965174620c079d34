import { useMemo } from 'react';
import type { FriendEntry } from '../../../domain/records.ts';
import { useNow } from '../../core/now.ts';
import { ClientStore, valuesOf } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { ActiveNowCard } from './ActiveNowCard.tsx';

/** What friends are doing right now, beside the list of them. */
export function ActiveNowColumn() {
  const friends = ClientStore((state) => state.friends);
  const active = useMemo(() => activeFriends(valuesOf(friends)), [friends]);
  const now = useNow(30_000);
  return (
    <aside aria-label={translate('Şu an aktif')} className="active-now">
      <h2>{translate('Şu an aktif')}</h2>
      <div className="side-scroll">
        {active.map((friend) => (
          <ActiveNowCard key={friend.user.id} friend={friend} now={now} />
        ))}
        {!active.length && (
          <article>
            <strong>{translate('Şu an sessiz')}</strong>
            <p>
              {translate('Bir arkadaşın oyuna, bir ses kanalına girince ya da müzik açınca burada görünür.')}
            </p>
          </article>
        )}
      </div>
    </aside>
  );
}

/** Those in voice first, then those who play; among them whoever has played longest. */
export function activeFriends(friends: readonly FriendEntry[]): FriendEntry[] {
  const rank = ({ voice, activity }: FriendEntry) => (voice ? 0 : activity ? 1 : 2);
  const since = ({ activity }: FriendEntry) => activity?.started_at ?? '';
  return friends
    .filter(
      ({ status, online, voice, activity, listening }) =>
        status === 'friend' && online && (voice || activity || listening),
    )
    .toSorted((a, b) => rank(a) - rank(b) || (since(a) < since(b) ? -1 : since(a) > since(b) ? 1 : 0));
}
