/*
 * Plays the life of bots through the public routes: making one, signing in, joining servers, being
 * listed and being deleted. Ayşe owns the bots, and Can is the other person who must not control
 * them. The tests share one server, so bots left by one test still count in the next. What a bot
 * sees is checked on a gateway line opened with its token.
 */
import { expect, test } from 'vitest';
import type { BotListing, Message, ServerPayload } from '../../domain/records.ts';
import { openLine, startServer } from '../testing.ts';

const korva = await startServer();
const ayse = await korva.person('ayse');
const can = await korva.person('can');
const home = (await ayse.connect()).ready.servers[0]!;

const createBot = (name: string) => ayse.ask<{ bot: BotListing; token: string }>('POST /api/bots', { name });
/**
 * The scheme and the token go into the address together, with %20 for the space between them.
 */
const connect = (token: string) => openLine(`${korva.url}/api/gateway?token=Bot%20${token}`);

test('a bot signs in with its token, comes into a server and writes there', async () => {
  const { bot, token } = await createBot('Zar botu ığ');
  // The name loses its capitals and Turkish letters, its spaces become dots, and ".bot" is added.
  expect(bot).toMatchObject({
    bot: { username: 'zar.botu.ig.bot', bot: true },
    online: false,
    public: false,
  });
  expect(token).toMatch(/^krv_/);
  const line = await connect(token);
  expect(line.ready).toMatchObject({ user: bot.bot, servers: [] });
  const as = korva.as(`Bot ${token}`);
  // The scheme must fit the kind of account: a bot's token is refused as Bearer, and a person's as
  // Bot in the next line.
  await expect(korva.as(`Bearer ${token}`)('GET /api/me')).rejects.toThrow('401');
  await expect(korva.as(`Bot ${ayse.token}`)('GET /api/me')).rejects.toThrow('401');

  const add = { bot_id: bot.bot.id };
  // Can is a member here but may not manage the server, so the bot being private isn't even
  // reached.
  await expect(can.ask(`POST /api/servers/${home.id}/bots`, add)).rejects.toThrow('403');
  const others = await can.connect();
  await ayse.ask(`POST /api/servers/${home.id}/bots`, add);
  // The bot hears of the server first, then of its own joining and the message about it.
  expect((await line.events()).map(({ t }) => t)).toEqual(['server_add', 'member_join', 'message_create']);
  expect((await others.events()).map(({ t }) => t)).toContain('member_join');
  await expect(ayse.ask(`POST /api/servers/${home.id}/bots`, add)).rejects.toThrow('409');
  const channel = home.system_channel_id!;
  expect(await as(`POST /api/channels/${channel}/messages`, { content: '🎲 4' })).toMatchObject({
    author: bot.bot,
  });
  expect(await ayse.ask('GET /api/bots')).toMatchObject([{ online: true, server_count: 1 }]);

  const renewed = await ayse.ask<{ token: string }>(`POST /api/bots/${bot.bot.id}/token`);
  // A new token ends the sessions of the old one at once: the open line closes, and the old token
  // gets 401.
  expect(await line.ended).toBe(4001);
  await expect(as('GET /api/me')).rejects.toThrow('401');
  const again = await connect(renewed.token);
  await ayse.ask(`DELETE /api/bots/${bot.bot.id}`);
  expect(await again.ended).toBe(4001);
  const messages = await can.ask<Message[]>(`GET /api/channels/${channel}/messages`);
  // The message outlives its author, who now bears the name that deleteBot gives.
  expect(messages.at(-1)).toMatchObject({ content: '🎲 4', author: { display_name: 'Silinmiş bot' } });
  const { members } = await can.ask<ServerPayload>(`GET /api/servers/${home.id}`);
  expect(members.map((member) => member.user.username)).toEqual(['ayse', 'can']);
});

test('the directory lists public bots, which whoever manages a server may add', async () => {
  const { bot } = await createBot('Müzik');
  // Pages show the makers' own bot for "muzik.bot".
  expect(bot.bot.username).toBe('muzik2.bot');
  const id = bot.bot.id;
  const theirs = await can.ask<{ id: string }>('POST /api/servers', {
    name: 'Can’ın yeri',
    template: 'blank',
  });
  // Gives the status instead of throwing, so the same request can be tried before and after the
  // bot is made public.
  const add = () => can.status(`POST /api/servers/${theirs.id}/bots`, { bot_id: id });
  // Can manages this server, so the 403 comes from the bot, which is still private and thus not in
  // the directory either.
  expect([await add(), await can.ask('GET /api/bots/directory')]).toEqual([403, []]);
  // 404 rather than 403: a bot of somebody else looks the same as one that doesn't exist.
  expect(await can.status(`PATCH /api/bots/${id}`, { public: true })).toBe(404);
  const listing = await ayse.ask('PATCH /api/bots/' + id, { public: true, description: 'Çalar. !çal' });
  expect(listing).toMatchObject({ public: true, description: 'Çalar. !çal' });
  expect(await can.ask('GET /api/bots/directory')).toEqual([
    { bot: bot.bot, official: false, server_count: 0, description: 'Çalar. !çal' },
  ]);
  expect(await can.ask(`GET /api/bots/${id}/info`)).toEqual({ bot: bot.bot, owner: 'Ayse' });
  expect(await add()).toBe(200);
  expect(await ayse.ask(`GET /api/bots/${id}/servers`)).toMatchObject([
    { id: theirs.id, name: 'Can’ın yeri' },
  ]);
  // The owner takes the bot out of Can's server without any right there. Owning the bot is enough.
  await ayse.ask(`DELETE /api/bots/${id}/servers/${theirs.id}`);
  expect(await ayse.ask(`GET /api/bots/${id}/servers`)).toEqual([]);
});

test('what bots may not do, and how many one may have', async () => {
  const { token, bot } = await createBot('İlk');
  const as = korva.as(`Bot ${token}`);
  await expect(as('POST /api/friends', { username: 'can' })).rejects.toThrow('403 forbidden: Botlar');
  await expect(as('POST /api/bots', { name: 'Torun' })).rejects.toThrow('403');
  await expect(as('GET /api/users/@me/settings')).rejects.toThrow('403');
  expect(await as(`GET /api/users/${bot.bot.id}/achievements`)).toMatchObject({ items: [], total: 0 });
  // Starts from the bots that are left over. With Müzik and İlk there, it makes 8 more, and the
  // next one is refused as the eleventh.
  for (let count = (await ayse.ask<BotListing[]>('GET /api/bots')).length; count < 10; count++)
    await createBot('Dolgu');
  await expect(createBot('Fazla')).rejects.toThrow('409');
});
