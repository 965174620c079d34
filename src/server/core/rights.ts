/** Who sees what and may do what, with the rules that the page uses too. */
import {
  DM_PERMISSIONS,
  NO_PERMISSIONS,
  PERMISSIONS,
  outranks,
  type ServerPermissions,
} from '../../domain/permissions.ts';
import type { Bits, Id, PermissionOverwrite } from '../../domain/records.ts';
import type { Database, Value } from './database.ts';
import { forbidden, notFound } from './errors.ts';
import type { Hub } from './hub.ts';
import { ServerRights, type Membership } from './server-rights.ts';

/** What decides about a channel: conversations have no server, forum posts have their forum's rights. */
interface ChannelRow {
  id: Id;
  server_id: Id | null;
  parent_id: Id | null;
}

export class Rights {
  readonly #database: Database;
  readonly #hub: Hub;
  #servers = new Map<Id, ServerRights | undefined>();
  /** By person, then by server. */
  #memberships = new Map<Id, Map<Id, Membership>>();
  #channels = new Map<Id, ChannelRow | undefined>();
  #viewers = new Map<Id, Map<Id, boolean>>();

  constructor(database: Database, hub: Hub) {
    this.#database = database;
    this.#hub = hub;
    const forgetServers = () => {
      this.#servers.clear();
      this.#viewers.clear();
    };
    const forgetPerson = (userId: Value) => {
      this.#memberships.delete(userId as Id);
      for (const known of this.#viewers.values()) known.delete(userId as Id);
    };
    database.watch(['servers', 'roles', 'categories', 'overwrites'], forgetServers);
    database.watchRows('members', ['user_id'], forgetPerson, ['timeout_until']);
    database.watchRows('member_roles', ['user_id'], forgetPerson);
    const forgetChannel = (id: Value, parentId: Value) => {
      this.#channels.delete(id as Id);
      this.#viewers.delete(id as Id);
      // The many posts of forums have no rights of their own.
      if (parentId === null) forgetServers();
    };
    const place = ['server_id', 'parent_id', 'category_id'];
    database.watchRows('channels', ['id', 'parent_id'], forgetChannel, place);
  }

  /** What decides about the members of a server right now. */
  of(serverId: Id): ServerRights | undefined {
    if (!this.#servers.has(serverId)) {
      this.#servers.set(serverId, ServerRights.read(this.#database, serverId));
    }
    return this.#servers.get(serverId);
  }

  membership(serverId: Id, userId: Id): Membership | undefined {
    // Those of a deleted server go little by little.
    if (!this.of(serverId)) return undefined;
    let own = this.#memberships.get(userId);
    if (!own) this.#memberships.set(userId, (own = this.#readMemberships(userId)));
    return own.get(serverId);
  }

  isMember(serverId: Id, userId: Id): boolean {
    return this.membership(serverId, userId) !== undefined;
  }

  /** Server-wide rights; none for those who aren't members. */
  inServer(serverId: Id, userId: Id): ServerPermissions {
    const member = this.membership(serverId, userId);
    return (member && this.of(serverId)?.permissionsOf(userId, member)) ?? NO_PERMISSIONS;
  }

  /** Rights in a channel or conversation; 0 when the user can't see it. */
  inChannel(channelId: Id, userId: Id): Bits {
    const channel = this.#channel(channelId);
    if (!channel) return 0;
    if (channel.server_id === null) return this.#takePart(channelId).includes(userId) ? DM_PERMISSIONS : 0;
    const member = this.membership(channel.server_id, userId);
    if (!member) return 0;
    return this.of(channel.server_id)?.inChannel(channel.parent_id ?? channel.id, userId, member) ?? 0;
  }

  canView(channelId: Id, userId: Id): boolean {
    if (!this.#channel(channelId)?.server_id) return this.inChannel(channelId, userId) !== 0;
    let known = this.#viewers.get(channelId);
    if (!known) this.#viewers.set(channelId, (known = new Map()));
    let view = known.get(userId);
    if (view === undefined) {
      view = (this.inChannel(channelId, userId) & PERMISSIONS.VIEW_CHANNEL) !== 0;
      known.set(userId, view);
    }
    return view;
  }

  /** Whether a channel or category lets a member in by its own overwrites. */
  letsIn(serverId: Id, placeId: Id, userId: Id): boolean {
    const member = this.membership(serverId, userId);
    return member !== undefined && this.of(serverId)?.canView(placeId, userId, member) === true;
  }

  canViewCategory(serverId: Id, categoryId: Id, userId: Id): boolean {
    const member = this.membership(serverId, userId);
    return member !== undefined && this.of(serverId)?.canViewCategory(categoryId, userId, member) === true;
  }

  /** Refuses with 404 who isn't a member, with 403 who lacks one of the bits; gives the rights otherwise. */
  requireInServer(serverId: Id, userId: Id, bits: Bits = 0): ServerPermissions {
    if (!this.isMember(serverId, userId)) throw notFound();
    const permissions = this.inServer(serverId, userId);
    if ((permissions.perms & bits) !== bits) throw forbidden();
    return permissions;
  }

  /** Refuses with 404 who can't see the channel, with 403 who lacks one of the bits; gives the rights otherwise. */
  requireInChannel(channelId: Id, userId: Id, bits: Bits = 0): Bits {
    const held = this.inChannel(channelId, userId);
    if (!held) throw notFound();
    if ((held & bits) !== bits) throw forbidden();
    return held;
  }

  /** Refuses whoever doesn't outrank this member. Nobody acts on the owner. */
  requireRank(serverId: Id, userId: Id, memberId: Id): void {
    const member = this.inServer(serverId, memberId);
    if (member.owner || !outranks(this.inServer(serverId, userId), member.top)) {
      throw forbidden('Yalnızca en üst rolünün altındaki üyeleri yönetebilirsin.');
    }
  }

  /** The connected members of a server. */
  members(serverId: Id): Id[] {
    return [...this.#hub.connectedUsers()].filter((userId) => this.isMember(serverId, userId));
  }

  /** The connected people who can see a channel, or who take part in a conversation. */
  viewers(channelId: Id): Id[] {
    if (!this.#channel(channelId)?.server_id) {
      return this.#takePart(channelId).filter((userId) => this.#hub.isConnected(userId));
    }
    return [...this.#hub.connectedUsers()].filter((userId) => this.canView(channelId, userId));
  }

  /** The connected members who see a category. */
  categoryViewers(serverId: Id, categoryId: Id): Id[] {
    return [...this.#hub.connectedUsers()].filter((userId) =>
      this.canViewCategory(serverId, categoryId, userId),
    );
  }

  /** The connected people who share a server, a friendship or a conversation with the user. */
  contacts(userId: Id): Id[] {
    const close = this.#database.all<{ id: Id }>(
      `SELECT friend_id AS id FROM friendships WHERE user_id = ?1 AND status = 'friend'
       UNION SELECT other.user_id FROM recipients AS own JOIN recipients AS other USING (channel_id)
         WHERE own.user_id = ?1`,
      userId,
    );
    const contacts = new Set(close.map((row) => row.id).filter((id) => this.#hub.isConnected(id)));
    const servers = this.#database.all<{ id: Id }>(
      'SELECT server_id AS id FROM members WHERE user_id = ?',
      userId,
    );
    for (const { id } of servers) for (const member of this.members(id)) contacts.add(member);
    contacts.delete(userId);
    return [...contacts];
  }

  /** Of a channel or a category of this server. */
  overwritesOf(serverId: Id, holderId: Id): PermissionOverwrite[] {
    return this.of(serverId)?.overwritesOf(holderId) ?? [];
  }

  /** The people of a conversation, without those who don't know of it or want nothing of it. */
  #takePart(channelId: Id): Id[] {
    return this.#database
      .all<{ id: Id }>(
        `SELECT user_id AS id FROM recipients WHERE channel_id = ? AND state NOT IN ('new', 'ignored')`,
        channelId,
      )
      .map((row) => row.id);
  }

  #channel(channelId: Id): ChannelRow | undefined {
    if (!this.#channels.has(channelId)) {
      const sql = 'SELECT id, server_id, parent_id FROM channels WHERE id = ?';
      this.#channels.set(channelId, this.#database.get(sql, channelId));
    }
    return this.#channels.get(channelId);
  }

  #readMemberships(userId: Id): Map<Id, Membership> {
    const rows = this.#database.all<{ server_id: Id; timeout_until: string | null; roles: string | null }>(
      // Somebody's roles in other servers are none here.
      `SELECT server_id, timeout_until,
         (SELECT group_concat(role_id) FROM member_roles JOIN roles ON roles.id = role_id
          WHERE member_roles.user_id = ?1 AND roles.server_id = members.server_id) AS roles
       FROM members WHERE user_id = ?1`,
      userId,
    );
    return new Map(
      rows.map(({ server_id, timeout_until, roles }) => [
        server_id,
        { timeout_until, roles: roles?.split(',') ?? [] },
      ]),
    );
  }
}
