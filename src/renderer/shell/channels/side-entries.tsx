/** The rows above the channels: members, rules, and what the filters hide. */
import { ListFilter, ScrollText } from 'lucide-react';
import type { Member, Server } from '../../../domain/records.ts';
import { ClientStore, MEMBERS_VIEW, useOnlineUserIds } from '../../core/store/index.ts';
import { openRules, serverExtrasStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Users } from '../kit/index.ts';
import { useIsFiltered } from './channel-filter.ts';
import { setHideMuted, setUnreadOnly } from './channel-list-store.ts';

export function MembersEntry({ server, selected }: { server: Server; selected: boolean }) {
  // Undefined until the server's details are there; the row then shows without a count.
  const members = ClientStore((state) => state.details[server.id]?.members);
  return (
    <button
      type="button"
      aria-current={selected ? 'page' : undefined}
      className="side-row"
      onClick={() => ClientStore.getState().selectChannel(server.id, MEMBERS_VIEW)}
    >
      <Users size={18} aria-hidden />
      <span className="truncate">{translate('Üyeler')}</span>
      {members && <OnlineCount members={members} />}
    </button>
  );
}

/**
 * A component of its own because it calls a hook: `MembersEntry` can leave it out while there are
 * no members, which a hook called there directly could not do. People coming online also redraw
 * just these numbers.
 */
function OnlineCount({ members }: { members: Member[] }) {
  // With 3 of 12 members online the row reads "3/12", and the label says the same in words for
  // screen readers.
  const online = useOnlineUserIds(members).size;
  return (
    <span className="end">
      <span role="img" aria-label={translate('{online} çevrimiçi, {n} üye', { online, n: members.length })}>
        {online}/{members.length}
      </span>
    </span>
  );
}

export function RulesEntry({ serverId }: { serverId: string }) {
  // Reduced to a boolean, so the row depends on whether there are rules and not on what they say.
  const hasRules = serverExtrasStore((state) => Boolean(state.rules[serverId]));
  if (!hasRules) return null;
  return (
    <button type="button" className="side-row" onClick={() => openRules(serverId)}>
      <ScrollText size={18} aria-hidden />
      <span className="truncate">{translate('Kurallar')}</span>
    </button>
  );
}

export function ChannelFilterNotice({ serverId, hidden }: { serverId: string; hidden: number }) {
  // The filter decides whether the notice shows, not the count: with a filter on that hides
  // nothing, `hidden` is 0 and the text says just that the filter is on.
  if (!useIsFiltered(serverId)) return null;
  // Turns both filters off, as the notice doesn't know which of them hides the channels.
  const showAll = () => {
    setHideMuted(serverId, false);
    setUnreadOnly(serverId, false);
  };
  return (
    <div className="filter-notice">
      <ListFilter size={14} aria-hidden />
      <span className="min-w-0 flex-1 truncate">
        {hidden > 0 ? translate('{n} kanal gizli', { n: hidden }) : translate('Süzgeç açık')}
      </span>
      <button type="button" onClick={showAll}>
        {translate('Hepsini göster')}
      </button>
    </div>
  );
}
