/** The store against the real server: what has to hold whatever the network does. */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { as, cutConnections, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { Ready } from '../../../domain/frames.ts';
import { PERMISSIONS } from '../../../domain/permissions.ts';
import type { Channel, Id, Message, Server, ServerPayload, Session } from '../../../domain/records.ts';
import { ApiError, apiConfig, momentOf, restApi } from '../api/index.ts';
import { gateway } from '../gateway/index.ts';
import { beginWay } from '../stores/index.ts';
import { ClientStore, goToPlace, registerStoreHooks, setChannelAtBottom } from './index.ts';

apiConfig.baseUrl = serverUrl;

/**
 * Read anew at each call, as a state kept in a variable would not show later changes.
 */
const state = () => ClientStore.getState();
/**
 * A channel without messages loaded gives an empty list, so this can be polled before the load is
 * done.
 */
const texts = (channelId: Id) => state().messages[channelId]?.items.map(({ content }) => content) ?? [];
/** How much is unread in "genel" and "medya". */
const counts = () => [genel, medya].map(({ id }) => state().unread[id] && state().unreadCount[id]);
/**
 * Runs the check again every 10 ms until it no longer throws, and fails the test if that takes too
 * long.
 */
const until = (check: () => void) => vi.waitFor(check, { interval: 10 });

let ali: Session;
let veli: Session;
let server: Server;
let genel: Channel;
let medya: Channel;

const say = (who: Session, channel: { id: Id }, content: string) =>
  as(who.token, `POST /api/channels/${channel.id}/messages`, { content }) as Promise<Message>;

/** Says something as Veli, and waits until Ali's page has heard of it. */
async function sayAndHear(channel: { id: Id }, content: string): Promise<Message> {
  // The listener is there before the message is sent, or its frame could pass unheard. The message
  // is known by its content, so a text must not be in use by another one at the same time.
  const heard = new Promise<void>((resolve) => {
    const stop = gateway.onFrame('message_create', (message) => {
      if (message.content !== content) return;
      stop();
      resolve();
    });
  });
  const message = await say(veli, channel, content);
  await heard;
  return message;
}

/** The server does what Ali's page asks for next in these words, and its answer waits. */
const holdAnswer = (on: string) => makeTrouble(ali, { on, hold: true, times: 1 });

// Every test gets two new users and a new server that Veli owns and Ali has joined, so nothing
// unread is carried over from another test.
beforeEach(async () => {
  // Messages count as read only in a window that has the focus, so the tests say that it has.
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  [ali, veli] = [await signUp('ali'), await signUp('veli')];
  server = (await as(veli.token, 'POST /api/servers', { name: 'Masa', template: 'friends' })) as Server;
  const invite = (await as(veli.token, `POST /api/servers/${server.id}/invites`, {})) as { code: string };
  await as(ali.token, 'POST /api/servers/join', { invite_code: invite.code });
  const { channels } = (await as(ali.token, `GET /api/servers/${server.id}`)) as ServerPayload;
  // The tests rely on this order: "genel" is the first text channel, the one that a server without
  // a remembered channel opens.
  [genel, medya] = channels.filter(({ kind }) => kind === 'text') as [Channel, Channel];
});

// The store and the gateway are shared by all tests of this module. Signing out disconnects and
// empties them before the next test signs in.
afterEach(() => {
  state().signOut();
  localStorage.clear();
  vi.restoreAllMocks();
});

/** Opens the page as Ali, at the channel "genel". */
async function open(): Promise<void> {
  // Signing in reads this place. Without it the first server in the list would open; with no
  // channel remembered, `selectServer` falls back to "genel".
  localStorage.setItem('korva.last', JSON.stringify({ server: server.id, channels: {} }));
  await state().signIn(ali.token, ali.user);
  // `signIn` doesn't wait for the place to be shown, so the connection, the read states and the
  // messages are waited for here.
  await until(() => expect(state()).toMatchObject({ readStatesLoaded: true, gatewayStatus: 'open' }));
  await until(() => expect(state().messages[genel.id]).toMatchObject({ loaded: true, loading: false }));
}

/** No new gateway connection comes about until the answer is called. Other tests use the same server. */
async function lose(status = 503): Promise<() => void> {
  // The ticket is refused before the connections are cut. The other way round, the page could be
  // connected again before the refusal is in place.
  const ticket = vi.spyOn(restApi, 'gatewayTicket').mockRejectedValue(new ApiError('test', '', status));
  await cutConnections(ali);
  await until(() => expect(state().gatewayStatus).not.toBe('open'));
  // Calling this lets tickets through again and then tells the page that it is online, in that
  // order, so that the attempt it causes can succeed.
  return () => {
    ticket.mockRestore();
    window.dispatchEvent(new Event('online'));
  };
}

test('after a lost connection every message and mark is there', async () => {
  await open();
  const reconnect = await lose();
  await say(veli, genel, 'burada mısın?');
  await say(veli, medya, `@${ali.user.username} bak`);
  reconnect();
  await until(() => expect(texts(genel.id)).toContain('burada mısın?'));
  await until(() => expect(state().mentions).toEqual({ [medya.id]: 1 }));
  // "genel" is open and focused, so its new message is read at once. "medya" keeps its one unread
  // message.
  expect(counts()).toEqual([undefined, 1]);
});

test('a message that is pushed while its channel loads for the first time is shown', async () => {
  await open();
  // The page of messages is put together before "tam şimdi" is written and arrives after it. The
  // pushed message must survive an answer that doesn't have it.
  const answer = await holdAnswer(`GET /api/channels/${medya.id}/messages`);
  state().selectChannel(server.id, medya.id);
  await answer.met();
  const late = await sayAndHear(medya, 'tam şimdi');
  await answer.end();
  // The whole list is compared, so the message may neither be lost nor be there twice.
  await until(() => expect(texts(medya.id)).toEqual(['tam şimdi']));
  // Shown, so read.
  await until(() => expect(state().readStates[medya.id]).toBe(late.id));
  expect(counts()).toEqual([undefined, undefined]);
});

test('who is further up while the page still starts hasn’t read what comes below', async () => {
  // Holding the ticket keeps the gateway away while the messages already load over REST, which
  // gives a page that has messages but no first frame yet.
  const connection = await holdAnswer('POST /api/gateway/ticket');
  localStorage.setItem('korva.last', JSON.stringify({ server: server.id, channels: {} }));
  await state().signIn(ali.token, ali.user);
  await until(() => expect(state().messages[genel.id]).toMatchObject({ loaded: true, loading: false }));
  // Set up only after the first load is done, so that it catches the second one.
  const answer = await holdAnswer(`GET /api/channels/${genel.id}/messages`);
  // Something has changed since the messages were loaded, so they are loaded again.
  await as(veli.token, `PATCH /api/servers/${server.id}`, { name: 'Sofra' });
  await connection.end();
  await answer.met();
  // Scrolled up before the message comes. It then counts as unseen and unread, although the
  // channel is open and the window has the focus.
  setChannelAtBottom(genel.id, false);
  await sayAndHear(genel, 'tam şimdi');
  await answer.end();
  await until(() => expect(state().messages[genel.id]).toMatchObject({ loading: false, unseen: 1 }));
  expect(counts()).toEqual([1, undefined]);
});

test('what is left before it could be seen stays unread', async () => {
  await open();
  const call = `@${ali.user.username}`;
  await sayAndHear(medya, `${call} bak`);
  // The first mention is in the held answer, the second one comes by the gateway while it waits.
  const answer = await holdAnswer(`GET /api/channels/${medya.id}/messages`);
  state().selectChannel(server.id, medya.id);
  await answer.met();
  await sayAndHear(medya, `${call} neredesin?`);
  // Ali leaves before the answer comes, so neither message has been on the screen and both
  // mentions have to stay.
  state().selectChannel(server.id, genel.id);
  await answer.end();
  await until(() => expect(texts(medya.id)).toHaveLength(2));
  expect(state().mentions).toEqual({ [medya.id]: 2 });
  // Opening it again, now with its messages there, takes both marks away.
  state().selectChannel(server.id, medya.id);
  await until(() => expect(state().mentions).toEqual({}));
});

test('who goes somewhere reads what is there, and nothing that lies on the way', async () => {
  await open();
  // Without the focus, what arrives in the open conversation stays unread too.
  const focus = vi.spyOn(document, 'hasFocus').mockReturnValue(false);
  // This needs Ali to be in a second server besides the one made for the test.
  const elsewhere = state().servers.find(({ id }) => id !== server.id)!;
  await state().selectServer(elsewhere.id);
  const call = `@${ali.user.username} bak`;
  const { id } = await sayAndHear(medya, call);
  await sayAndHear(genel, call);
  const dm = await state().openDmWith([veli.user.id]);
  await say(ali, dm, 'selam');
  await sayAndHear(dm, 'selam sana da');

  // A notice is clicked: the window comes forward before the page gets there.
  const arrive = beginWay();
  // The conversation is still the open one when the focus returns. Between `beginWay` and `arrive`
  // that must not mark it as read.
  focus.mockReturnValue(true);
  window.dispatchEvent(new Event('focus'));
  expect(goToPlace(server.id, medya.id)).toBe(true);
  arrive();
  await until(() => expect(state().readStates[medya.id]).toBe(id));
  // Only "medya" was the goal: the mention in "genel" and the message in the conversation are
  // still unread.
  expect([state().mentions, state().dms[dm.id]!.unread]).toEqual([{ [genel.id]: 1 }, 1]);

  // Whoever leaves voice elsewhere finds their text channel as it was.
  await state().selectServer(elsewhere.id);
  // The other server is shown, so this only remembers "genel" and reads nothing in it.
  state().selectChannel(server.id, genel.id);
  expect(state().mentions).toEqual({ [genel.id]: 1 });
  // Going to the server without naming a channel opens the remembered one, and now the mention is
  // read.
  goToPlace(server.id);
  await until(() => expect(state().mentions).toEqual({}));
});

test('a page of messages from before a lost connection is not taken for the present', async () => {
  await open();
  // This answer is from before the connection was lost and knows nothing of "neredesin?".
  const answer = await holdAnswer(`GET /api/channels/${medya.id}/messages`);
  state().selectChannel(server.id, medya.id);
  await answer.met();
  const reconnect = await lose();
  await say(veli, medya, 'neredesin?');
  reconnect();
  await until(() => expect(state().gatewayStatus).toBe('open'));
  // Let go only once the connection is back, when the old page could pass for the latest one.
  await answer.end();
  await until(() => expect(texts(medya.id)).toEqual(['neredesin?']));
});

test('a lost or late answer around a reconnect leaves no gap', async () => {
  // Written before the page opens, so it comes with the first load and not by the gateway.
  const first = await say(veli, genel, 'bir');
  await open();
  // Only one request fails. The messages written meanwhile must come with the next try, without
  // the user doing anything.
  const failure = { on: `GET /api/channels/${genel.id}/messages`, status: 503, times: 1 };
  const { met } = await makeTrouble(ali, failure);
  let reconnect = await lose();
  await say(veli, genel, 'iki');
  reconnect();
  await met();
  await until(() => expect(texts(genel.id).slice(-2)).toEqual(['bir', 'iki']));

  // Read further up, and back to the present before that place was loaded again.
  document.body.innerHTML = `<div role="log" data-chat-log><p data-mid="${first.id}">bir</p></div>`;
  // With the chat log above in the document and the channel not at its bottom, the reconnect asks
  // for the messages around that place as well.
  setChannelAtBottom(genel.id, false);
  const around = vi.spyOn(restApi, 'messagesAround');
  const answer = await holdAnswer(`GET /api/channels/${genel.id}/messages`);
  reconnect = await lose();
  await say(veli, genel, 'üç');
  reconnect();
  await until(() => expect(around).toHaveBeenCalled());
  await answer.met();
  // Back at the present while an answer is still held. What was asked for the older place must not
  // replace the newest messages when it comes.
  setChannelAtBottom(genel.id, true);
  await state().jumpToPresent(genel.id);
  await answer.end();
  // The answer for the older place is waited for, so that the check below runs when it could
  // already have done harm.
  await around.mock.results[0]!.value;
  expect(texts(genel.id).slice(-3)).toEqual(['bir', 'iki', 'üç']);
  document.body.innerHTML = '';
});

test('what came late, and was undone while there was no connection, is undone here too', async () => {
  // Listens before the page opens, because the first frame comes while it does. A promise keeps
  // only the first value, so later frames don't change it.
  const begins = new Promise<Ready>((resolve) => gateway.onFrame('ready', resolve));
  await open();
  const answers = vi.spyOn(restApi, 'server');
  await state().loadServer(server.id);
  const moment = momentOf(await answers.mock.results[0]!.value)!;
  // A channel with an id that the server has never given out: it exists only on the page, as if
  // its deletion had been missed.
  const gone = { ...medya, id: crypto.randomUUID(), name: 'yok' };
  // Handed straight to the store as a frame, after the details were loaded, so the page has it and
  // that answer doesn't.
  state().handle({ t: 'channel_create', d: gone });
  // The server has nothing newer to tell than that answer.
  state().handle({ t: 'ready', d: { ...(await begins), moment } });
  await until(() => expect(state().details[server.id]!.channels).not.toContainEqual(gone));
});

test('a server that answers from before a reconnect takes no mark away', async () => {
  await open();
  const elsewhere = state().servers.find(({ id }) => id !== server.id)!;
  // Another server is shown, so nothing here reads "medya" and clears the mark that is being
  // tested.
  await state().selectServer(elsewhere.id);
  // The held answer is from before the mention and so tells of none.
  const answer = await holdAnswer(`GET /api/servers/${server.id}`);
  const load = state().loadServer(server.id);
  await answer.met();
  const reconnect = await lose();
  await say(veli, medya, `@${ali.user.username} bak`);
  reconnect();
  // The mark is known from the new connection first. Only then is the old answer let go, which
  // must not set it back.
  await until(() => expect(state().mentions).toEqual({ [medya.id]: 1 }));
  await answer.end();
  await load;
  expect(state().mentions).toEqual({ [medya.id]: 1 });
});

test('the two devices of one account agree on what is read', async () => {
  await open();
  const news = await say(veli, medya, 'haber var');
  await until(() => expect(counts()).toEqual([undefined, 1]));
  // Sent with Ali's token but past the page, this is what a second device would do. The page
  // learns of it only through the gateway.
  await as(ali.token, `POST /api/channels/${medya.id}/ack`, { message_id: news.id });
  await until(() => expect(counts()).toEqual([undefined, undefined]));
  // And the other way: what is read here is read there, after a moment.
  await say(veli, genel, 'bir');
  const last = await say(veli, genel, 'iki');
  // The page sends what it has read with a delay, so a new connection is made every 200 ms until
  // its first frame has the last message as read.
  await vi.waitFor(
    async () => {
      const other = (await firstFrame(ali.token)) as {
        d: { read_states: { channel_id: Id; last_read_id: Id }[] };
      };
      const read = other.d.read_states.find(({ channel_id }) => channel_id === genel.id);
      expect(read?.last_read_id).toBe(last.id);
    },
    { interval: 200 },
  );
});

/** What another device is told when it connects. */
async function firstFrame(token: string): Promise<unknown> {
  const { ticket } = (await as(token, 'POST /api/gateway/ticket')) as { ticket: string };
  // Only the first "http" is replaced, so an https address becomes wss as well.
  const socket = new WebSocket(
    `${serverUrl.replace('http', 'ws')}/api/gateway?ticket=${ticket}&session=other`,
  );
  // The handler is set in the same turn in which the socket is made, so the first frame can't slip
  // by.
  const { data } = await new Promise<MessageEvent<string>>((resolve) => {
    socket.onmessage = resolve;
  });
  socket.close();
  return JSON.parse(data);
}

test('what is written while a server is marked read stays unread', async () => {
  await open();
  await say(veli, medya, 'eski');
  await until(() => expect(counts()).toEqual([undefined, 1]));
  // The server has marked everything up to "eski" when its answer is held. "yeni" comes after that
  // and is not covered by it.
  const answer = await holdAnswer(`POST /api/servers/${server.id}/ack`);
  const marking = state().markServerRead(server.id);
  await answer.met();
  await sayAndHear(medya, 'yeni');
  await answer.end();
  await marking;
  // One is left and not none: the late answer may clear only what was there when the server did
  // the marking.
  expect(counts()).toEqual([undefined, 1]);
});

test('what was marked unread, and read again before the answer came, stays read', async () => {
  await open();
  const news = await sayAndHear(medya, 'haber var');
  // The order on the server is unread, then read. The page hears of the second by the gateway
  // before it has the answer to the first.
  const answer = await holdAnswer(`POST /api/channels/${medya.id}/unread`);
  const marking = state().markUnread(news);
  await answer.met();
  await as(ali.token, `POST /api/channels/${medya.id}/ack`, { message_id: news.id });
  await until(() => expect(counts()).toEqual([undefined, undefined]));
  await answer.end();
  await marking;
  // The late answer to `markUnread` must not bring back a mark that a newer reading took away.
  expect(counts()).toEqual([undefined, undefined]);
});

test('an answer that comes after signing out reaches nobody', async () => {
  await open();
  // Without `times`, every GET request is held until `end` is called, not just the next one.
  const answers = await makeTrouble(ali, { on: 'GET', hold: true });
  // Given to `finally`, it would run on success and on failure alike. So these calls must not
  // settle in any way after signing out, or their callers would go on in the next account.
  const goOn = vi.fn();
  void state().loadServer(server.id).finally(goOn);
  void state().loadMessages(medya.id).finally(goOn);
  void state().loadAround(genel.id, 'x').finally(goOn);
  void state().markServerRead(server.id).finally(goOn);
  await answers.met();
  state().signOut();
  await answers.end();
  // They are here when the answer to a later question is.
  await as(ali.token, 'GET /api/me');
  expect(goOn).not.toHaveBeenCalled();
  const { me, servers, details, messages, serverErrors } = state();
  // The late answers must not have filled anything again, and no error may be shown for them
  // either.
  expect([me, servers, details, messages, serverErrors]).toEqual([null, [], {}, {}, {}]);
  expect(apiConfig.token).toBeNull();
});

test('signing out leaves voice first, and so does a session that has ended', async () => {
  // The check runs inside the hook, at the moment it is called: the gateway must still be
  // connected then, or leaving voice would reach nobody.
  const signedOut = vi.fn(() => expect(gateway.status).toBe('open'));
  registerStoreHooks({ signedOut });
  await open();
  state().signOut();
  expect(signedOut).toHaveBeenCalledTimes(1);

  await open();
  // When the session ends by itself the connection is already gone, so the check above can't hold
  // and is taken out.
  signedOut.mockImplementation(() => {});
  // A ticket refused with 401 means that the session is over, unlike the 503 used elsewhere, after
  // which the page goes on trying.
  await lose(401);
  await until(() => expect(state().me).toBeNull());
  expect(signedOut).toHaveBeenCalledTimes(2);
  // The hooks outlive the test. Setting this one to undefined replaces it, and `signOut` then
  // skips it.
  registerStoreHooks({ signedOut: undefined });
});

test('a channel marked unread stays so while it is open, until another one is opened', async () => {
  await say(veli, genel, 'ilk');
  // With two messages, marking the second unread must give a count of one, as the first one stays
  // read.
  const second = await say(veli, genel, 'ikinci');
  await open();
  await state().markUnread(second);
  // The focus coming back and `markRead` are the usual ways in which an open channel becomes read.
  // Neither may undo what the user has just marked.
  window.dispatchEvent(new Event('focus'));
  state().markRead(genel.id);
  expect(counts()).toEqual([1, undefined]);
  // Going to another channel ends the hold, so coming back reads "genel" as usual.
  state().selectChannel(server.id, medya.id);
  state().selectChannel(server.id, genel.id);
  expect(counts()).toEqual([undefined, undefined]);
});

test('jumping to the present gets there, also while older messages are being loaded', async () => {
  const sent: Message[] = [];
  // Sent one after the other, so that the order is certain: `sent[60]` holds "60" and the newest
  // message is "119".
  for (let count = 0; count < 120; count++) sent.push(await say(veli, genel, String(count)));
  await open();
  expect(await state().loadAround(genel.id, sent[60]!.id)).toBe(true);
  // The place in the middle has messages missing on both sides, which the steps below need.
  expect(state().messages[genel.id]).toMatchObject({ hasMore: true, hasNewer: true });
  // Left running on purpose: the jump must neither wait for this older page nor be mixed up with
  // it.
  void state().loadMessages(genel.id, 'older');
  await state().jumpToPresent(genel.id);
  expect(texts(genel.id).at(-1)).toBe('119');
  expect(state().messages[genel.id]).toMatchObject({ hasNewer: false, loading: false });

  // A place in the history that was asked for before comes too late.
  await state().loadAround(genel.id, sent[60]!.id);
  // Asked for before the jump and answered around the same time. Whichever answer comes first, the
  // present has to win.
  const late = state().loadAround(genel.id, sent[30]!.id);
  await Promise.all([late, state().jumpToPresent(genel.id)]);
  expect(texts(genel.id).at(-1)).toBe('119');

  // Who left it in the history comes back to the present.
  await state().loadAround(genel.id, sent[60]!.id);
  // Merely leaving the channel and opening it again must lead from "60" back to "119", without a
  // call of `jumpToPresent`.
  state().selectChannel(server.id, medya.id);
  state().selectChannel(server.id, genel.id);
  await until(() => expect(texts(genel.id).at(-1)).toBe('119'));
});

test('without a server the start goes on trying; a session that has ended asks to sign in', async () => {
  apiConfig.token = ali.token;
  ClientStore.setState({ booting: true });
  // Only the first call fails, and not with 401. So the token is kept, and the retry that `boot`
  // sets up by itself reaches the real server.
  vi.spyOn(restApi, 'me').mockRejectedValueOnce(new ApiError('network', 'Yok', 0));
  void state().boot();
  await until(() => expect(state().bootError).not.toBeNull());
  // While it is trying, the page is neither started nor signed out: the error is shown and
  // `booting` stays true.
  expect(state()).toMatchObject({ booting: true, me: null });
  await until(() => expect(state()).toMatchObject({ booting: false, bootError: null, me: ali.user }));
  state().signOut();

  // The server doesn't know this token and answers 401, after which `boot` drops it and tries no
  // more.
  apiConfig.token = 'ended';
  ClientStore.setState({ booting: true });
  await state().boot();
  expect(state()).toMatchObject({ booting: false, me: null });
  expect(apiConfig.token).toBeNull();
});

test.each([
  ['is deleted', false],
  ['was deleted while there was no connection', true],
])('an open channel that %s makes room for the next one', async (_, isLost) => {
  await open();
  // In the first case the deletion comes as a frame. In the second it is missed, and the page has
  // to find it out after the reconnect.
  const reconnect = isLost ? await lose() : undefined;
  await as(veli.token, `DELETE /api/channels/${genel.id}`);
  reconnect?.();
  await until(() => expect(state().messages[medya.id]).toMatchObject({ loaded: true }));
  // "medya" is the next text channel, and the messages of the deleted one are not kept.
  expect(state().lastChannel[server.id]).toBe(medya.id);
  expect(state().messages[genel.id]).toBeUndefined();
});

test('a server that is gone after a reconnect makes room for the next one', async () => {
  await open();
  await say(veli, medya, 'son söz');
  await until(() => expect(counts()).toEqual([undefined, 1]));
  const reconnect = await lose();
  // Left past the page and without a connection, so no frame tells of it. Only the comparison
  // after the reconnect can.
  await as(ali.token, `POST /api/servers/${server.id}/leave`);
  reconnect();
  await until(() => expect(state().currentServerId).not.toBe(server.id));
  // The expected place is the first server that is left, or none at all if the list is empty.
  const next = state().servers[0]?.id ?? null;
  expect(state().currentServerId).toBe(next);
  expect(state().unread[medya.id]).toBeUndefined();
  expect(state().details[server.id]).toBeUndefined();
});

test('who looks at an empty server and is let into its channels has the first one open', async () => {
  await open();
  // The role whose id is the server's own is the one changed here; its rights decide what Ali sees
  // in the server.
  const allow = (permissions: number) => as(veli.token, `PATCH /api/roles/${server.id}`, { permissions });
  await allow(0);
  // With no rights left there is no channel to show, and the remembered one must be forgotten too.
  await until(() => expect(state().lastChannel[server.id]).toBeUndefined());
  await allow(PERMISSIONS.VIEW_CHANNEL);
  // Nobody selects anything here: the channel opens because the reload after the change of rights
  // finds one again.
  await until(() => expect(state().lastChannel[server.id]).toBe(genel.id));
});

test('whom I block has nothing more for me to read, also after deleting the last of it', async () => {
  await open();
  const dm = (await as(veli.token, 'POST /api/dms', { user_ids: [ali.user.id] })) as Channel;
  await say(veli, dm, 'hey');
  const last = await say(veli, dm, 'cevap ver');
  await until(() => expect(state().dms[dm.id]?.unread).toBe(2));
  await as(veli.token, `DELETE /api/messages/${last.id}`);
  // Deleting an unread message takes it out of the count, from two to one.
  await until(() => expect(state().dms[dm.id]?.unread).toBe(1));
  await as(ali.token, `PUT /api/users/@me/blocks/${veli.user.id}`);
  // The block takes away the one that is left, although its message still exists.
  await until(() => expect(state().dms[dm.id]?.unread).toBe(0));
});
