/*
 * Runs settings sync against a test server, with this page as one device and direct requests to
 * the account as the other. Each test gets a new account, prepares its copy if need be, connects
 * the gateway and then waits until stores and account agree. Sync itself is set up once, so
 * stores, storage, token and connection are put back before each test. Some tests hold up or fail
 * requests to fix the order in which changes meet. The last group covers settings files, which
 * need no connection.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { as, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { Session, SettingsCopy } from '../../../domain/records.ts';
import { apiConfig, restApi } from '../api/index.ts';
import { gateway } from '../gateway/index.ts';
import { notifyStore } from '../notices/index.ts';
import { emptyAccountData, prefsStore } from '../stores/index.ts';
import { applySettingsImport, buildSettingsExport, parseSettingsImport } from './files.ts';
import { sendLastChanges, setSettingsSyncEnabled, settingsSyncStore, setupSettingsSync } from './index.ts';

apiConfig.baseUrl = serverUrl;

const SETTINGS = '/api/users/@me/settings';
let me: Session;
let end: () => void;

beforeAll(() => {
  end = setupSettingsSync();
});
afterAll(() => {
  end();
  gateway.disconnect();
});

/** A new account on this device, whose settings are as after a fresh install. */
beforeEach(async () => {
  vi.restoreAllMocks();
  vi.useRealTimers();
  // Disconnected before the stores are emptied, so that news for the last account can't reach the
  // fresh ones.
  gateway.disconnect();
  emptyAccountData();
  localStorage.clear();
  // Clearing the storage doesn't change what the stores hold in memory, so they are reset as well.
  prefsStore.setState(prefsStore.getInitialState());
  notifyStore.setState(notifyStore.getInitialState());
  me = await signUp();
  // Not connected yet: a test may first put something into the account or hold up a request.
  apiConfig.token = me.token;
});

/**
 * Looks up `me` at each call, so it follows a test that signs up somebody else.
 */
const account = () => as(me.token, `GET ${SETTINGS}`) as Promise<SettingsCopy>;
const prefsInAccount = async () => (await account()).values['korva.prefs'];
/** What the user does on another device. */
const elsewhere = (prefs: object) => as(me.token, `PUT ${SETTINGS}`, { values: { 'korva.prefs': prefs } });
const theme = () => prefsStore.getState().theme;
const changeTheme = (next: 'oled' | 'soft') => prefsStore.getState().set({ theme: next });

async function connectAndSettle(): Promise<void> {
  gateway.connect();
  // A new account holds no preferences. Once they are there, the device has sent its first copy.
  await vi.waitFor(async () => expect(await prefsInAccount()).toBeDefined());
}

/** Until the device has asked for the account's copy and has its answer. */
async function connectUntil(pull: 'fulfilled' | 'rejected'): Promise<void> {
  // The real request is still made. The first result is looked at, so the spy has to be new for
  // each connection.
  const { mock } = vi.spyOn(restApi, 'userSettings');
  gateway.connect();
  await vi.waitFor(() => expect(mock.settledResults[0]?.type).toBe(pull));
}

test('two devices follow each other', async () => {
  await connectAndSettle();
  prefsStore.getState().set({ zoom: 1.2, theme: 'oled' });
  await vi.waitFor(async () => expect(await prefsInAccount()).toMatchObject({ theme: 'oled' }));
  expect(await prefsInAccount()).not.toHaveProperty('zoom');

  // Another tab of this browser has heard of the next change first: what it stores is not what this one knows.
  localStorage.setItem('korva.settingsSync', JSON.stringify({ revs: { [me.user.id]: 1000 } }));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const send = vi.spyOn(restApi, 'putUserSettings');
  await elsewhere({ theme: 'soft', zoom: 0.8 });
  await vi.waitFor(() => expect(theme()).toBe('soft'));
  // The other device sent 0.8, but zoom stays with each device, whatever the account's copy says.
  expect(prefsStore.getState().zoom).toBe(1.2);
  // Lets any send that was planned with a delay happen now: what came from elsewhere must not be
  // sent back.
  vi.advanceTimersByTime(10_000);
  expect(send).not.toHaveBeenCalled();
});

test('a device that comes late takes what is newer, and keeps what was changed meanwhile', async () => {
  await elsewhere({ theme: 'soft', compact: true });
  const answer = await makeTrouble(me, { on: `GET ${SETTINGS}`, hold: true, times: 1 });
  gateway.connect();
  await answer.met();
  // Changed between question and answer: the account's copy doesn't have it, and must not undo it
  // when it comes.
  prefsStore.getState().set({ chatSize: 18 });
  await answer.end();
  await vi.waitFor(() => expect(prefsStore.getState()).toMatchObject({ compact: true, chatSize: 18 }));
  await vi.waitFor(async () =>
    expect(await prefsInAccount()).toMatchObject({ theme: 'soft', compact: true, chatSize: 18 }),
  );
});

test('what can’t be used of the account’s copy leaves the settings here as they are', async () => {
  prefsStore.getState().set({ accent: '#7C8CFF' });
  await elsewhere({ accent: 5, chatSize: 99, theme: 'soft' });
  gateway.connect();
  // The one usable value serves as the sign that the copy has been taken in.
  await vi.waitFor(() => expect(theme()).toBe('soft'));
  // A number is no accent, so the one from here stays. A chat size of 99 is a number, only too
  // large, and becomes 20.
  expect(prefsStore.getState()).toMatchObject({ accent: '#7C8CFF', chatSize: 20 });
});

test('a change from elsewhere is not lost while one of mine is being confirmed', async () => {
  await connectAndSettle();
  const { putUserSettings } = restApi;
  vi.spyOn(restApi, 'putUserSettings').mockImplementationOnce(async (values) => {
    const answer = await putUserSettings(values);
    // Listens before the other device sends, or its news could come too early to be heard.
    const heard = new Promise<void>((resolve) => {
      const stop = gateway.onFrame('user_settings_update', ({ rev }) => {
        // The news of this device's own change has the same `rev` as the answer; only a higher one
        // is the other device's.
        if (rev <= answer.rev) return;
        stop();
        resolve();
      });
    });
    await elsewhere({ theme: 'soft' });
    await heard;
    // Only now does the device learn that its own change was taken, with the newer one already
    // heard.
    return answer;
  });
  changeTheme('oled');
  await vi.waitFor(() => expect(theme()).toBe('soft'));
});

test.each([
  ['just before mine', true],
  ['just after mine', false],
])('another device that sends %s, without knowing of it, takes no change away', async (_, isBefore) => {
  await connectAndSettle();
  // The other device sends this whole copy, with the old theme in it. Taking either side's copy as
  // a whole would lose the theme or `compact`.
  const known = (await prefsInAccount()) as object;
  const { putUserSettings } = restApi;
  vi.spyOn(restApi, 'putUserSettings').mockImplementationOnce(async (values) => {
    if (isBefore) await elsewhere({ ...known, compact: true });
    const answer = await putUserSettings(values);
    if (!isBefore) await elsewhere({ ...known, compact: true });
    // Makes sure that all news is here while the device still waits for its own answer.
    await gateway.caughtUp();
    return answer;
  });
  changeTheme('oled');
  const both = { theme: 'oled', compact: true };
  // The account is waited for, not just read, since it may take another send to bring both changes
  // together.
  await vi.waitFor(async () => expect(await prefsInAccount()).toMatchObject(both));
  expect(prefsStore.getState()).toMatchObject(both);
});

test('a change from elsewhere joins one of mine that is still waiting to be sent', async () => {
  await connectAndSettle();
  const known = await prefsInAccount();
  prefsStore.getState().set({ chatSize: 18 });
  // Carries the old chat size along with the new theme, so the waiting 18 has to be put on top of
  // it.
  await elsewhere({ ...(known as object), theme: 'soft' });
  await vi.waitFor(async () => expect(await prefsInAccount()).toMatchObject({ chatSize: 18 }));
  expect([theme(), await prefsInAccount()]).toMatchObject(['soft', { theme: 'soft' }]);
});

test('nothing is sent before the copy of the account is known', async () => {
  await elsewhere({ theme: 'soft' });
  // Only the first question fails; the one that follows the change is answered.
  await makeTrouble(me, { on: `GET ${SETTINGS}`, status: 503, times: 1 });
  await connectUntil('rejected');
  // The change makes the device ask again first: what is newer there wins over what is merely old here.
  prefsStore.getState().set({ chatSize: 18 });
  await vi.waitFor(async () => expect(await prefsInAccount()).toMatchObject({ chatSize: 18 }));
  // The theme here was never changed by the user, so it must give way and not overwrite `soft` in
  // the account.
  expect(theme()).toBe('soft');
  expect(await prefsInAccount()).toMatchObject({ theme: 'soft' });
});

test('what is changed right before signing out stays in the account, and is not the next person’s', async () => {
  await connectAndSettle();
  notifyStore.getState().set({ keywords: ['sürpriz'] });
  // Has to come while the token is still set and the stores are still full; the lines after it
  // take both away.
  sendLastChanges();
  gateway.disconnect();
  apiConfig.token = null;
  emptyAccountData();
  // `me` is still the first person here and the request carries their own token, so the page's
  // missing one doesn't matter.
  await vi.waitFor(async () =>
    expect((await account()).values['korva.notify']).toMatchObject({ keywords: ['sürpriz'] }),
  );
  me = await signUp();
  apiConfig.token = me.token;
  // Once the second person's preferences are in the account, the first copy has gone out, and
  // keywords left behind would have gone with it.
  await connectAndSettle();
  expect((await account()).values['korva.notify']).toMatchObject({ keywords: [] });
  expect(notifyStore.getState().keywords).toEqual([]);
});

test('what isn’t in the account is kept for each person who uses the device', async () => {
  const signIn = async (session: Session) => {
    // The order of a real change of user: connection closed, stores emptied, and only then the
    // next token.
    gateway.disconnect();
    emptyAccountData();
    apiConfig.token = session.token;
    // Gives `connectUntil` a new spy; on the old one, the first result would be the previous
    // person's.
    vi.restoreAllMocks();
    await connectUntil('fulfilled');
  };
  const ayse = me;
  await signIn(ayse);
  // From here on the first person's changes stay out of the account, so only the device can bring
  // them back.
  setSettingsSyncEnabled(false);
  notifyStore.getState().set({ keywords: ['sürpriz'] });
  changeTheme('oled');

  const can = await signUp();
  await signIn(can);
  // The switch belongs to the person as well: off for the first, on again for the second.
  expect([notifyStore.getState().keywords, theme(), settingsSyncStore.getState().enabled]).toEqual([
    [],
    'graphite',
    true,
  ]);
  notifyStore.getState().set({ keywords: ['okey'] });
  // Waits until the second person's keywords are really in use and sent, so that the return has
  // something to mix up.
  await vi.waitFor(async () => {
    const { values } = (await as(can.token, `GET ${SETTINGS}`)) as SettingsCopy;
    expect(values['korva.notify']).toMatchObject({ keywords: ['okey'] });
  });

  await signIn(ayse);
  expect([notifyStore.getState().keywords, theme(), settingsSyncStore.getState().enabled]).toEqual([
    ['sürpriz'],
    'oled',
    false,
  ]);
});

test('switched off in any window, only what is always shared goes out, and the windows follow each other', async () => {
  // A `storage` event goes only to other documents of the same origin. A write from this page
  // would not be heard here, so the frame plays the second window.
  const other = document.body.appendChild(document.createElement('iframe'));
  const storage = other.contentWindow!.localStorage;
  storage.setItem('korva.settingsSync', JSON.stringify({ enabled: false }));
  await vi.waitFor(() => expect(settingsSyncStore.getState().enabled).toBe(false));
  storage.setItem('korva.notify', JSON.stringify({ keywords: ['okey'] }));
  await vi.waitFor(() => expect(notifyStore.getState().keywords).toEqual(['okey']));
  other.remove();
  // Even with sync off the device asks for the account's copy, and nothing may be sent before that
  // is known.
  await connectUntil('fulfilled');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const send = vi.spyOn(restApi, 'putUserSettings');
  changeTheme('oled');
  vi.advanceTimersByTime(10_000);
  // Other groups may still go out, as some are shared regardless of the switch; only the
  // preferences must not.
  expect(send.mock.calls.filter(([values]) => 'korva.prefs' in values)).toEqual([]);
  // The waiting below is for real answers again, and the next send should run on real time.
  vi.useRealTimers();
  setSettingsSyncEnabled(true);
  // What was changed while sync was off is made up for, without another change by the user.
  await vi.waitFor(async () => expect(await prefsInAccount()).toMatchObject({ theme: 'oled' }));
});

describe('files', () => {
  // Leaves out `version` and `exported_at`, which reading a file doesn't ask for.
  const file = (values: object) => JSON.stringify({ app: 'KORVA', kind: 'settings', values });

  // The first text is one character over 256 × 1024. The fourth has only a device field, and the
  // last only fields that are null or hold one, so nothing remains to be taken in either.
  test.each([
    ['x'.repeat(262_145), 'Dosya çok büyük (en çok 256 KB).'],
    ['{', 'Dosya okunamadı: geçerli bir JSON değil.'],
    ['{"app":"BAŞKA","kind":"settings","values":{}}', 'Bu bir KORVA ayar dosyası değil.'],
    [file({ 'korva.audio': { inputDeviceId: 'x' } }), 'Dosyada bu sürümün tanıdığı bir ayar yok.'],
    [
      file({ 'korva.prefs': { theme: null, quickReactions: ['a', null] } }),
      'Dosyada bu sürümün tanıdığı bir ayar yok.',
    ],
  ])('refused: %.40s', (text, message) => {
    expect(() => parseSettingsImport(text)).toThrow(message);
  });

  test('what was exported comes back; foreign fields and wrong types do not', () => {
    changeTheme('oled');
    const exported = buildSettingsExport();
    expect(exported.values['korva.prefs']).not.toHaveProperty('zoom');
    // Moves away from what was exported, so that the theme has something to bring back and zoom
    // something to keep.
    prefsStore.getState().set({ theme: 'soft', zoom: 1.3 });
    const values = {
      'korva.prefs': {
        ...exported.values['korva.prefs'],
        chatSize: '15',
        quickReactions: [''],
        zoom: 2,
        later: 1,
      },
    };
    const found = parseSettingsImport(file(values));
    // Only the theme counts. `'15'` is a text where a number belongs, `['']` is a list but not
    // usable, zoom belongs to the device, and `later` doesn't exist here.
    expect(found.groups).toMatchObject([{ key: 'korva.prefs', changed: 1 }]);
    applySettingsImport(found);
    expect(prefsStore.getState()).toMatchObject({ theme: 'oled', chatSize: 15, zoom: 1.3 });
    expect(prefsStore.getState()).not.toHaveProperty('later');
  });

  test('what a setting lacks inside is as usual', () => {
    // Says nothing of the days, which have to come from the usual settings.
    const quiet = { enabled: true };
    applySettingsImport(
      parseSettingsImport(file({ 'korva.notify': { quiet }, 'korva.prefs': { sounds: { voice: false } } })),
    );
    expect(notifyStore.getState().quiet).toMatchObject({ enabled: true, days: { length: 7 } });
    // `voice` comes from the file; the other two weren't named there and stay on.
    expect(prefsStore.getState().sounds).toEqual({ voice: false, self: true, stream: true });
  });
});
