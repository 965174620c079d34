import type {
  BotInfo,
  BotListing,
  BotServerEntry,
  DirectoryBot,
  Id,
  Time,
  User,
} from '../../../../domain/records.ts';
import { get, patch, post, remove } from '../calls.ts';
import { path } from '../paths.ts';

type BotPatch = Partial<
  { name: string } & Pick<User, 'avatar' | 'avatar_animated'> & Pick<BotListing, 'public' | 'description'>
>;

/** My own bots, and those that can be added to a server. */
export const botOperations = {
  bots: () => get<BotListing[]>('/api/bots'),
  /** No later answer repeats the token. */
  createBot: (name: string) => post<{ bot: BotListing; token: string }>('/api/bots', { name }),
  updateBot: (botId: Id, fields: BotPatch) => patch<BotListing>(path`/api/bots/${botId}`, fields),
  deleteBot: (botId: Id) => remove(path`/api/bots/${botId}`),
  resetBotToken: (botId: Id) => post<{ token: string }>(path`/api/bots/${botId}/token`),
  botServers: (botId: Id) => get<BotServerEntry[]>(path`/api/bots/${botId}/servers`),
  removeBotFromServer: (botId: Id, serverId: Id) => remove(path`/api/bots/${botId}/servers/${serverId}`),
  botDirectory: () => get<DirectoryBot[]>('/api/bots/directory'),
  botInfo: (botId: Id) => get<BotInfo>(path`/api/bots/${botId}/info`),
  addBot: (serverId: Id, botId: Id) =>
    post<{ joined_at: Time }>(path`/api/servers/${serverId}/bots`, { bot_id: botId }),
};
