import type {
  ChannelPatch,
  InviteOptions,
  OverwriteRights,
  ServerSettings,
  Taken,
} from '../../../../domain/operations.ts';
import type { LayoutChange } from '../../../../domain/frames.ts';
import type { ChannelKind, Id, Server, ServerRules, ServerTemplate } from '../../../../domain/records.ts';
import { ask, make, remove } from '../ask.ts';

const patchServer = (serverId: Id, fields: Taken<'PATCH /api/servers/:server'>) =>
  ask('PATCH /api/servers/:server', { server: serverId }, fields);

/** Servers, their channels and categories, and the invites to them. */
export const serverOperations = {
  createServer: (name: string, template: ServerTemplate) => make('POST /api/servers', {}, { name, template }),
  joinServer: (inviteCode: string) => ask('POST /api/servers/join', {}, { invite_code: inviteCode }),
  server: (serverId: Id) => ask('GET /api/servers/:server', { server: serverId }),
  leaveServer: (serverId: Id) => remove('POST /api/servers/:server/leave', { server: serverId }),
  updateServer: (serverId: Id, name: string) => patchServer(serverId, { name }),
  updateServerSettings: (serverId: Id, fields: Partial<ServerSettings>) => patchServer(serverId, fields),
  updateServerExtras: (serverId: Id, fields: Partial<Pick<Server, 'description' | 'entry_sounds'>>) =>
    patchServer(serverId, fields),
  setServerIcon: (serverId: Id, icon: Id | null) => patchServer(serverId, { icon }),
  /** `data`: a picture in Base64. */
  uploadBanner: (serverId: Id, data: string) =>
    ask('POST /api/servers/:server/banner', { server: serverId }, { data }, 30_000),
  deleteBanner: (serverId: Id) => ask('DELETE /api/servers/:server/banner', { server: serverId }),
  transferServer: (serverId: Id, userId: Id) =>
    ask('POST /api/servers/:server/transfer', { server: serverId }, { user_id: userId }),
  deleteServer: (serverId: Id) => remove('DELETE /api/servers/:server', { server: serverId }),
  rules: (serverId: Id) => ask('GET /api/servers/:server/rules', { server: serverId }),
  /** Null when this removed the rules. */
  putRules: (serverId: Id, rules: ServerRules) =>
    ask('PUT /api/servers/:server/rules', { server: serverId }, rules),
  acceptRules: (serverId: Id) => ask('POST /api/servers/:server/rules/accept', { server: serverId }),
  setEntrySound: (serverId: Id, soundId: Id | null) =>
    ask('PUT /api/servers/:server/entry-sound', { server: serverId }, { sound_id: soundId }),

  storage: (serverId: Id) => ask('GET /api/servers/:server/storage', { server: serverId }),
  setRetention: (serverId: Id, days: number) =>
    ask(
      'PATCH /api/servers/:server/storage',
      { server: serverId },
      {
        retention_days: days,
      },
    ),
  deleteStoredFile: (serverId: Id, fileId: Id) =>
    remove('DELETE /api/servers/:server/storage/attachments/:attachment', {
      server: serverId,
      attachment: fileId,
    }),

  createCategory: (serverId: Id, name: string) =>
    make('POST /api/servers/:server/categories', { server: serverId }, { name }),
  renameCategory: (categoryId: Id, name: string) =>
    ask('PATCH /api/categories/:category', { category: categoryId }, { name }),
  deleteCategory: (categoryId: Id) => remove('DELETE /api/categories/:category', { category: categoryId }),
  setCategoryOverwrite: (categoryId: Id, targetId: Id, rights: OverwriteRights) =>
    ask(
      'PUT /api/categories/:category/overwrites/:target',
      { category: categoryId, target: targetId },
      rights,
    ),
  updateLayout: (serverId: Id, layout: LayoutChange) =>
    ask('PATCH /api/servers/:server/layout', { server: serverId }, layout),

  createChannel: (serverId: Id, name: string, kind: ChannelKind, categoryId?: Id | null) =>
    make(
      'POST /api/servers/:server/channels',
      { server: serverId },
      {
        name,
        kind,
        category_id: categoryId || undefined,
      },
    ),
  updateChannel: (channelId: Id, fields: ChannelPatch) =>
    ask('PATCH /api/channels/:channel', { channel: channelId }, fields),
  deleteChannel: (channelId: Id) => remove('DELETE /api/channels/:channel', { channel: channelId }),
  setOverwrite: (channelId: Id, targetId: Id, rights: OverwriteRights) =>
    ask('PUT /api/channels/:channel/overwrites/:target', { channel: channelId, target: targetId }, rights),
  deleteOverwrite: (channelId: Id, targetId: Id) =>
    remove('DELETE /api/channels/:channel/overwrites/:target', { channel: channelId, target: targetId }),

  createInvite: (serverId: Id, options: InviteOptions) =>
    make('POST /api/servers/:server/invites', { server: serverId }, options),
  invites: (serverId: Id) => ask('GET /api/servers/:server/invites', { server: serverId }),
  invitePreview: (code: string) => ask('GET /api/invites/:code', { code }),
  acceptInvite: (code: string) => ask('POST /api/invites/:code', { code }),
  revokeInvite: (code: string) => remove('DELETE /api/invites/:code', { code }),
};
