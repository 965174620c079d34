import { Eye } from 'lucide-react';
import type { Id, User } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Tooltip } from '../kit/index.ts';
import { useMemberNameResolver, watcherNamesText } from './stream-watchers.ts';

interface StreamWatchersCountProps {
  viewers: readonly User[];
  serverId: Id | null;
  /** A dark chip over video, or plain text in a row. */
  tone?: 'overlay' | 'plain';
  /** Names them while it is pointed at. */
  tip?: boolean;
}

/** How many watch a stream; nothing while nobody does. */
export function StreamWatchersCount({
  viewers,
  serverId,
  tone = 'overlay',
  tip = true,
}: StreamWatchersCountProps) {
  if (!viewers.length) return null;
  const count = (
    <span
      role="img"
      aria-label={translate('{n} kişi izliyor', { n: viewers.length })}
      className={joinClassNames('watchers', tone === 'overlay' && 'veil')}
    >
      <Eye size={14} aria-hidden />
      {viewers.length}
    </span>
  );
  return tip ? (
    <Tooltip label={<WatcherNames viewers={viewers} serverId={serverId} />}>{count}</Tooltip>
  ) : (
    count
  );
}

/** Apart: names are looked up only while they are read. */
function WatcherNames({ viewers, serverId }: Pick<StreamWatchersCountProps, 'viewers' | 'serverId'>) {
  const myId = ClientStore(({ me }) => me?.id);
  const nameOf = useMemberNameResolver(serverId);
  return translate('İzliyor: {names}', { names: watcherNamesText(viewers, myId, nameOf) });
}
