import type { LayoutChange } from '../../../../domain/frames.ts';
import type {
  Category,
  Channel,
  ChannelKind,
  Id,
  Invite,
  InvitePreview,
  PermissionOverwrite,
  Server,
  ServerPayload,
  ServerRules,
  ServerTemplate,
  StorageOverview,
  Time,
} from '../../../../domain/records.ts';
import { get, patch, post, put, remove } from '../calls.ts';
import { path, serverPath } from '../paths.ts';

export type ServerSettings = Pick<
  Server,
  'system_channel_id' | 'welcome_message' | 'afk_channel_id' | 'afk_timeout'
>;
type ServerExtras = Pick<Server, 'description' | 'entry_sounds'>;
export type ChannelPatch = Partial<Pick<Channel, 'name' | 'topic' | 'slowmode' | 'bitrate'>>;
export type OverwriteRights = Pick<PermissionOverwrite, 'kind' | 'allow' | 'deny'>;

export interface InviteOptions {
  /** Seconds; 0 never ends. */
  max_age: number;
  max_uses: number;
  /** Answers a valid invite of mine with the same values, if there is one. */
  reuse: boolean;
}

const patchServer = (serverId: Id, fields: object) => patch<Server>(path`/api/servers/${serverId}`, fields);

/** Servers, their channels and categories, and the invites to them. */
export const serverOperations = {
  createServer: (name: string, template: ServerTemplate) => post<Server>('/api/servers', { name, template }),
  joinServer: (inviteCode: string) => post<Server>('/api/servers/join', { invite_code: inviteCode }),
  server: (serverId: Id) => get<ServerPayload>(serverPath(serverId)),
  leaveServer: (serverId: Id) => post(path`/api/servers/${serverId}/leave`),
  updateServer: (serverId: Id, name: string) => patchServer(serverId, { name }),
  updateServerSettings: (serverId: Id, fields: Partial<ServerSettings>) => patchServer(serverId, fields),
  updateServerExtras: (serverId: Id, fields: Partial<ServerExtras>) => patchServer(serverId, fields),
  setServerIcon: (serverId: Id, icon: Id | null) => patchServer(serverId, { icon }),
  /** `data`: a picture in Base64. */
  uploadBanner: (serverId: Id, data: string) =>
    post<Server>(path`/api/servers/${serverId}/banner`, { data }, 30_000),
  deleteBanner: (serverId: Id) => remove<Server>(path`/api/servers/${serverId}/banner`),
  transferServer: (serverId: Id, userId: Id) =>
    post<Server>(path`/api/servers/${serverId}/transfer`, { user_id: userId }),
  deleteServer: (serverId: Id) => remove(path`/api/servers/${serverId}`),
  rules: (serverId: Id) =>
    get<{ rules: ServerRules | null; accepted_at: Time | null }>(path`/api/servers/${serverId}/rules`),
  /** Null when this removed the rules. */
  putRules: (serverId: Id, rules: ServerRules) =>
    put<ServerRules | null>(path`/api/servers/${serverId}/rules`, rules),
  acceptRules: (serverId: Id) => post<{ accepted_at: Time }>(path`/api/servers/${serverId}/rules/accept`),
  setEntrySound: (serverId: Id, soundId: Id | null) =>
    put<{ sound_id: Id | null }>(path`/api/servers/${serverId}/entry-sound`, { sound_id: soundId }),

  storage: (serverId: Id) => get<StorageOverview>(path`/api/servers/${serverId}/storage`),
  setRetention: (serverId: Id, days: number) =>
    patch<Pick<StorageOverview, 'retention_days'>>(path`/api/servers/${serverId}/storage`, {
      retention_days: days,
    }),
  deleteStoredFile: (serverId: Id, fileId: Id) =>
    remove(path`/api/servers/${serverId}/storage/attachments/${fileId}`),

  createCategory: (serverId: Id, name: string) =>
    post<Category>(path`/api/servers/${serverId}/categories`, { name }),
  renameCategory: (categoryId: Id, name: string) =>
    patch<WithoutRights<Category>>(path`/api/categories/${categoryId}`, { name }),
  deleteCategory: (categoryId: Id) => remove(path`/api/categories/${categoryId}`),
  setCategoryOverwrite: (categoryId: Id, targetId: Id, rights: OverwriteRights) =>
    put<Category>(path`/api/categories/${categoryId}/overwrites/${targetId}`, rights),
  updateLayout: (serverId: Id, layout: LayoutChange) => patch(path`/api/servers/${serverId}/layout`, layout),

  createChannel: (serverId: Id, name: string, kind: ChannelKind, categoryId?: Id | null) =>
    post<Channel>(path`/api/servers/${serverId}/channels`, {
      name,
      kind,
      category_id: categoryId || undefined,
    }),
  updateChannel: (channelId: Id, fields: ChannelPatch) =>
    patch<WithoutRights<Channel>>(path`/api/channels/${channelId}`, fields),
  deleteChannel: (channelId: Id) => remove(path`/api/channels/${channelId}`),
  setOverwrite: (channelId: Id, targetId: Id, rights: OverwriteRights) =>
    put<Channel>(path`/api/channels/${channelId}/overwrites/${targetId}`, rights),
  deleteOverwrite: (channelId: Id, targetId: Id) =>
    remove(path`/api/channels/${channelId}/overwrites/${targetId}`),

  createInvite: (serverId: Id, options: InviteOptions) =>
    post<Invite>(path`/api/servers/${serverId}/invites`, options),
  invites: (serverId: Id) => get<Invite[]>(path`/api/servers/${serverId}/invites`),
  invitePreview: (code: string) => get<InvitePreview>(path`/api/invites/${code}`),
  acceptInvite: (code: string) => post<Server>(path`/api/invites/${code}`),
  revokeInvite: (code: string) => remove(path`/api/invites/${code}`),
};

/** A record whose overwrites may be missing from this answer: the caller keeps those it knew. */
type WithoutRights<T extends { overwrites: unknown }> = Omit<T, 'overwrites'> &
  Partial<Pick<T, 'overwrites'>>;
