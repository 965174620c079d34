/*
 * Works out what somebody with a single role could do in each channel of a server, and shows it in
 * rows grouped by category. The domain functions do the reckoning for a made-up member: first the
 * rights in the whole server, then those in a channel with its overwrites. The permissions passed
 * in replace the stored ones, so a draft counts at once. Each row then turns the resulting bits
 * into marks.
 */
import { BookOpen, Eye, EyeOff, Headphones, type LucideIcon, MonitorUp } from 'lucide-react';
import type { ReactNode } from 'react';
import {
  channelPermissions,
  computeServerPermissions,
  hasPermission,
  PERMISSIONS as P,
} from '../../../domain/permissions.ts';
import type { Bits, Category, Channel, ChannelKind, Id, Role, Server } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { NameWithEmoji } from '../../shell/kit/index.ts';
import { channelOrder, NO_CHANNELS } from '../../shell/channels/channel-order.ts';
import { ChannelKindIcon } from '../../shell/channels/index.ts';
import { SettingsGroup } from '../../shell/settings-frame/index.ts';

interface Props {
  role: Role;
  /** What it would allow; it needn't be saved. */
  permissions: Bits;
  server: Server;
}

/**
 * Shared empties, so that the selectors return the same reference while the details aren't there.
 */
const NO_ROLES: Role[] = [];
const NO_CATEGORIES: Category[] = [];

/** What somebody with only this role sees of the server, and may do there. */
export function RolePermissionPreview({ role, permissions, server }: Props) {
  const roles = ClientStore(({ details }) => details[server.id]?.roles ?? NO_ROLES);
  const channels = ClientStore(({ details }) => details[server.id]?.channels ?? NO_CHANNELS);
  const categories = ClientStore(({ details }) => details[server.id]?.categories ?? NO_CATEGORIES);

  // The draft goes into a copy of the role. What comes back is a function: the rights in the
  // server are worked out once a render, and each channel adds only its overwrites.
  const rightsIn = rightsOfHolder(server.id, roles, { ...role, permissions });
  const order = channelOrder(channels, categories);
  // Channels outside a category are kept under the id `null` and come first; their empty name
  // later leaves out the group title. Sections without channels are dropped.
  const sections = [{ id: null, name: '' }, ...order.categories].flatMap(({ id, name }) => {
    const list = order.lists.get(id) ?? [];
    return list.length ? [{ id, name, list }] : [];
  });
  // Hidden channels are left out of this number only; they still get a row below.
  const visible = <b>{channels.filter((channel) => rightsIn(channel) & P.VIEW_CHANNEL).length}</b>;

  return (
    <>
      <p className="kit-hint mb-6">
        {role.id === server.id
          ? translateRich(
              'Rolü olmayan biri {n} kanaldan {visible} tanesini görür (yalnızca @everyone izinleri). Kaydetmediğin izin değişiklikleri de burada hesaplanır.',
              { n: channels.length, visible },
            )
          : translateRich(
              'Yalnızca {role} rolü olan biri {n} kanaldan {visible} tanesini görür (@everyone izinleri dahil). Kaydetmediğin izin değişiklikleri de burada hesaplanır.',
              { role: <b>{role.name}</b>, n: channels.length, visible },
            )}
      </p>
      {sections.map(({ id, name, list }) => {
        const rows = (
          <ul key={id}>
            {list.map((channel) => (
              <RoleChannelAccessRow key={channel.id} channel={channel} rights={rightsIn(channel)} />
            ))}
          </ul>
        );
        return name ? (
          <SettingsGroup key={id} title={name}>
            {rows}
          </SettingsGroup>
        ) : (
          <div key={id} className="mb-7">
            {rows}
          </div>
        );
      })}
    </>
  );
}

/** Where it takes more than the right to write. */
const WRITING: Partial<Record<ChannelKind, Bits>> = {
  announcement: P.SEND_MESSAGES | P.MANAGE_MESSAGES,
};

/** For somebody whom no channel names, and who owns nothing. */
function rightsOfHolder(serverId: Id, roles: readonly Role[], role: Role): (channel: Channel) => Bits {
  // Must differ from the `owner` below and from the ids of real members, or the holder might count
  // as the owner or as somebody whom a channel names.
  const userId = 'holder';
  const member = { roles: [role.id], timeout_until: null };
  const held = computeServerPermissions(
    { id: serverId, owner_id: 'owner' },
    roles.map((other) => (other.id === role.id ? role : other)),
    member,
    userId,
  );
  return ({ overwrites }) => channelPermissions(held, serverId, member, userId, overwrites);
}

/**
 * The order of the cases matters: without sight no other right is of use, and voice channels have
 * marks of their own. For the rest writing is asked about, by the mask in `WRITING` where the kind
 * has one: in an announcement channel SEND_MESSAGES without MANAGE_MESSAGES still means only
 * reading.
 */
function RoleChannelAccessRow({ channel, rights }: { channel: Channel; rights: Bits }) {
  const may = (wanted: Bits) => hasPermission({ perms: rights }, wanted);
  const isVisible = may(P.VIEW_CHANNEL);
  return (
    <li className={joinClassNames('channel-access', !isVisible && 'hidden-channel')}>
      <ChannelKindIcon kind={channel.kind} />
      <NameWithEmoji name={channel.name} className="flex-1" />
      {!isVisible ? (
        <Mark quiet icon={EyeOff}>
          {translate('Göremez')}
        </Mark>
      ) : channel.kind === 'voice' ? (
        <VoiceMarks may={may} />
      ) : may(WRITING[channel.kind] ?? P.SEND_MESSAGES) ? (
        <Mark>{translate('Yazabilir')}</Mark>
      ) : (
        <Mark quiet icon={BookOpen}>
          {translate('Yalnızca okur')}
        </Mark>
      )}
      {isVisible && (
        <span role="img" aria-label={translate('Görür')}>
          <Eye size={16} aria-hidden />
        </span>
      )}
    </li>
  );
}

/**
 * Without CONNECT the other rights aren't looked at. Streaming doesn't hang on SPEAK, so somebody
 * who only listens can have the mark for streaming too.
 */
function VoiceMarks({ may }: { may(right: Bits): boolean }) {
  if (!may(P.CONNECT)) return <Mark quiet>{translate('Katılamaz')}</Mark>;
  return (
    <>
      {may(P.SPEAK) ? (
        <Mark>{translate('Konuşabilir')}</Mark>
      ) : (
        <Mark quiet icon={Headphones}>
          {translate('Yalnızca dinler')}
        </Mark>
      )}
      {may(P.STREAM) && <Mark icon={MonitorUp}>{translate('Yayın açabilir')}</Mark>}
    </>
  );
}

const Mark = ({
  quiet,
  icon: Icon,
  children,
}: {
  /**
   * For marks that tell of a limit; those that tell of a right go without it.
   */
  quiet?: boolean;
  icon?: LucideIcon;
  children: ReactNode;
}) => (
  <span className={joinClassNames('mark', quiet && 'quiet')}>
    {Icon && <Icon size={14} aria-hidden />}
    {children}
  </span>
);
