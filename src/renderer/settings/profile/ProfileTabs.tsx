/*
 * Draws the tabbed side of a full profile: activity, achievements, mutual friends and mutual
 * servers. Which tabs exist is worked out from the person on each render, and the parent holds the
 * chosen id. If the chosen tab isn't among them, the first one is shown and reported back to the
 * parent. The panels all take the same props, and they tell a profile that is still loading
 * (undefined) from one with nothing to list.
 */
import { Tabs } from '@base-ui/react/tabs';
import { Activity, Ban, ChevronRight, Server } from 'lucide-react';
import { type ReactNode, useEffect } from 'react';
import type { User } from '../../../domain/records.ts';
import { goToPlace } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { ServerIcon } from '../../community/servers/ServerIcon.tsx';
import { Avatar, EmptyState, UserHandle, Users } from '../../shell/kit/index.ts';
import { mutualFriendsLabel, ProfileActivities } from '../../shell/profile/index.ts';
import { AchievementsPanel } from '../achievements/AchievementsPanel.tsx';
import type { Person } from './use-person.ts';

interface PanelProps {
  person: Person;
  onClose(): void;
  onOpenUser(user: User): void;
}

/**
 * Panel is a component and not an element, so only the active tab's content is created.
 */
interface Tab {
  id: string;
  label: string;
  Panel(props: PanelProps): ReactNode;
}

interface TabsProps extends PanelProps {
  chosen: string | undefined;
  onChoose(tab: string): void;
  /** The profile was opened for a tab: the focus begins there, not on the card before it. */
  isWanted: boolean;
}

/** The right side of the whole profile. */
export function ProfileTabs({ chosen, onChoose, isWanted, ...panel }: TabsProps) {
  // Rebuilt on each render, so blocking somebody or a profile arriving changes the tabs and their
  // labels at once.
  const tabs = tabsOf(panel.person);
  // With 'friends' chosen, blocking the person removes that tab, so find gives undefined and
  // 'activity' takes over. The assertion holds because tabsOf puts 'activity' in unconditionally.
  const active = tabs.find(({ id }) => id === chosen) ?? tabs[0]!;
  // After blocking somebody, say. Unblocking doesn't lead back.
  useEffect(() => onChoose(active.id), [onChoose, active.id]);
  const { Panel } = active;

  // A single remaining tab is shown as a plain heading instead of a tab list. The panel is keyed
  // by the tab id, so switching mounts a fresh panel and no state carries over. Its fixed id is
  // what each tab's aria-controls points to.
  return (
    <Tabs.Root className="pages" value={active.id} onValueChange={onChoose}>
      {tabs.length > 1 ? (
        <Tabs.List activateOnFocus aria-label={translate('Profil bölümleri')} className="kit-tabs">
          {tabs.map(({ id, label }) => (
            <Tabs.Tab
              key={id}
              id={`profile-tab-${id}`}
              value={id}
              aria-controls="profile-panel"
              data-autofocus={(isWanted && id === active.id) || undefined}
            >
              {label}
            </Tabs.Tab>
          ))}
        </Tabs.List>
      ) : (
        <h2>{active.label}</h2>
      )}
      <Tabs.Panel key={active.id} id="profile-panel" value={active.id} className="panel">
        <Panel {...panel} />
      </Tabs.Panel>
    </Tabs.Root>
  );
}

/**
 * The order of the pushes is the order on screen, and the first entry is the fallback. Another
 * person who is no bot gets activity, achievements, friends and servers. Blocking them leaves
 * activity and servers, a bot lacks achievements, and my own profile has just activity and
 * achievements.
 */
function tabsOf({ user, profile, isMe, isBlocked }: Person): Tab[] {
  const tabs: Tab[] = [{ id: 'activity', label: translate('Etkinlik'), Panel: ActivityPanel }];
  if (!user.bot && !isBlocked) {
    tabs.push({ id: 'achievements', label: translate('Başarımlar'), Panel: PersonAchievements });
  }
  if (!isMe && !isBlocked) {
    // The plain label serves both an empty list and a profile that hasn't arrived, so no count of
    // zero is shown.
    const label = profile?.mutual_friends.length ? mutualFriendsLabel(profile) : translate('Ortak arkadaş');
    tabs.push({ id: 'friends', label, Panel: FriendsPanel });
  }
  if (!isMe) {
    // Both 0 and undefined are falsy and lead to the label without a number; 3 gives "3 ortak
    // sunucu".
    const n = profile?.mutual_servers.length;
    const label = n ? translate('{n} ortak sunucu', { n }) : translate('Ortak sunucu');
    tabs.push({ id: 'servers', label, Panel: ServersPanel });
  }
  return tabs;
}

function ActivityPanel({ person: { user, profile, isMe, isBlocked, name } }: PanelProps) {
  // Being blocked is tested first, because it explains an empty panel better than the lack of
  // activity does.
  const why = isBlocked
    ? translate('Engellediğin kişinin ne oynadığı ve dinlediği gösterilmez.')
    : isMe
      ? translate('Oyun oynarken, müzik dinlerken ya da seste olduğunda burada görünür.')
      : translate('{name} oyun oynarken, müzik dinlerken ya da seste olduğunda burada görünür.', { name });
  const empty = (
    <EmptyState
      icon={isBlocked ? <Ban size={32} aria-hidden /> : <Activity size={32} aria-hidden />}
      title={isBlocked ? translate('Etkinlik gösterilmiyor') : translate('Şu an bir etkinlik yok')}
    >
      {why}
    </EmptyState>
  );
  // The empty state is built here and passed down, since ProfileActivities is what knows whether
  // there is something to show.
  return <ProfileActivities userId={user.id} profile={profile} empty={empty} />;
}

const PersonAchievements = ({ person: { user, isMe } }: PanelProps) => (
  <AchievementsPanel userId={user.id} owner={isMe} />
);

function FriendsPanel({ person: { profile }, onOpenUser }: PanelProps) {
  // Covers three cases: undefined is still loading, while null and an empty list both read as
  // nothing in common.
  if (!profile?.mutual_friends.length) {
    return (
      <NothingInCommon
        icon={<Users size={32} aria-hidden />}
        isLoading={profile === undefined}
        title={translate('Ortak arkadaşınız yok')}
        text={translate('İkinizin de arkadaşı olan biri olunca burada görünür.')}
      />
    );
  }
  // The status is a fixed "offline" and isn't looked up, so the dot says nothing about whether the
  // friend is online.
  return profile.mutual_friends.map((friend) => (
    <ProfileListRow
      key={friend.id}
      lead={<Avatar user={friend} size={40} status="offline" statusRing="var(--color-side)" />}
      title={friend.display_name}
      sub={<UserHandle user={friend} />}
      label={translate('{name} profilini aç', { name: friend.display_name })}
      onClick={() => onOpenUser(friend)}
    />
  ));
}

function ServersPanel({ person: { profile }, onClose }: PanelProps) {
  if (!profile?.mutual_servers.length) {
    return (
      <NothingInCommon
        icon={<Server size={32} aria-hidden />}
        isLoading={profile === undefined}
        title={translate('Ortak sunucunuz yok')}
        text={translate('Aynı sunucuda olduğunuzda burada görünür.')}
      />
    );
  }
  return profile.mutual_servers.map((server) => (
    <ProfileListRow
      key={server.id}
      lead={<ServerIcon server={server} size={40} />}
      title={server.name}
      sub={server.nick && translate('Takma adı: {nick}', { nick: server.nick })}
      label={translate('{name} sunucusuna git', { name: server.name })}
      onClick={() => {
        // The profile is closed before the move, so it doesn't stay open over the server.
        onClose();
        goToPlace(server.id);
      }}
    />
  ));
}

interface NothingProps {
  icon: ReactNode;
  isLoading: boolean;
  title: string;
  text: string;
}

/**
 * While loading, the title gives way to a loading text and the explanation is left out, so nobody
 * reads "none" before the answer is in.
 */
const NothingInCommon = ({ icon, isLoading, title, text }: NothingProps) => (
  <EmptyState icon={icon} title={isLoading ? translate('Yükleniyor…') : title}>
    {!isLoading && text}
  </EmptyState>
);

interface RowProps {
  lead: ReactNode;
  title: string;
  sub?: ReactNode;
  label: string;
  onClick(): void;
}

/**
 * The label replaces the visible words as the button's accessible name, so it has to name the
 * person or server itself.
 */
const ProfileListRow = ({ lead, title, sub, label, onClick }: RowProps) => (
  <button type="button" aria-label={label} className="profile-row leads-on" onClick={onClick}>
    {lead}
    <span className="words">
      <b>{title}</b>
      {sub && <small>{sub}</small>}
    </span>
    <ChevronRight size={18} aria-hidden />
  </button>
);
