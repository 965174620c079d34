/** The list of a server as people use it, against the real server. */
import { cleanup, render, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { as, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import { PERMISSIONS } from '../../../domain/permissions.ts';
import type { Channel, Server, ServerPayload, Session } from '../../../domain/records.ts';
import { apiConfig } from '../../core/api/index.ts';
import { gateway } from '../../core/gateway/index.ts';
import { notifyStore } from '../../core/notices/index.ts';
import { ClientStore, voiceStateKey } from '../../core/store/index.ts';
import { voiceState } from '../../core/store/records-for-tests.ts';
import {
  IDLE_VOICE_SESSION,
  registerVoiceEngine,
  type VoiceOperations,
  voiceSessionStore,
} from '../../core/voice/index.ts';
import { ToastHost } from '../kit/index.ts';
import '../theme/theme.css';
import {
  channelListStore,
  setHideMuted,
  setUnreadOnly,
  toggleFavoriteChannel,
} from './channel-list-store.ts';
import { ChannelList } from './index.ts';
import { moveVoiceUser, voiceDragStore } from './voice-drag.ts';

apiConfig.baseUrl = serverUrl;
/**
 * Stands in for the voice engine: joining succeeds at once and the tests look at the calls.
 */
const join = vi.fn(async () => true);
registerVoiceEngine(async () => ({ join }) as unknown as VoiceOperations);

let me: Session;
let server: Server;
/**
 * By name, so that tests can say "Oyun" instead of an id. Filled anew for each test, as every test
 * makes its own server.
 */
let channels: Record<string, Channel>;
const state = () => ClientStore.getState();
const select = (name: string) => state().selectChannel(server.id, channels[name]!.id);
const selected = () => state().lastChannel[server.id];
/**
 * Texts of the channel rows in the order of the page, within one region or in the whole document.
 */
const rows = (within_: HTMLElement = document.body) =>
  [...within_.querySelectorAll('.channel-entry .side-row')].map((row) => row.textContent);

beforeEach(async () => {
  await page.viewport(1024, 700);
  me = await signUp('ali');
  server = (await as(me.token, 'POST /api/servers', { name: 'Masa', template: 'friends' })) as Server;
  const payload = (await as(me.token, `GET /api/servers/${server.id}`)) as ServerPayload;
  channels = Object.fromEntries(payload.channels.map((channel) => [channel.name, channel]));
  await state().signIn(me.token, me.user);
  // The read states come after the sign-in. Without this wait, they could arrive in the middle of
  // a test and change what the unread filter shows.
  await expect.poll(() => state().readStatesLoaded).toBe(true);
  await state().selectServer(server.id);
  // Most tests count on "genel" being the shown channel, which the filters and folded categories
  // spare.
  select('genel');
  render(
    <div style={{ display: 'flex', height: 700 }}>
      <ChannelList server={server} />
      <ToastHost />
    </div>,
  );
});

// The stores live as long as the module, so whatever one test leaves in them would reach the next.
// The list is unmounted first and doesn't react to the resets.
afterEach(() => {
  cleanup();
  state().signOut();
  voiceSessionStore.setState(IDLE_VOICE_SESSION);
  // Set directly and not through the setters, which would also write to local storage.
  channelListStore.setState({ favorites: {}, hideMuted: {}, unreadOnly: {} });
  join.mockClear();
  localStorage.clear();
});

test('the list comes to the channel that is shown', async () => {
  const list = document.querySelector('.side-scroll')!;
  // Too low for all the rows, so that coming to "medya" takes scrolling.
  list.setAttribute('style', 'flex: none; height: 120px');
  select('medya');
  await expect.poll(() => list.scrollTop).toBeGreaterThan(0);
  select('genel');
  const row = () => list.querySelector('[aria-current]')!.getBoundingClientRect();
  await expect.poll(() => row().top >= list.getBoundingClientRect().top).toBe(true);
});

test('filters spare the channel that is shown and the one with people in it', async () => {
  notifyStore.getState().muteChannel(channels.medya!.id, null);
  setHideMuted(server.id, true);
  // "medya" is muted and not shown, so it is the one that goes.
  await expect.poll(() => rows()).toEqual(['genel', 'Oturma Odası', 'Oyun', 'Müzik']);
  expect(screen.getByText('1 kanal gizli')).toBeTruthy();

  setUnreadOnly(server.id, true);
  // The voice channels are empty and have nothing unread. "genel" has nothing unread either, but
  // it is the shown one.
  await expect.poll(() => rows()).toEqual(['genel']);
  // A category that has nothing to show goes as well.
  expect(screen.queryByText('Ses kanalları')).toBeNull();
  // One person in "Oyun" is enough to bring it back, though nothing there is unread.
  state().handle({ t: 'voice_state_update', d: inVoice('Oyun') });
  await expect.poll(() => rows()).toEqual(['genel', 'Oyun']);

  await userEvent.click(screen.getByText('Hepsini göster'));
  // Both filters are lifted at once: the muted "medya" is back too.
  expect(rows()).toHaveLength(5);
});

test('a favourite stands among the favourites only, and a folded category keeps the shown channel', async () => {
  toggleFavoriteChannel(server.id, channels.Oyun!.id);
  // Folds the category. "medya" goes with it, "genel" stays because it is shown.
  await userEvent.click(screen.getByText('Sohbet'));
  expect(rows(screen.getByRole('region', { name: 'Favoriler' }))).toEqual(['Oyun']);
  expect(rows(screen.getByRole('region', { name: 'Sohbet' }))).toEqual(['genel']);
  expect(rows(screen.getByRole('region', { name: 'Ses kanalları' }))).toEqual(['Oturma Odası', 'Müzik']);
});

test('the 51st favourite is refused and says so; taking one away makes room', async () => {
  // These channels don't exist. The store counts ids without looking them up, so they fill the
  // list up to its limit.
  for (let n = 0; n < 50; n++) toggleFavoriteChannel(server.id, `old-${n}`);
  const addFavorite = async () => {
    await userEvent.click(screen.getByText('medya'), { button: 'right' });
    await userEvent.click(screen.getByText('Favorilere ekle'));
  };
  await addFavorite();
  await expect.element(page.getByText('En çok 50 favori kanal olabilir')).toBeVisible();
  // Toggling a favourite takes it out, which leaves 49 and room for "medya".
  toggleFavoriteChannel(server.id, 'old-0');
  await addFavorite();
  expect(channelListStore.getState().favorites[server.id]).toContain(channels.medya!.id);
});

test('a channel that is moved by its menu keeps the focus', async () => {
  await userEvent.click(screen.getByText('genel'), { button: 'right' });
  await userEvent.click(await screen.findByText('Aşağı taşı'));
  await expect.poll(() => rows().slice(0, 2)).toEqual(['medya', 'genel']);
  // Polled, because the focus has to come back to the row after the menu has closed and the order
  // has changed.
  await expect.poll(() => document.activeElement?.textContent).toBe('genel');
});

test('dragging a channel onto a category moves it there for everybody, and a refusal brings it back', async () => {
  const header = () =>
    within(screen.getByRole('region', { name: 'Ses kanalları' })).getByText('Ses kanalları');
  // Asks the server itself, while `placeHere` reads the local store. The two differ while a move
  // is on its way or has been refused.
  const placeOnServer = async () => {
    const payload = (await as(me.token, `GET /api/servers/${server.id}`)) as ServerPayload;
    return payload.channels.find(({ name }) => name === 'medya')!.category_id;
  };
  const placeHere = () =>
    state().details[server.id]!.channels.find(({ name }) => name === 'medya')!.category_id;
  const before = await placeOnServer();
  // Fails the first layout change only, so the same drag made again below goes through.
  await makeTrouble(me, { on: `PATCH /api/servers/${server.id}/layout`, status: 500, times: 1 });
  await userEvent.dragAndDrop(screen.getByText('medya'), header());
  await expect.element(page.getByText('Beklenmeyen bir hata oluştu.')).toBeVisible();
  // Both the record and the rows on the page have to return to the old category.
  await expect.poll(placeHere).toBe(before);
  await expect.poll(() => rows(screen.getByRole('region', { name: 'Sohbet' }))).toEqual(['genel', 'medya']);

  await userEvent.dragAndDrop(screen.getByText('medya'), header());
  await expect.poll(placeOnServer).toBe(channels.Oyun!.category_id);
  // Makes sure that the category really changed; if both were the same, the check before it would
  // pass without any move.
  expect(before).not.toBe(channels.Oyun!.category_id);
  // The click that ended the drag opened nothing.
  expect(selected()).toBe(channels.genel!.id);
});

test('who may not be moved takes no channel along', async () => {
  const bot = { ...me.user, id: 'bot', display_name: 'Radyo', bot: true };
  const { details } = state();
  const detail = details[server.id]!;
  // Added to the local store alone. The bot borrows the fields of an existing member, which is
  // enough for its row to appear.
  const members = [...detail.members, { ...detail.members[0]!, user: bot }];
  ClientStore.setState({ details: { ...details, [server.id]: { ...detail, members } } });
  state().handle({ t: 'voice_state_update', d: { ...inVoice('Oyun'), user_id: bot.id } });
  await userEvent.dragAndDrop(await screen.findByText('Radyo'), screen.getByText('genel'));
  // The person's row lies inside the entry of "Oyun". A press on it must not count as a drag of
  // the channel, so the order stays as it was.
  expect(rows()).toEqual(['genel', 'medya', 'Oturma Odası', 'Oyun', 'Müzik']);
});

test('a channel that is moved into a private category says who sees it from then on', async () => {
  // Both overwrites are set for the role whose id is that of the server. The first one hides the
  // category; the second gives "Müzik" a rule of its own, and that is what sets it apart from
  // "Oyun".
  const hide = { kind: 'role', allow: 0, deny: PERMISSIONS.VIEW_CHANNEL };
  const mute = { kind: 'role', allow: 0, deny: PERMISSIONS.SEND_MESSAGES };
  const overwrites = (place: string) => `PUT /api/${place}/overwrites/${server.id}`;
  await as(me.token, overwrites(`categories/${channels.medya!.category_id}`), hide);
  await as(me.token, overwrites(`channels/${channels.Müzik!.id}`), mute);
  const header = within(screen.getByRole('region', { name: 'Sohbet' })).getByText('Sohbet');
  // The lock has to show before the drag, as a sign that the new permissions have reached the
  // list.
  await screen.findAllByRole('img', { name: 'Özel kategori' });

  await userEvent.dragAndDrop(screen.getByText('Müzik'), header);
  // With its own overwrite, "Müzik" doesn't take over those of the category and stays visible to
  // everyone.
  await expect.element(page.getByText('Müzik kendi izinlerini korudu')).toBeVisible();
  await expect.element(page.getByText('Şu an görebilenler: herkes')).toBeVisible();
  await userEvent.dragAndDrop(screen.getByText('Oyun'), header);
  await expect.element(page.getByText('Oyun artık özel')).toBeVisible();
  // Three private channels: "genel" and "medya", which were in the category, and "Oyun", which
  // took over its rule. "Müzik" isn't among them.
  await expect.poll(() => screen.queryAllByRole('img', { name: 'Özel kanal' })).toHaveLength(3);

  // Taken out again, it stays so.
  await userEvent.dragAndDrop(screen.getByText('Oyun'), screen.getByText('Ses kanalları'));
  await expect.element(page.getByText('Oyun kendi izinlerini korudu')).toBeVisible();
});

// Each row gives the channel shown before the click, the width of the window and the channel shown
// after it. "Oyun" is joined in all three.
test.each([
  ['from a text channel: joins, and the text stays', 'genel', 1024, 'genel'],
  ['from a voice channel: joins, and the view follows', 'Müzik', 1024, 'Oyun'],
  ['in a narrow window: joins, and the view follows', 'genel', 500, 'Oyun'],
])('a click on a voice channel %s', async (_, from, width, shown) => {
  await page.viewport(width, 700);
  select(from);
  await userEvent.click(screen.getByText('Oyun'));
  expect(join).toHaveBeenCalledWith(server.id, channels.Oyun!.id);
  expect(selected()).toBe(channels[shown]!.id);
});

test('a second click on a voice channel shows it, however long the first one takes', async () => {
  // A join that doesn't finish. It holds for one call, so the second click comes while the first
  // is still waiting.
  join.mockReturnValueOnce(new Promise(() => {}));
  select('genel');
  await userEvent.click(screen.getByText('Oyun'));
  expect(selected()).toBe(channels.genel!.id);
  await userEvent.click(screen.getByText('Oyun'));
  expect(selected()).toBe(channels.Oyun!.id);
});

test('a channel that I may not join says why under the pointer', async () => {
  // Somebody else becomes the owner, because a denied permission doesn't hold back the owner of a
  // server. Both frames are handled here alone; the server knows nothing of them.
  state().handle({ t: 'server_update', d: { ...server, owner_id: 'veli' } });
  const closed = { kind: 'role', target_id: server.id, allow: 0, deny: PERMISSIONS.CONNECT } as const;
  state().handle({ t: 'channel_update', d: { ...channels.Oyun!, overwrites: [closed] } });
  await userEvent.hover(screen.getByText('Oyun'));
  await userEvent.hover(await screen.findByRole('img', { name: 'Bağlanma izni yok' }));
  await expect.element(page.getByText('Bu ses kanalına bağlanma iznin yok')).toBeVisible();
});

test('a person whose move is refused is back at once; newer news from the server always wins', async () => {
  // The server doesn't know of this person in voice, and would say so after a lost connection.
  gateway.disconnect();
  const other = { ...me.user, id: 'veli' };
  const place = () =>
    state().voiceStates[voiceStateKey({ server_id: server.id, user_id: 'veli' })]?.channel_id;
  state().handle({ t: 'voice_state_update', d: { ...inVoice('Oyun'), user_id: 'veli' } });
  // Starts from "Oyun" each time, whatever the store says at that moment.
  const move = (to = 'Müzik') => moveVoiceUser({ user: other, from: channels.Oyun!.id }, channels[to]!);

  const refused = move();
  // Checked before the answer is awaited: the person is moved at once, and the refusal takes it
  // back.
  expect(place()).toBe(channels.Müzik!.id);
  await refused;
  expect(place()).toBe(channels.Oyun!.id);
  // The second move starts while the first is under way. Both are refused, and the person must end
  // up in "Oyun", not in "Müzik", where the first one had put them for the moment.
  await Promise.all([move(), move('Oturma Odası')]);
  expect(place()).toBe(channels.Oyun!.id);

  const overtaken = move();
  // This news arrives before the refusal. Going back to "Oyun" would then overwrite a place that
  // the server gave later.
  state().handle({ t: 'voice_state_update', d: { ...inVoice('Oturma Odası'), user_id: 'veli' } });
  await overtaken;
  expect(place()).toBe(channels['Oturma Odası']!.id);
});

test('a refused move is taken back also when the server is loaded again while it is on its way', async () => {
  const veli = { ...me.user, id: 'veli' };
  state().handle({ t: 'voice_state_update', d: { ...inVoice('Oyun'), user_id: 'veli' } });
  const place = () =>
    state().voiceStates[voiceStateKey({ server_id: server.id, user_id: 'veli' })]?.channel_id;
  const hold = (on: string) => makeTrouble(me, { on, hold: true, times: 1 });
  // Both holds are in place before either request goes out; the order in which they are let go is
  // what the test is about.
  const [load, move] = [await hold(`GET /api/servers/${server.id}`), await hold('POST /api/servers')];
  const loaded = state().loadServer(server.id);
  // Waits until the load has reached the server, so the move surely begins while it is under way.
  await load.met();
  const refused = moveVoiceUser({ user: veli, from: channels.Oyun!.id }, channels.Müzik!);
  await load.end();
  await loaded;
  // The load has finished, but the move is still held: the loaded data must not put the person
  // back yet.
  expect(place()).toBe(channels.Müzik!.id);
  await move.end();
  await refused;
  expect(place()).toBe(channels.Oyun!.id);
});

test('a drag ends with the row of who hangs up meanwhile', async () => {
  const row = () => document.querySelector('.voice-person');
  state().handle({ t: 'voice_state_update', d: inVoice('Oyun') });
  await vi.waitFor(() => expect(row()).not.toBeNull());
  // Set in the store without a pointer, since what matters is a drag that is still on when its row
  // goes.
  voiceDragStore.setState({ moving: { user: me.user, from: channels.Oyun!.id } });
  await vi.waitFor(() => expect(row()).toHaveClass('dragged'));
  // A voice state without a channel means that the person has left.
  state().handle({ t: 'voice_state_update', d: { ...inVoice('Oyun'), channel_id: null } });
  await vi.waitFor(() => expect(row()).toBeNull());
  // The row is gone and can't report the end of its drag, so the store has to be cleared all the
  // same.
  expect(voiceDragStore.getState().moving).toBeNull();
});

/**
 * Reads `me`, `server` and `channels` when it is called, so it works only once `beforeEach` has
 * filled them.
 */
const inVoice = (name: string) =>
  voiceState(me.user.id, { server_id: server.id, channel_id: channels[name]!.id });
