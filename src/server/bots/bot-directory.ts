/** Finding other people's bots, and bringing bots into servers. */
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { BotInfo, DirectoryBot } from '../../domain/records.ts';
import { getUser, toUser, userColumns, type UserRow } from '../accounts/people.ts';
import { route, type Area, type Call } from '../area.ts';
import { audit } from '../communities/audit-log.ts';
import { isBanned } from '../communities/bans.ts';
import { joinServer } from '../communities/joining.ts';
import { getMember } from '../communities/members.ts';
import { conflict, forbidden, notFound } from '../core/errors.ts';

/**
 * Has no migrations of its own: it reads the bots table that the bots area creates. The listing
 * and the info need no membership, while adding a bot goes through the checks of addToServer.
 */
export const botDirectory: Area = {
  name: 'bot-directory',
  routes: [
    route('GET /api/bots/directory', ({ korva }) =>
      korva.db
        .all<UserRow & { server_count: number; description: string | null }>(
          `SELECT ${userColumns()}, description,
             (SELECT count(*) FROM members WHERE members.user_id = users.id) AS server_count
           FROM bots JOIN users ON users.id = user_id WHERE public = 1
           ORDER BY server_count DESC, display_name`,
        )
        .map((row): DirectoryBot => ({
          bot: toUser(row),
          official: false,
          server_count: row.server_count,
          description: row.description,
        })),
    ),
    route('GET /api/bots/:bot/info', ({ korva, params }): BotInfo => {
      // The joined user is the owner, not the bot, so display_name here is the owner's. The bot's
      // own account is read separately below.
      const row = korva.db.get<{ owner: string }>(
        'SELECT display_name AS owner FROM bots JOIN users ON id = owner_id WHERE user_id = ?',
        params.bot,
      );
      if (!row) throw notFound('Bot bulunamadı.');
      return { bot: getUser(korva.db, params.bot), owner: row.owner };
    }),
    route('POST /api/servers/:server/bots', addToServer),
  ],
};

/**
 * Checks everything before it changes anything: the caller's right in the server, then the bot,
 * whether it is open to the caller, and whether it is already in or banned. Each refusal has its
 * own error.
 */
function addToServer({ korva, user, params, body }: Call<'POST /api/servers/:server/bots'>): {
  joined_at: string;
} {
  const { db, rights } = korva;
  const serverId = params.server;
  rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_SERVER);
  const bot = db.get<{ user_id: string; owner_id: string; public: number }>(
    'SELECT user_id, owner_id, public FROM bots WHERE user_id = ?',
    body.id('bot_id'),
  );
  if (!bot) throw notFound('Bot bulunamadı.');
  // A private bot can still be added by its owner, so one can be tried out before it is listed.
  if (!bot.public && bot.owner_id !== user.id) throw forbidden('Bu bot herkese açık değil.');
  if (rights.isMember(serverId, bot.user_id)) throw conflict('Bu bot zaten sunucuda.');
  // A ban holds for bots as for people. Without this check, whoever manages the server could bring
  // a banned bot back past it.
  if (isBanned(korva, serverId, bot.user_id)) throw forbidden('Bu bot sunucudan yasaklanmış.');
  const account = getUser(db, bot.user_id);
  joinServer(korva, serverId, account);
  audit(korva, serverId, user.id, 'bot_add', { target: account.display_name });
  // Read after joinServer, because the membership and its time exist only from then on.
  return { joined_at: getMember(korva, serverId, account.id).joined_at };
}
