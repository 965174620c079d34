import type { Taken } from '../../../../domain/operations.ts';
import type { Id } from '../../../../domain/records.ts';
import { ask, make, remove } from '../ask.ts';

/** My own bots, and those that can be added to a server. */
export const botOperations = {
  bots: () => ask('GET /api/bots'),
  createBot: (name: string) => make('POST /api/bots', {}, { name }),
  updateBot: (botId: Id, fields: Taken<'PATCH /api/bots/:bot'>) =>
    ask('PATCH /api/bots/:bot', { bot: botId }, fields),
  deleteBot: (botId: Id) => remove('DELETE /api/bots/:bot', { bot: botId }),
  resetBotToken: (botId: Id) => ask('POST /api/bots/:bot/token', { bot: botId }),
  botServers: (botId: Id) => ask('GET /api/bots/:bot/servers', { bot: botId }),
  removeBotFromServer: (botId: Id, serverId: Id) =>
    remove('DELETE /api/bots/:bot/servers/:server', { bot: botId, server: serverId }),
  botDirectory: () => ask('GET /api/bots/directory'),
  botInfo: (botId: Id) => ask('GET /api/bots/:bot/info', { bot: botId }),
  addBot: (serverId: Id, botId: Id) =>
    ask('POST /api/servers/:server/bots', { server: serverId }, { bot_id: botId }),
};
