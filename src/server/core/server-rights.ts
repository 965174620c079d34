/**
 * What decides about the members of one server, as it was at one moment. It never changes: after a change there is
 * another, and the old one still tells what people saw before.
 */
import {
  PERMISSIONS,
  channelPermissions,
  computeServerPermissions,
  type ServerPermissions,
} from '../../domain/permissions.ts';
import type { Bits, Id, Member, PermissionOverwrite, Role, Server } from '../../domain/records.ts';
import type { Database } from './database.ts';

/** Somebody's place in a server. It never changes either. */
export type Membership = Readonly<Pick<Member, 'roles' | 'timeout_until'>>;

type RankedRole = Pick<Role, 'id' | 'permissions' | 'position'>;

export class ServerRights {
  readonly #server: Pick<Server, 'id' | 'owner_id'>;
  readonly #roles: ReadonlyMap<Id, RankedRole>;
  /** By channel or category, also for those without any. */
  readonly #overwrites: ReadonlyMap<Id, PermissionOverwrite[]>;
  readonly #channelsIn: ReadonlyMap<Id, Id[]>;
  /** Of each category with its channels, one for each set of overwrites: most have those of their category. */
  readonly #placesIn = new Map<Id, Id[]>();
  readonly #permissions = new WeakMap<Membership, ServerPermissions>();

  /** Nothing when there is no such server. */
  static read(db: Database, serverId: Id): ServerRights | undefined {
    const server = db.get<Pick<Server, 'id' | 'owner_id'>>(
      'SELECT id, owner_id FROM servers WHERE id = ? AND deleted = 0',
      serverId,
    );
    return server && new ServerRights(db, server);
  }

  private constructor(db: Database, server: Pick<Server, 'id' | 'owner_id'>) {
    this.#server = server;
    const roles = db.all<RankedRole>(
      'SELECT id, permissions, position FROM roles WHERE server_id = ? AND deleted = 0',
      server.id,
    );
    this.#roles = new Map(roles.map((role) => [role.id, role]));

    const overwrites = new Map<Id, PermissionOverwrite[]>();
    const channelsIn = new Map<Id, Id[]>();
    for (const { id } of db.all<{ id: Id }>('SELECT id FROM categories WHERE server_id = ?', server.id)) {
      overwrites.set(id, []);
      channelsIn.set(id, []);
    }
    const channels = db.all<{ id: Id; category_id: Id | null }>(
      `SELECT id, category_id FROM channels
       WHERE server_id = ? AND kind IN ('text', 'voice', 'announcement', 'forum')`,
      server.id,
    );
    for (const { id, category_id } of channels) {
      overwrites.set(id, []);
      if (category_id) channelsIn.get(category_id)?.push(id);
    }
    const rows = db.all<PermissionOverwrite & { holder_id: Id }>(
      `SELECT holder_id, kind, target_id, allow, deny FROM overwrites
       WHERE holder_id IN (SELECT value FROM json_each(?)) ORDER BY rowid`,
      JSON.stringify([...overwrites.keys()]),
    );
    for (const { holder_id, ...overwrite } of rows) overwrites.get(holder_id)!.push(overwrite);
    this.#overwrites = overwrites;
    this.#channelsIn = channelsIn;
  }

  overwritesOf(holderId: Id): PermissionOverwrite[] {
    return this.#overwrites.get(holderId) ?? [];
  }

  /** What a member may do in the whole server. */
  permissionsOf(userId: Id, member: Membership): ServerPermissions {
    let permissions = this.#permissions.get(member);
    if (!permissions) {
      const held = [this.#server.id, ...member.roles].flatMap((id) => this.#roles.get(id) ?? []);
      permissions = computeServerPermissions(this.#server, held, member, userId);
      // A time-out ends by the clock, without any change.
      if (!permissions.timedOut) this.#permissions.set(member, permissions);
    }
    return permissions;
  }

  /** What a member may do in a channel; 0 when they can't see it. */
  inChannel(channelId: Id, userId: Id, member: Membership): Bits {
    const overwrites = this.#overwrites.get(channelId);
    if (!overwrites) return 0;
    const permissions = this.permissionsOf(userId, member);
    return channelPermissions(permissions, this.#server.id, member, userId, overwrites);
  }

  canView(channelId: Id, userId: Id, member: Membership): boolean {
    return (this.inChannel(channelId, userId, member) & PERMISSIONS.VIEW_CHANNEL) !== 0;
  }

  /** A private category is there for those whom it lets in, and for those who see one of its channels. */
  canViewCategory(categoryId: Id, userId: Id, member: Membership): boolean {
    return this.#placesOf(categoryId).some((id) => this.canView(id, userId, member));
  }

  #placesOf(categoryId: Id): readonly Id[] {
    const channels = this.#channelsIn.get(categoryId);
    if (!channels) return [];
    let places = this.#placesIn.get(categoryId);
    if (!places) {
      const byOverwrites = [categoryId, ...channels].map(
        (id) => [JSON.stringify(this.overwritesOf(id)), id] as const,
      );
      places = [...new Map(byOverwrites).values()];
      this.#placesIn.set(categoryId, places);
    }
    return places;
  }
}
