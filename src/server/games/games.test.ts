/*
 * Plays at the game tables over real connections to one test server: people join a voice channel,
 * send frames, and the states and refusals that come back are compared. `meet` makes a fresh
 * server and channel for a test, so tables of different tests don't touch each other. The running
 * server and the `log` mock are shared by all of them. Waiting for a line's events also empties
 * it, so a later `heard` tells only what came after that.
 */
import { expect, test, vi } from 'vitest';
import type {
  AchievementList,
  GameTable,
  Invite,
  LeaderboardRow,
  Server,
  ServerPayload,
} from '../../domain/records.ts';
import { startServer, type Line } from '../testing.ts';
import { pisti } from './pisti.ts';

const log = vi.fn();
const korva = await startServer({ log });

/** What the tables have told since the last call: states, and refusals as texts. */
const heard = async (line: Line): Promise<(GameTable | null | string)[]> =>
  (await line.events()).flatMap<GameTable | null | string>(({ t, d }) =>
    t === 'game_state' ? [d.game] : t === 'game_error' ? [d.message] : [],
  );

/** A server's owner and a member; the first one is in its voice channel. */
async function meet(ownerName: string, memberName: string) {
  const [owner, member] = [await korva.person(ownerName), await korva.person(memberName)];
  const { id } = await owner.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'friends' });
  const { code } = await owner.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await member.ask(`POST /api/invites/${code}`);
  const { channels } = await owner.ask<ServerPayload>(`GET /api/servers/${id}`);
  const channel_id = channels.find((channel) => channel.kind === 'voice')!.id;
  // Both are connected, but only hers joins the channel; a test lets the member in when it needs
  // him there.
  const [hers, his] = [await owner.connect(), await member.connect()];
  hers.send('voice_join', { channel_id });
  const act = (line: Line, op: string, args?: object) =>
    line.send('game_act', { channel_id, a: { op, ...args } });
  return { id, owner, member, channel_id, hers, his, act };
}

test('a table belongs to its channel: whoever comes sees it, whoever isn’t there neither hears of it nor plays', async () => {
  const { channel_id, owner, hers, his, act } = await meet('ayse', 'can');
  expect(await heard(hers)).toEqual([null]);
  // The member isn't in the channel yet, so these frames are dropped without an answer.
  his.send('game_create', { channel_id, kind: 'pisti' });
  his.send('game_sync', { channel_id });
  hers.send('game_create', { channel_id, kind: 'pisti' });
  act(hers, 'sit');
  act(his, 'sit');
  // Had his create been accepted, the first state would name him as its creator. Creating shows
  // seq 1, and the owner's sitting down seq 2; his own "sit" adds nothing.
  expect(await heard(hers)).toMatchObject([{ seq: 1, created_by: owner.id }, { seq: 2 }]);
  expect(await heard(his)).toEqual([]);

  his.send('voice_join', { channel_id });
  // A second table is the first one, and who only opened nothing can't end it.
  his.send('game_create', { channel_id, kind: 'batak' });
  // He didn't open the table and the owner is sitting at it, so closing is refused; the owner can
  // do it although she sits there.
  his.send('game_close', { channel_id });
  const table = { kind: 'pisti', seq: 2, state: { seats: [{ user: owner.id }, null, null, null] } };
  // The table arrives twice, on joining and as the answer to his create. Both have seq 2 and the
  // kind "pisti": asking again changes nothing.
  expect(await heard(his)).toMatchObject([table, table, 'Oyuncular varken yalnızca açan kapatabilir']);
  hers.send('game_close', { channel_id });
  await hers.events();
  expect(await heard(his)).toEqual([null]);
});

test('nobody gets another one’s cards, and leaving counts as a lost game', async () => {
  const { id, owner, member, channel_id, hers, his, act } = await meet('ece', 'ali');
  his.send('voice_join', { channel_id });
  await his.events();
  hers.send('game_create', { channel_id, kind: 'pisti' });
  act(hers, 'sit');
  await hers.events();
  act(his, 'sit');
  act(his, 'start');
  await his.events();
  const [mine, theirs] = [await heard(hers), await heard(his)].map(
    (states) => (states.at(-1) as GameTable | undefined)?.state.me?.hand as string[] | undefined,
  );
  expect(mine).toHaveLength(4);
  expect(theirs).toBeUndefined();

  act(his, 'leave');
  await his.events();
  expect((await heard(hers)).at(-1)).toMatchObject({ state: { phase: 'lobby' } });
  const { rows } = await owner.ask<{ rows: LeaderboardRow[] }>(`GET /api/servers/${id}/game-stats`);
  // Only the leaver has a row. The game that he broke off is played and not won for him, and isn't
  // counted for the one who stayed.
  expect(rows).toEqual([{ user_id: member.id, chips: 1000, stats: { pisti: { played: 1, won: 0 } } }]);
  const { items } = await member.ask<AchievementList>(`GET /api/users/${member.id}/achievements`);
  const progress = (family: string) => items.find((item) => item.family === family)?.progress;
  expect([progress('gamer'), progress('versatile')]).toEqual([1, 1]);
});

test('a drawing, which is written once for all, reaches everybody whole', async () => {
  const { channel_id, hers, his, act } = await meet('deniz', 'mert');
  his.send('voice_join', { channel_id });
  await his.events();
  hers.send('game_create', { channel_id, kind: 'ciz' });
  act(hers, 'sit');
  // Frames of two connections have no order among themselves, so each side's are waited for before
  // the other goes on.
  await hers.events();
  act(his, 'sit');
  await his.events();
  act(hers, 'start');
  act(hers, 'choose', { index: 0 });
  // Colour, width and points arrive as separate arguments and are kept as one flat list: 3 and 1,
  // then the four coordinates.
  act(hers, 'stroke', { c: 3, w: 1, p: [10, 20, 30, 40] });
  await hers.events();
  act(his, 'guess', { text: 'öğle üstü' });
  // Both pages must get the real strokes here, not the placeholder that `show` puts into each
  // person's state.
  for (const line of [his, hers]) {
    expect((await heard(line)).at(-1)).toMatchObject({
      state: { strokes: [[3, 1, 10, 20, 30, 40]], feed: [{ text: 'öğle üstü' }] },
    });
  }
});

test('a fault in the rules ends that table only', async () => {
  const { channel_id, hers, act } = await meet('tuna', 'selin');
  hers.send('game_create', { channel_id, kind: 'pisti' });
  act(hers, 'sit');
  act(hers, 'add_bot', { seat: 1, level: 'easy' });
  await heard(hers);
  // The table calls its rules through this same object, so replacing the method reaches a table
  // that is already open.
  const start = vi.spyOn(pisti, 'start').mockImplementation(() => {
    throw new Error('no cards');
  });
  act(hers, 'start');
  expect(await heard(hers)).toEqual([null]);
  // The fault is logged with the kind of the table, and the people in the channel hear null
  // instead of a state.
  expect(log).toHaveBeenCalledWith('game table pisti', new Error('no cards'));
  start.mockRestore();
  hers.send('game_create', { channel_id, kind: 'pisti' });
  // Seq 1 shows that this is a new table and not the broken one brought back.
  expect(await heard(hers)).toMatchObject([{ seq: 1 }]);
});

test('tables are played out when their server is deleted in the middle of a game', async () => {
  const { id, owner, channel_id, hers, act } = await meet('yaren', 'onur');
  hers.send('game_create', { channel_id, kind: 'slot' });
  act(hers, 'sit');
  act(hers, 'spin');
  await hers.events();
  // The test before this one has logged a fault on purpose, and the mock is shared.
  log.mockClear();
  await owner.ask(`DELETE /api/servers/${id}`);
  // Tables are looked at after the answer.
  for (let asked = 0; asked < 3; asked++) await owner.ask('GET /api/me');
  // Ending the table plays out the spin while its channel is already deleted. A fault on that way
  // would be caught and show up only in the log.
  expect(log).not.toHaveBeenCalled();
});
