/** Who sees what and may do what, with the rules that the page uses too. */
import {
  DM_PERMISSIONS,
  NO_PERMISSIONS,
  PERMISSIONS,
  channelPermissions,
  computeServerPermissions,
  outranks,
  type ServerPermissions,
} from '../../domain/permissions.ts';
import type { Bits, Id, Member, PermissionOverwrite, Role, Server } from '../../domain/records.ts';
import type { Database } from './database.ts';
import { forbidden, notFound } from './errors.ts';
import type { Hub } from './hub.ts';

/** What decides about a channel: conversations have no server, forum posts have their forum's rights. */
interface ChannelRow {
  id: Id;
  server_id: Id | null;
  parent_id: Id | null;
}

interface MemberRights extends Pick<Member, 'roles' | 'timeout_until'> {
  permissions: ServerPermissions;
}

interface CategoryRow {
  server_id: Id;
  channels: Id[];
}

/** What all members' rights come from. */
interface ServerRights extends Pick<Server, 'id' | 'owner_id'> {
  roles: Map<Id, Pick<Role, 'id' | 'permissions' | 'position'>>;
}

export class Rights {
  readonly #database: Database;
  readonly #hub: Hub;
  #servers = new Map<Id, ServerRights | undefined>();
  /** By server, then by person. */
  #members = new Map<Id, Map<Id, MemberRights | undefined>>();
  #channels = new Map<Id, ChannelRow | undefined>();
  #categories = new Map<Id, CategoryRow | undefined>();
  #overwrites = new Map<Id, PermissionOverwrite[]>();
  #viewers = new Map<Id, Map<Id, boolean>>();

  constructor(database: Database, hub: Hub) {
    this.#database = database;
    this.#hub = hub;
    const forget = (tables: readonly string[], ...caches: Map<Id, unknown>[]) =>
      database.watch(tables, () => [...caches, this.#viewers].forEach((cache) => cache.clear()));
    forget(['servers', 'roles'], this.#servers, this.#members);
    forget(['members', 'member_roles'], this.#members);
    forget(['channels'], this.#channels, this.#categories);
    forget(['categories'], this.#categories);
    forget(['overwrites'], this.#overwrites);
    forget(['recipients']);
  }

  isMember(serverId: Id, userId: Id): boolean {
    return this.#member(serverId, userId) !== undefined;
  }

  /** Server-wide rights; none for those who aren't members. */
  inServer(serverId: Id, userId: Id): ServerPermissions {
    return this.#member(serverId, userId)?.permissions ?? NO_PERMISSIONS;
  }

  /** Rights in a channel or conversation; 0 when the user can't see it. */
  inChannel(channelId: Id, userId: Id): Bits {
    const channel = this.#channel(channelId);
    if (!channel) return 0;
    if (channel.server_id === null) {
      const takesPart = this.#database.get(
        `SELECT 1 FROM recipients WHERE channel_id = ? AND user_id = ? AND state NOT IN ('new', 'ignored')`,
        channelId,
        userId,
      );
      return takesPart ? DM_PERMISSIONS : 0;
    }
    const member = this.#member(channel.server_id, userId);
    if (!member) return 0;
    const overwrites = this.overwritesOf(channel.parent_id ?? channel.id);
    return channelPermissions(member.permissions, channel.server_id, member, userId, overwrites);
  }

  canView(channelId: Id, userId: Id): boolean {
    let known = this.#viewers.get(channelId);
    if (!known) this.#viewers.set(channelId, (known = new Map()));
    let view = known.get(userId);
    if (view === undefined) {
      view = (this.inChannel(channelId, userId) & PERMISSIONS.VIEW_CHANNEL) !== 0;
      known.set(userId, view);
    }
    return view;
  }

  /** A private category is there for those whom it lets in, and for those who see one of its channels. */
  canViewCategory(categoryId: Id, userId: Id): boolean {
    const category = this.#category(categoryId);
    const member = category && this.#member(category.server_id, userId);
    if (!member) return false;
    const { server_id, channels } = category;
    const overwrites = this.overwritesOf(categoryId);
    const isLetIn = channelPermissions(member.permissions, server_id, member, userId, overwrites) !== 0;
    return isLetIn || channels.some((id) => this.canView(id, userId));
  }

  /** Refuses with 404 who isn't a member, with 403 who lacks one of the bits; gives the rights otherwise. */
  requireInServer(serverId: Id, userId: Id, bits: Bits = 0): ServerPermissions {
    const member = this.#member(serverId, userId);
    if (!member) throw notFound();
    if ((member.permissions.perms & bits) !== bits) throw forbidden();
    return member.permissions;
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
    return [...this.#hub.connectedUsers()].filter((userId) => this.canView(channelId, userId));
  }

  /** The connected members who see a category. */
  categoryViewers(categoryId: Id): Id[] {
    return [...this.#hub.connectedUsers()].filter((userId) => this.canViewCategory(categoryId, userId));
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

  overwritesOf(holderId: Id): PermissionOverwrite[] {
    let overwrites = this.#overwrites.get(holderId);
    if (!overwrites) {
      overwrites = this.#database.all<PermissionOverwrite>(
        'SELECT kind, target_id, allow, deny FROM overwrites WHERE holder_id = ? ORDER BY rowid',
        holderId,
      );
      this.#overwrites.set(holderId, overwrites);
    }
    return overwrites;
  }

  #channel(channelId: Id): ChannelRow | undefined {
    if (!this.#channels.has(channelId)) {
      const sql = 'SELECT id, server_id, parent_id FROM channels WHERE id = ?';
      this.#channels.set(channelId, this.#database.get(sql, channelId));
    }
    return this.#channels.get(channelId);
  }

  #category(categoryId: Id): CategoryRow | undefined {
    if (!this.#categories.has(categoryId)) {
      const row = this.#database.get<{ server_id: Id }>(
        'SELECT server_id FROM categories WHERE id = ?',
        categoryId,
      );
      const channels = this.#database.all<{ id: Id }>(
        'SELECT id FROM channels WHERE server_id = ? AND category_id = ?',
        row?.server_id ?? null,
        categoryId,
      );
      this.#categories.set(categoryId, row && { ...row, channels: channels.map(({ id }) => id) });
    }
    return this.#categories.get(categoryId);
  }

  #member(serverId: Id, userId: Id): MemberRights | undefined {
    let members = this.#members.get(serverId);
    if (!members) this.#members.set(serverId, (members = new Map()));
    const known = members.get(userId);
    // A time-out ends by the clock, without a change of any table.
    if (known && !known.permissions.timedOut) return known;
    if (!known && members.has(userId)) return undefined;
    const member = this.#readMember(serverId, userId);
    members.set(userId, member);
    return member;
  }

  #readMember(serverId: Id, userId: Id): MemberRights | undefined {
    const row = this.#database.get<Pick<Member, 'timeout_until'> & { role_ids: string | null }>(
      `SELECT timeout_until, (SELECT group_concat(role_id) FROM member_roles WHERE user_id = ?2) AS role_ids
       FROM members WHERE server_id = ?1 AND user_id = ?2`,
      serverId,
      userId,
    );
    const server = row && this.#server(serverId);
    if (!server) return undefined;
    // Somebody's roles in other servers are none here.
    const roles = (row.role_ids?.split(',') ?? []).filter((id) => server.roles.has(id));
    const member = { roles, timeout_until: row.timeout_until };
    const held = [serverId, ...roles].flatMap((id) => server.roles.get(id) ?? []);
    return { ...member, permissions: computeServerPermissions(server, held, member, userId) };
  }

  #server(serverId: Id): ServerRights | undefined {
    if (!this.#servers.has(serverId)) {
      const server = this.#database.get<Pick<Server, 'id' | 'owner_id'>>(
        'SELECT id, owner_id FROM servers WHERE id = ?',
        serverId,
      );
      const roles = this.#database.all<Pick<Role, 'id' | 'permissions' | 'position'>>(
        'SELECT id, permissions, position FROM roles WHERE server_id = ?',
        serverId,
      );
      this.#servers.set(
        serverId,
        server && { ...server, roles: new Map(roles.map((role) => [role.id, role])) },
      );
    }
    return this.#servers.get(serverId);
  }
}
