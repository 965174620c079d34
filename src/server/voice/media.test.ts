/*
 * Runs the server against a test LiveKit server that notes each call's name in `asked`, and checks
 * in which order the calls come and what the log says when they fail. The first test holds back
 * one answer so that a mute and a kick queue up behind it. The second uses further servers with
 * wrong room settings. Both empty `asked` before they count.
 */
import { afterAll, expect, test, vi } from 'vitest';
import type { Id, Invite, Server, ServerPayload } from '../../domain/records.ts';
import { Caller, startLiveKit } from '../rooms/testing.ts';
import { startServer, type Person } from '../testing.ts';

/** What Korva has asked the rooms, in order; an answer may be held back. */
const asked: string[] = [];
let held: Promise<void> | undefined;
const livekit = await startLiveKit({ key: 'korva', secret: 'only for this test' }, (call) => {
  asked.push(call);
  return call === 'ListParticipants' && held;
});
afterAll(() => livekit.close());
const korva = await startServer({ rooms: livekit });

test('whoever is sent away goes first, also while the rooms are looked through', async () => {
  const people = await Promise.all(['ayse', 'can', 'efe'].map((name) => korva.person(name)));
  const [ayse, can, efe] = people as [Person, Person, Person];
  const { id } = await ayse.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'friends' });
  const { code } = await ayse.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  const { channels } = await ayse.ask<ServerPayload>(`GET /api/servers/${id}`);
  const channel_id: Id = channels.find((one) => one.kind === 'voice')!.id;
  const enter = async (person: Person) => {
    await person.ask(`POST /api/invites/${code}`);
    const { url, token } = await person.ask<{ url: string; token: string }>('POST /api/voice/token', {
      channel_id,
    });
    const line = await person.connect();
    line.send('voice_join', { channel_id });
    // Waits until the join is handled, so that the guest is already announced when the room is
    // entered.
    await line.events();
    return Caller.enter(url, token);
  };
  const [his, other] = [await enter(can), await enter(efe)];

  let release = () => {};
  held = new Promise((resolve) => (release = resolve));
  asked.length = 0;
  // Sets off the search at once; until its second call is answered, later calls only queue.
  korva.later(0);
  await vi.waitFor(() => expect(asked).toEqual(['ListRooms', 'ListParticipants']));
  // The mute is asked first but waits in `others`, while the kick goes into `removals`, which is
  // emptied first: hence the reversed order below.
  await ayse.ask(`PATCH /api/servers/${id}/members/${efe.id}/voice`, { mute: true });
  await ayse.ask(`POST /api/servers/${id}/members/${can.id}/kick`);
  release();
  await his.hears('leave');
  await vi.waitFor(() => expect(asked.slice(2)).toEqual(['RemoveParticipant', 'UpdateParticipant']));
  other.leave();
});

const troubles = [
  { words: 'refuses KORVA_ROOMS_KEY', rooms: { ...livekit, secret: 'another' } },
  { words: 'answers 404', rooms: { ...livekit, address: korva.url } },
  { words: "can't be reached: ECONNREFUSED", rooms: { ...livekit, address: 'ws://localhost:2' } },
].map(({ words, rooms }) => ({ words, rooms, log: vi.fn() }));
/**
 * Each entry serves as the server's options, and its `log` replaces the one that writes to the
 * console.
 */
const servers = await Promise.all(troubles.map(startServer));

test('whoever runs Korva reads at the start what is wrong with the LiveKit server, once and without secrets', async () => {
  for (const { words, log } of troubles) {
    await vi.waitFor(() => expect(log).toHaveBeenCalledWith(expect.stringContaining(words)));
  }
  asked.length = 0;
  // The first search is over when the second one asks.
  while (asked.length < 2) {
    servers[0]!.later(0);
    // Requests go out only when the event loop gets a turn; without this the loop would never end.
    await new Promise(setImmediate);
  }
  // The repeated failure gives the same reason as `told`, so it isn't logged again.
  for (const { log } of troubles) expect(log).toHaveBeenCalledOnce();
});
