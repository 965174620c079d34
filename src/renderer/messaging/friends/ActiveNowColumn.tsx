import { useMemo } from 'react';
import type { FriendEntry, Id } from '../../../domain/records.ts';
import { useNow } from '../../core/now.ts';
import { ClientStore, valuesOf } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { VirtualRows } from '../../shell/members/VirtualRows.tsx';
import { ActiveNowCard } from './ActiveNowCard.tsx';

/** About as high as most cards. */
const CARD_HEIGHT = 68;

/** What friends are doing right now, beside the list of them. */
export function ActiveNowColumn() {
  const friends = ClientStore((state) => state.friends);
  const active = useMemo(() => activeFriends(valuesOf(friends)), [friends]);
  const now = useNow(30_000);
  return (
    <aside aria-label={translate('Şu an aktif')} className="active-now">
      <h2>{translate('Şu an aktif')}</h2>
      {active.length ? (
        <VirtualRows items={active} keyOf={userIdOf} heightOf={() => CARD_HEIGHT} measured>
          {(friend) => <ActiveNowCard friend={friend} now={now} />}
        </VirtualRows>
      ) : (
        <article className="mx-2">
          <strong>{translate('Şu an sessiz')}</strong>
          <p>
            {translate('Bir arkadaşın oyuna, bir ses kanalına girince ya da müzik açınca burada görünür.')}
          </p>
        </article>
      )}
    </aside>
  );
}

const userIdOf = ({ user }: FriendEntry): Id => user.id;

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
