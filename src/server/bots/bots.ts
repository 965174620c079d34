/** Bots: accounts that programs sign in with, each belonging to the person who made it. */
import { BOT_DESCRIPTION_MAX, BOT_NAME_MAX, MAX_BOTS } from '../../domain/limits.ts';
import type { BotListing, BotServerEntry, Id, User } from '../../domain/records.ts';
import { readAvatar, updateAccount } from '../accounts/own-account.ts';
import {
  colorFor,
  freeTag,
  getUser,
  isTaken,
  requirePerson,
  toUser,
  userColumns,
  type UserRow,
} from '../accounts/people.ts';
import { endSessions, startSession } from '../accounts/sessions.ts';
import { route, type Area, type Call } from '../area.ts';
import { audit } from '../communities/audit-log.ts';
import { removeMember } from '../communities/leaving.ts';
import { columnsOf, type Value } from '../core/database.ts';
import { conflict, invalid, notFound } from '../core/errors.ts';
import { newId } from '../core/ids.ts';
import { now } from '../core/times.ts';
import type { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { readName } from '../core/names.ts';

/**
 * Each bot is a row in users with bot = 1 and a row in bots that names its owner, so the rest of
 * the server can treat it as an account. Routes on a single bot go through requireBot before they
 * do anything else.
 */
export const bots: Area = {
  name: 'bots',
  migrations: [
    `CREATE TABLE bots (
       user_id TEXT PRIMARY KEY REFERENCES users ON DELETE CASCADE,
       owner_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       public INTEGER NOT NULL DEFAULT 0,
       description TEXT
     );
     CREATE INDEX bots_by_owner ON bots (owner_id);`,
  ],
  routes: [
    route('GET /api/bots', ({ korva, user }) => {
      requirePerson(user);
      return listBots(korva, user.id);
    }),
    route('POST /api/bots', createBot),
    route('PATCH /api/bots/:bot', changeBot),
    route('DELETE /api/bots/:bot', deleteBot),
    route('POST /api/bots/:bot/token', (call) => {
      const bot = requireBot(call);
      // Before the new session starts: the other way round, the new token would end with the old
      // ones.
      endSessions(call.korva, bot.id);
      return { token: startSession(call.korva, bot, null).token };
    }),
    route('GET /api/bots/:bot/servers', (call) => serversOf(call.korva, requireBot(call).id)),
    route('DELETE /api/bots/:bot/servers/:server', (call) => {
      const { korva, user, params } = call;
      const bot = requireBot(call);
      // Without this, the log would tell of a removal that never took place.
      if (!korva.rights.isMember(params.server, bot.id)) throw notFound();
      removeMember(korva, params.server, bot.id, 'kicked');
      audit(korva, params.server, user.id, 'bot_remove', { target: bot.display_name });
    }),
  ],
};

/**
 * The account comes first, since the row in bots refers to it. The token is part of this answer
 * but not of any listing, so an owner who loses it has to ask for a new one.
 */
function createBot({ korva, user, body }: Call<'POST /api/bots'>): { bot: BotListing; token: string } {
  requirePerson(user);
  const name = readBotName(body);
  // Checked before anything is written, so a refused request leaves no account behind.
  if (listBots(korva, user.id).length >= MAX_BOTS) throw conflict('En çok 10 bot oluşturabilirsin.');
  const id = newId();
  korva.db.insert('users', {
    id,
    username: freeUsername(korva, name),
    display_name: name,
    tag: freeTag(korva, name),
    avatar_color: colorFor(id),
    bot: 1,
    created_at: now(),
  });
  // Public isn't given and falls to its default of 0: a new bot is private until its owner changes
  // that.
  korva.db.insert('bots', { user_id: id, owner_id: user.id });
  const { token } = startSession(korva, getUser(korva.db, id), null);
  return { bot: listingOf(korva, user.id, id), token };
}

function readBotName(body: Fields): string {
  const message = 'Bot adı 2–32 karakter olmalı.';
  const name = readName(body, 'name', BOT_NAME_MAX, message);
  // readName is given only the upper limit. The lower one is kept here, with the same message for
  // both.
  if (name.length < 2) throw invalid(message);
  return name;
}

/** "Zar botu" is called "zar.botu.bot", or "zar.botu2.bot" when that is taken. */
function freeUsername(korva: Korva, name: string): string {
  // The order matters. NFD splits "ğ" into "g" and a mark that is then dropped, but it leaves "ı"
  // whole, which would become a dot if it weren't replaced first. "Zar botu ığ" gives
  // "zar.botu.ig".
  const plain = name
    .replaceAll('ı', 'i')
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '.')
    .replace(/^\.|\.$/g, '')
    .slice(0, 24);
  // Ends at the first free name: "muzik.bot", "muzik2.bot", "muzik3.bot" and so on. A name without
  // any Latin letter or digit leaves nothing, and "yeni" stands in for it.
  for (let count = 1; ; count++) {
    const username = `${plain || 'yeni'}${count > 1 ? count : ''}.bot`;
    if (!isTaken(korva, username)) return username;
  }
}

/**
 * Changes only the fields that the body has. Avatar and name belong to the account and go through
 * updateAccount; public and description lie in the bots table.
 */
function changeBot(call: Call<'PATCH /api/bots/:bot'>): BotListing {
  const { korva, user, body } = call;
  const bot = requireBot(call);
  const changes = readAvatar(body);
  if (body.has('name')) {
    const name = readBotName(body);
    // A name sent unchanged keeps its tag.
    if (name !== bot.display_name) {
      Object.assign(changes, { display_name: name, tag: freeTag(korva, name, bot.tag) });
    }
  }
  updateAccount(korva, bot, changes);
  const listing: Record<string, Value> = {};
  // The database keeps it as 0 or 1, and listBots turns it back.
  if (body.has('public')) listing.public = Number(body.flag('public'));
  if (body.has('description')) {
    const message = 'Açıklama en fazla 300 karakter olabilir.';
    listing.description = body.textOrNull('description', { max: BOT_DESCRIPTION_MAX, message });
  }
  // A column's name can't be a parameter, so it is written into the SQL. That holds because the
  // keys are the two set above and never come from the body. Without either, no update runs.
  for (const [column, value] of Object.entries(listing)) {
    korva.db.run(`UPDATE bots SET ${column} = ? WHERE user_id = ?`, value, bot.id);
  }
  return listingOf(korva, user.id, bot.id);
}

/** Its messages stay, by nobody that one could find. */
function deleteBot(call: Call<'DELETE /api/bots/:bot'>): void {
  const { korva } = call;
  const bot = requireBot(call);
  // The row in users stays, because messages still point to it. The id makes the new username
  // unique, and its hyphen keeps it apart from those of freeUsername, so the old name is free
  // again.
  updateAccount(korva, bot, {
    username: `silinmis-${bot.id}`,
    display_name: 'Silinmiş bot',
    tag: '0000',
    avatar: null,
    avatar_animated: null,
    deleted_at: now(),
  });
  // The list is read whole before the first removal, so the loop doesn't miss a server while
  // memberships vanish.
  for (const { id } of serversOf(korva, bot.id)) removeMember(korva, id, bot.id, 'left');
  // From here on the bot no longer counts towards its owner's limit, and requireBot no longer
  // finds it.
  korva.db.run('DELETE FROM bots WHERE user_id = ?', bot.id);
  endSessions(korva, bot.id);
}

/** The bot of the request, which only its owner may touch. */
function requireBot({ korva, user, params }: Call<'DELETE /api/bots/:bot'>): User {
  // Owner and bot are asked for together, so the answer doesn't tell whether somebody else's bot
  // exists.
  const row = korva.db.get('SELECT 1 FROM bots WHERE user_id = ? AND owner_id = ?', params.bot, user.id);
  if (!row) throw notFound('Bot bulunamadı.');
  return getUser(korva.db, params.bot);
}

/**
 * The row as the database gives it: public is a number, and bot and online are missing because
 * listBots builds them from the user's columns and the hub.
 */
type ListingRow = UserRow & Omit<BotListing, 'bot' | 'online' | 'public'> & { public: number };

const listBots = (korva: Korva, ownerId: Id): BotListing[] =>
  korva.db
    .all<ListingRow>(
      `SELECT ${userColumns()}, public, description, created_at,
         (SELECT count(*) FROM members WHERE members.user_id = users.id) AS server_count
       FROM bots JOIN users ON users.id = user_id WHERE owner_id = ? ORDER BY users.id`,
      ownerId,
    )
    .map((row) => ({
      bot: toUser(row),
      online: korva.hub.isConnected(row.id),
      server_count: row.server_count,
      public: row.public === 1,
      description: row.description,
      created_at: row.created_at,
    }));

/**
 * Reads the bot anew, so the answer shows what was stored. The caller must have made sure that the
 * bot belongs to this owner, or the result is undefined despite its type.
 */
const listingOf = (korva: Korva, ownerId: Id, botId: Id): BotListing =>
  listBots(korva, ownerId).find((listing) => listing.bot.id === botId)!;

/**
 * Newest membership first, without servers marked as deleted.
 */
const serversOf = ({ db }: Korva, botId: Id): BotServerEntry[] =>
  db.all<BotServerEntry>(
    `SELECT ${columnsOf<BotServerEntry>({
      id: 'servers.id',
      name: true,
      icon: true,
      icon_color: true,
      joined_at: true,
    })} FROM members JOIN servers ON servers.id = server_id
     WHERE user_id = ? AND deleted = 0 ORDER BY joined_at DESC`,
    botId,
  );
