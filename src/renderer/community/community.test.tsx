/*
 * Drives the community dialogs, the rules gate, the events and the invitation cards in a browser,
 * against a running server. Each test starts with two new accounts and one new server, which deniz
 * makes and ece joins by invitation. Most tests sign one of them in through `enter`, act in the
 * page on that side and through `as` on the other, and then wait with `until` for page or store to
 * catch up. `makeTrouble` lets chosen requests fail or holds them, which fixes the order of
 * answers that would otherwise be a race. The stores outlive a test, hence the sign-out after
 * each.
 */
import { cleanup, render } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import { as, makeTrouble, serverUrl, signUp } from '../../../tests/pages.ts';
import { isPrivateChannel, PERMISSIONS } from '../../domain/permissions.ts';
import type {
  Category,
  Channel,
  Invite,
  Role,
  ScheduledEvent,
  Server,
  ServerPayload,
  Session,
} from '../../domain/records.ts';
import { apiConfig, restApi } from '../core/api/index.ts';
import { inviteLink } from '../core/config.ts';
import { gateway } from '../core/gateway/index.ts';
import { ClientStore } from '../core/store/index.ts';
import { loadServer } from '../core/store/load-server.ts';
import {
  eventDialogStore,
  openDialog,
  openEntrySound,
  openRules,
  openServerProfileDialog,
  prefsStore,
  profileDialogStore,
  serverExtrasStore,
  uiStore,
} from '../core/stores/index.ts';
import { ToastHost } from '../shell/kit/index.ts';
import { editMemberRoles } from '../shell/menus/member-roles.ts';
import { Slot } from '../shell/slots.tsx';
import '../shell/theme/theme.css';
import { CommunityDialogs, setupCommunity } from './index.ts';

// Set while the module loads, and so before any hook or test sends a request through the app.
apiConfig.baseUrl = serverUrl;
beforeAll(setupCommunity);

/**
 * Asks the store anew at each call. A state kept in a variable would go on showing what was true
 * when it was read.
 */
const state = () => ClientStore.getState();
/**
 * Runs the check again until it no longer throws. The value must therefore be read inside the
 * callback: one that was read outside would stay the same at every attempt.
 */
const until = (check: () => void) => vi.waitFor(check);

let deniz: Session;
let ece: Session;
let server: Server;

// The order counts: making the server needs deniz's token, and `makeInvite` reads both `deniz` and
// `server`. Only when ece has used the code are both of them members.
beforeEach(async () => {
  [deniz, ece] = [await signUp('deniz'), await signUp('ece')];
  server = (await as(deniz.token, 'POST /api/servers', { name: 'Tayfa', template: 'blank' })) as Server;
  await as(ece.token, `POST /api/invites/${(await makeInvite()).code}`);
  prefsStore.getState().set({ onboardingDone: true });
});

// Unmounts first, so that nothing rendered reacts to the sign-out. The spies on `restApi` and the
// clipboard go last, and the next test starts with the real functions.
afterEach(() => {
  cleanup();
  state().signOut();
  vi.restoreAllMocks();
});

/**
 * A `max_uses` of 1 makes an invitation for one person. With `reuse: false` two calls give two
 * different codes, which the test about a second link depends on.
 */
const makeInvite = (max_uses = 0) =>
  as(deniz.token, `POST /api/servers/${server.id}/invites`, {
    max_age: 0,
    max_uses,
    reuse: false,
  }) as Promise<Invite>;
/**
 * What the server itself holds, asked as deniz. Checks that use it don't depend on what the app's
 * store believes.
 */
const payload = () => as(deniz.token, `GET /api/servers/${server.id}`) as Promise<ServerPayload>;

/**
 * A function, so that the start lies 3,600,000 ms, one hour, after the moment of each call and not
 * after the loading of the tests.
 */
const inAnHour = () => ({
  name: 'Turnuva',
  description: '',
  starts_at: new Date(Date.now() + 3_600_000).toISOString(),
  ends_at: null,
  channel_id: null,
  location: 'Ankara',
  cover: null,
});

/**
 * Waits after each step, because the next one builds on it: first the session, then the read
 * states, then the details of the server. Only then is anything rendered, so the slots find the
 * server's data at their first render. Rules or events that should be there from the start have to
 * be made before this call.
 */
async function enter({ token, user }: Session) {
  await state().signIn(token, user);
  await until(() => expect(state().readStatesLoaded).toBe(true));
  await state().selectServer(server.id);
  await until(() => expect(state().details[server.id]).toBeDefined());
  return render(
    <>
      <Slot name="rulesGate" serverId={server.id} />
      <Slot name="serverEvents" serverId={server.id} />
      <CommunityDialogs />
      <ToastHost />
    </>,
  );
}

// Making a private category takes two requests: one that makes it and a PUT for its rights. Only
// the first PUT fails, so the category exists already and everyone sees it. Trying again has to
// repeat the rights alone.
test('a category that could not be made private says so, and is not made twice', async () => {
  const { findByLabelText, findByRole, getByRole, findByText } = await enter(deniz);
  openDialog({ kind: 'category', serverId: server.id });
  await userEvent.fill(await findByLabelText('Kategori adı'), 'Gizli');
  await userEvent.click(getByRole('switch', { name: 'Özel kategori' }));
  await makeTrouble(deniz, { on: 'PUT /api/categories', status: 503, times: 1 });
  await userEvent.click(getByRole('button', { name: 'Kategori oluştur' }));
  await findByText(/herkes görüyor/);

  await userEvent.click(await findByRole('button', { name: 'Tekrar dene' }));
  await until(() => expect(document.querySelector('[role="dialog"]')).toBeNull());
  // One comparison for two rules: a second category of this name would give two entries, and one
  // that stayed public would give `[false]`.
  const made = (await payload()).categories!.filter(({ name }) => name === 'Gizli');
  expect(made.map(isPrivateChannel)).toEqual([true]);
});

// Ece may manage channels and roles but has not made the server. Closing the category to everyone
// would close it to her too, unless she is let in herself.
test('whoever makes a private category without being an administrator goes on seeing it', async () => {
  const { MANAGE_CHANNELS, MANAGE_ROLES } = PERMISSIONS;
  const role = { permissions: MANAGE_CHANNELS | MANAGE_ROLES };
  const { id } = (await as(deniz.token, `POST /api/servers/${server.id}/roles`, role)) as Role;
  await as(deniz.token, `PUT /api/servers/${server.id}/members/${ece.user.id}/roles`, { roles: [id] });
  const { findByLabelText, getByRole } = await enter(ece);
  openDialog({ kind: 'category', serverId: server.id });
  await userEvent.fill(await findByLabelText('Kategori adı'), 'Ekip');
  await userEvent.click(getByRole('switch', { name: 'Özel kategori' }));
  await userEvent.click(getByRole('button', { name: 'Kategori oluştur' }));
  await until(() => expect(document.querySelector('[role="dialog"]')).toBeNull());
  // Asked with ece's token and not through `payload`, which would show what deniz sees.
  const seen = (await as(ece.token, `GET /api/servers/${server.id}`)) as ServerPayload;
  expect(seen.categories!.filter(({ name }) => name === 'Ekip').map(isPrivateChannel)).toEqual([true]);
});

// The category disappears while the dialog that was opened for it is on the screen. The dialog has
// to notice, ask for another place and send that one.
test('a channel whose category was deleted meanwhile goes to the place that is chosen then', async () => {
  const { findByLabelText, findByRole, getByRole } = await enter(deniz);
  const make = (name: string) =>
    as(deniz.token, `POST /api/servers/${server.id}/categories`, { name }) as Promise<Category>;
  const [gone, other] = [await make('Eski'), await make('Yeni')];
  // Both were made past the app, which hears of them over its connection. "Yeni" was made last, so
  // once it is there the dialog can offer it.
  await until(() => expect(state().details[server.id]!.categories).toContainEqual(other));
  openDialog({ kind: 'channel', serverId: server.id, categoryId: gone.id });
  await userEvent.fill(await findByLabelText('Kanal adı'), 'plan');
  await as(deniz.token, `DELETE /api/categories/${gone.id}`);
  await userEvent.click(await findByRole('button', { name: /^Kategori:/ }));
  // The deleted category no longer counts as a choice, and nothing can be made until another one
  // is picked.
  expect(getByRole('button', { name: 'Kanal oluştur' }).matches(':disabled')).toBe(true);
  await userEvent.click(await findByRole('menuitemradio', { name: 'Yeni' }));
  await userEvent.click(getByRole('button', { name: 'Kanal oluştur' }));
  await until(() => expect(document.querySelector('[role="dialog"]')).toBeNull());
  expect((await payload()).channels.find(({ name }) => name === 'plan')).toMatchObject({
    category_id: other.id,
  });
});

// The name follows the kind of channel. As text, "🔴 Yayın odası" becomes "🔴yayın-odası": small
// letters, no space after the emoji, a hyphen between the words. The preset is no longer pressed
// then, but is again as soon as the kind is voice.
test('a preset makes a room with its name and sound; only its own kind keeps it chosen', async () => {
  const { findByRole, getByRole, findByLabelText } = await enter(deniz);
  openDialog({ kind: 'channel', serverId: server.id, categoryId: null });
  await userEvent.click(await findByRole('button', { name: 'Yayın odası' }));
  const name = (await findByLabelText('Kanal adı')) as HTMLInputElement;
  expect(name.value).toBe('🔴 Yayın odası');
  const preset = getByRole('button', { name: 'Yayın odası' });
  await userEvent.click(getByRole('radio', { name: /^Metin/ }));
  expect([name.value, preset.ariaPressed]).toEqual(['🔴yayın-odası', 'false']);
  await userEvent.click(getByRole('radio', { name: /^Ses/ }));
  expect(preset.ariaPressed).toBe('true');
  // A name of one's own does not take away what else the preset brings: the room below still gets
  // its bitrate of 96.
  await userEvent.fill(name, '🔴 Yayın');
  // Read before the room is made, to prove at the end that making a voice room does not lead away
  // from the channel that was open.
  const shown = state().lastChannel[server.id];
  await userEvent.click(getByRole('button', { name: 'Kanal oluştur' }));

  const room = (): Channel | undefined =>
    state().details[server.id]?.channels.find((channel) => channel.name === '🔴 Yayın');
  await until(() => expect(room()).toMatchObject({ kind: 'voice', bitrate: 96 }));
  expect(state().lastChannel[server.id]).toBe(shown);
});

// Enter and Escape mean something to the dialog as well. While suggestions are open they belong to
// the list: Enter takes an option and does not send the form, Escape closes the list alone.
test('a shortcode is completed by Enter and left by Escape, and the dialog stays', async () => {
  const { findByLabelText, getByRole, findAllByRole, queryByRole } = await enter(deniz);
  openDialog({ kind: 'channel', serverId: server.id, categoryId: null });
  const name = (await findByLabelText('Kanal adı')) as HTMLInputElement;
  await userEvent.type(name, 'Oyun :kal');
  expect((await findAllByRole('option')).map((option) => option.textContent)).toContain('❤️:kalp:');
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(name.value).toBe('oyun-❤️');
  await userEvent.type(name, ' :kal');
  // The list has to be open before Escape is pressed; otherwise the key would go to the dialog,
  // and the test would be about something else.
  await findAllByRole('option');
  await userEvent.keyboard('{Escape}');
  await until(() => expect(queryByRole('listbox')).toBeNull());
  expect(getByRole('dialog', { name: 'Kanal oluştur' })).toBeTruthy();
});

// A phone's keyboard replaces its unfinished word again and again. If the field rewrote the text
// meanwhile, the keyboard would add its word to something it does not know. So "Gen" keeps its
// capital while it is composed, and only the finished "Genel" becomes "genel".
test('a word that a phone’s keyboard composes letter by letter is written once', async () => {
  const { findByLabelText } = await enter(deniz);
  openDialog({ kind: 'channel', serverId: server.id, categoryId: null });
  const name = (await findByLabelText('Kanal adı')) as HTMLInputElement;
  await userEvent.click(name);
  // Composition is sent through the browser's debugging protocol, since ordinary simulated typing
  // enters finished characters. The cast names just the one method that is needed here.
  const keyboard = cdp() as unknown as { send(method: string, words: object): Promise<void> };
  for (const text of ['G', 'Ge', 'Gen']) {
    await keyboard.send('Input.imeSetComposition', { text, selectionStart: 3, selectionEnd: 3 });
    await until(() => expect(name.value).toBe(text));
  }
  await keyboard.send('Input.insertText', { text: 'Genel' });
  await until(() => expect(name.value).toBe('genel'));
});

// The clipboard refuses once and later accepts once, so each label is seen with the outcome it
// belongs to. In between, making a new link fails, and the old one must remain there to be copied.
test('“copied” is said only when it is true, and the last link outlives a failure', async () => {
  const { findByRole, findByText, getByRole, getByText } = await enter(deniz);
  const write = vi.spyOn(navigator.clipboard, 'writeText');
  openDialog({ kind: 'invite', serverId: server.id });
  const copy = () => getByRole('button', { name: 'Kopyala' });
  // The button is disabled until the first link has arrived; a click before that would copy
  // nothing.
  await until(() => expect(copy()).toHaveProperty('disabled', false));
  write.mockRejectedValueOnce(new Error('not allowed'));
  await userEvent.click(copy());
  await findByText('Kopyalanamadı');
  expect(copy()).toBeTruthy();

  await userEvent.click(getByText('Bağlantıyı düzenle'));
  // Without `times` the trouble is not limited to one request. It begins only now, after the first
  // link was made.
  await makeTrouble(deniz, { on: `POST /api/servers/${server.id}/invites`, status: 503 });
  await userEvent.click(getByText('Yeni bağlantı oluştur'));
  await findByRole('alert');
  write.mockResolvedValueOnce();
  await userEvent.click(copy());
  await until(() => expect(getByRole('button', { name: 'Kopyalandı' })).toBeTruthy());
  const invites = (await as(deniz.token, `GET /api/servers/${server.id}/invites`)) as Invite[];
  // The list consists of codes, and `toContain` wants an equal element: what was copied last has
  // to be exactly one that the server knows.
  expect(invites.map(({ code }) => code)).toContain(write.mock.lastCall![0]);
});

// The second code arrives while the dialog is still open for the first. A field that took its
// value only when it opened would go on showing the old code.
test('a second invite link replaces the first; closing forgets it', async () => {
  const { findByLabelText, findByRole } = await enter(ece);
  const shown = async () =>
    ((await findByLabelText('Davet bağlantısı ya da kodu')) as HTMLInputElement).value;
  const codes = [(await makeInvite()).code, (await makeInvite()).code];
  for (const code of codes) {
    uiStore.getState().openJoin(code);
    await until(async () => expect(await shown()).toBe(code));
  }
  await userEvent.click(await findByRole('button', { name: 'Katıl' }));
  await until(() => expect(uiStore.getState().joinCode).toBeNull());
});

// Can is not a member yet, so he signs in without `enter`, which would wait for the details of the
// server. Joining uses up the only use of the invitation, and the card must offer the way in all
// the same.
test('an invitation for one leads to the server also after it was used', async () => {
  const can = await signUp('can');
  const { code } = await makeInvite(1);
  await state().signIn(can.token, can.user);
  const { findByRole } = render(<Slot name="inviteCards" text={inviteLink(code)} />);
  await userEvent.click(await findByRole('button', { name: 'Katıl' }));
  const go = await findByRole('button', { name: 'Git' });
  // Takes away the current server, so that the last check proves what the click on "Git" does and
  // not what joining did before.
  ClientStore.setState({ currentServerId: null });
  await userEvent.click(go);
  await until(() => expect(state().currentServerId).toBe(server.id));
});

// The first text has 40 links, from ABCDEF10 to ABCDEF49, and only the first three are asked
// about. UZAKTA12 lies 2000 pixels further down in a log 100 pixels high, so it is not asked
// about. Comparing the whole list of calls shows both at once.
test('a message full of invitations shows three, and asks for them when they are near', async () => {
  const asks = vi.spyOn(restApi, 'invitePreview');
  const links = Array.from({ length: 40 }, (_, n) => inviteLink(`ABCDEF${10 + n}`)).join(' ');
  render(
    <div data-chat-log style={{ height: 100, overflow: 'auto' }}>
      <Slot name="inviteCards" text={links} />
      <div style={{ height: 2000 }} />
      <Slot name="inviteCards" text={inviteLink('UZAKTA12')} />
    </div>,
  );
  await until(() => expect(asks.mock.calls.flat()).toEqual(['ABCDEF10', 'ABCDEF11', 'ABCDEF12']));
});

const RULES = { message: 'Hoş geldin!', rules: ['Nazik ol'], required: true };

// "Sonra" puts the question off without accepting, so opening the rules again still brings the
// welcome. Accepting through the API stands for a second device: the dialog here closes by itself,
// and from then on the rules open under their plain title.
test('new members are asked about the rules once, on one of their devices', async () => {
  await as(deniz.token, `PUT /api/servers/${server.id}/rules`, RULES);
  const { findByRole, queryByRole } = await enter(ece);
  await userEvent.click(await findByRole('button', { name: 'Sonra' }));
  await until(() => expect(queryByRole('dialog')).toBeNull());

  openRules(server.id);
  await findByRole('dialog', { name: 'Tayfa sunucusuna hoş geldin' });
  await as(ece.token, `POST /api/servers/${server.id}/rules/accept`);
  await until(() => expect(queryByRole('dialog')).toBeNull());
  openRules(server.id);
  await findByRole('dialog', { name: 'Sunucu kuralları' });
});

// The app asks for the server again and the answer is held. Accepting the rules and a new event
// happen while it is under way. When the answer comes in at last, both must still be there.
test('what happens while a server is loaded again is not undone by the answer', async () => {
  await as(deniz.token, `PUT /api/servers/${server.id}/rules`, RULES);
  const { findByRole, queryByRole } = await enter(ece);
  const accept = await findByRole('button', { name: 'Okudum, kabul ediyorum' });
  const answer = await makeTrouble(ece, { on: `GET /api/servers/${server.id}`, hold: true, times: 1 });
  const loaded = loadServer(server.id);
  // From here on the request is known to be waiting, so what follows surely happens during the
  // loading.
  await answer.met();
  await userEvent.click(accept);
  await as(deniz.token, `POST /api/servers/${server.id}/events`, inAnHour());
  const shown = () => findByRole('button', { name: 'Etkinlikler 1 etkinlik' });
  const isAccepted = () => expect(serverExtrasStore.getState().accepted[server.id]).toBeTruthy();
  // Both have to be visible before the answer is let go. Otherwise it could bring them itself, and
  // the checks after it would prove nothing.
  await Promise.all([shown(), until(isAccepted)]);
  await answer.end();
  await loaded;
  await shown();
  isAccepted();
  await until(() => expect(queryByRole('dialog')).toBeNull());
});

// In `accepted`, null means that somebody is known not to have accepted, while a missing entry
// means that nothing is known. Deniz has null and is still not asked, having made the server.
test('nobody is asked who has made the server, or of whom nothing is known yet', async () => {
  await as(deniz.token, `PUT /api/servers/${server.id}/rules`, RULES);
  await enter(deniz);
  expect(serverExtrasStore.getState().accepted[server.id]).toBeNull();
  // Gives "uzak" rules but no entry in `accepted`: the gate has something to ask and does not know
  // whether it should.
  serverExtrasStore.setState(({ rules }) => ({ rules: { ...rules, uzak: RULES } }));
  render(<Slot name="rulesGate" serverId="uzak" />);
  expect(serverExtrasStore.getState().rulesOpen).toBeNull();
});

// The dialog closes as soon as "At" is clicked, before the server has answered. By the time the
// answer arrives, another dialog is open about the same person, and it must stay.
test('an answer about somebody who has left does not close the next dialog', async () => {
  const { findByRole, findByText } = await enter(deniz);
  uiStore.getState().openModerate({ kind: 'kick', serverId: server.id, user: ece.user });
  // The path is only the beginning of the one that is asked for: the kick goes to
  // `/members/<id>/kick`.
  const answer = await makeTrouble(deniz, {
    on: `POST /api/servers/${server.id}/members`,
    hold: true,
    times: 1,
  });
  await userEvent.click(await findByRole('button', { name: 'At' }));
  await until(() => expect(uiStore.getState().moderate).toBeNull());

  // A ban is for those who have left, too.
  uiStore.getState().openModerate({ kind: 'ban', serverId: server.id, user: ece.user });
  // The message about the kick shows that the late answer was dealt with. Only after it does
  // finding "Yasakla" prove that the ban dialog has survived.
  await answer.end();
  await findByText(`${ece.user.display_name} sunucudan atıldı`);
  await userEvent.click(await findByRole('button', { name: 'Yasakla' }));
  await findByText(`${ece.user.display_name} yasaklandı`);
  expect(await as(deniz.token, `GET /api/servers/${server.id}/bans`)).toHaveLength(1);
});

// Interest belongs to each person, while a change to the event is told to all. The update that
// deniz causes must not overwrite what ece has chosen.
test('what somebody else does to an event leaves my interest; I hear when it starts, and then it ends', async () => {
  const draft = inAnHour();
  const { id } = (await as(deniz.token, `POST /api/servers/${server.id}/events`, draft)) as ScheduledEvent;
  const change = (fields: object) => as(deniz.token, `PATCH /api/events/${id}`, fields);
  const { findByRole, findByText, queryByRole } = await enter(ece);
  await userEvent.click(await findByRole('button', { name: 'Etkinlikler 1 etkinlik' }));
  await userEvent.click(await findByRole('button', { name: 'İlgileniyorum' }));
  await findByRole('button', { name: 'İlgileniyorsun' });
  await change({ ...draft, name: 'Büyük turnuva' });
  await findByRole('heading', { name: 'Büyük turnuva' });
  // The new heading shows that the update has been taken in, so one look without waiting is
  // enough.
  expect(queryByRole('button', { name: 'İlgileniyorsun' })).toBeTruthy();

  await change({ status: 'active' });
  await findByText('Büyük turnuva başladı');
  await change({ status: 'completed' });
  await findByText('Yaklaşan etkinlik yok');
});

// The event is already active and began 600,000 ms, ten minutes, ago. The editor gets a copy that
// still says "scheduled", as if it had been opened before the beginning.
test('an event that begins while somebody edits it can still be saved', async () => {
  const begun = { ...inAnHour(), starts_at: new Date(Date.now() - 600_000).toISOString() };
  const { id } = (await as(
    deniz.token,
    `POST /api/servers/${server.id}/events`,
    inAnHour(),
  )) as ScheduledEvent;
  await as(deniz.token, `PATCH /api/events/${id}`, { status: 'active' });
  const event = (await as(deniz.token, `PATCH /api/events/${id}`, begun)) as ScheduledEvent;
  const { findByRole } = await enter(deniz);
  eventDialogStore.getState().openEditor(server.id, { ...event, status: 'scheduled' });
  await userEvent.fill(await findByRole('textbox', { name: 'Etkinlik adı' }), 'Büyük turnuva');
  await userEvent.click(await findByRole('button', { name: 'Kaydet' }));
  await findByRole('heading', { name: 'Büyük turnuva' });
});

// The app shows its change at once, while the request is held. Meanwhile the same member gets two
// roles past the app. The late answer knows only of one, and must not put it in place of the two.
test('a late answer does not undo what others have changed meanwhile', async () => {
  const makeRole = () => as(deniz.token, `POST /api/servers/${server.id}/roles`, {}) as Promise<Role>;
  const [mine, other] = [(await makeRole()).id, (await makeRole()).id];
  const members = `/api/servers/${server.id}/members`;
  await enter(deniz);
  const shown = () =>
    state()
      .details[server.id]!.members.find(({ user }) => user.id === ece.user.id)!
      .roles.toSorted();
  const answer = await makeTrouble(deniz, { on: `PUT ${members}`, hold: true, times: 1 });
  const change = vi.spyOn(restApi, 'setMemberRoles');
  editMemberRoles(server.id, ece.user.id, () => [mine], '');
  // The one held request is now used up. The later PUT to the same path goes through because of
  // that.
  await answer.met();
  expect(shown()).toEqual([mine]);
  // Listens before the change is made, or the message could pass unheard. The length of 2 tells it
  // from an update that carries `mine` alone.
  const heard = new Promise<void>((resolve) => {
    gateway.onFrame('member_update', ({ roles }) => roles?.length === 2 && resolve());
  });
  await as(deniz.token, `PUT ${members}/${ece.user.id}/roles`, { roles: [mine, other] });
  await heard;
  await answer.end();
  // The promise of the app's own call. Without waiting for it the last check could pass before the
  // late answer is there to do harm.
  await change.mock.results[0]!.value;
  await until(() => expect(shown()).toEqual([mine, other].toSorted()));
});

test('whoever is thrown out of a server is left without its dialogs', async () => {
  const { findByText } = await enter(ece);
  openDialog({ kind: 'invite', serverId: server.id });
  // Waits for the loaded link, so that the dialog is surely open before ece is thrown out;
  // otherwise its absence would prove nothing.
  await findByText(/^Süresi 7 gün sonra dolar/);
  await as(deniz.token, `POST /api/servers/${server.id}/members/${ece.user.id}/kick`);
  await until(() => expect(document.querySelector('[role="dialog"]')).toBeNull());
});

// Three stores each remember for which server a dialog is open. If one kept the id, its dialog
// would open again when ece joined once more.
test('the dialogs of a lost server don’t come back with it', async () => {
  await enter(ece);
  uiStore.getState().openNotify(server.id);
  openEntrySound(server.id);
  openServerProfileDialog(server.id);
  await as(deniz.token, `POST /api/servers/${server.id}/members/${ece.user.id}/kick`);
  await until(() => expect(state().servers.some(({ id }) => id === server.id)).toBe(false));
  expect([
    uiStore.getState().notifyServer,
    serverExtrasStore.getState().entrySoundOpen,
    profileDialogStore.getState().serverProfile,
  ]).toEqual([null, null, null]);
});
