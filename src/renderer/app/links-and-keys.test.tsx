/*
 * Drives deep links and global keys against the real stores and checks what they leave there: the
 * join code, the reset token, who is signed in and the last channel. Each test starts from the
 * records of `atTheTable`. Stores and address are shared by the tests, so both are put back after
 * each one.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, onTestFinished, test } from 'vitest';
import { ClientStore, MEMBERS_VIEW } from '../core/store/index.ts';
import { atTheTable, channel } from '../core/store/records-for-tests.ts';
import { uiStore } from '../core/stores/index.ts';
import { ToastHost } from '../shell/kit/index.ts';
import { handleDeepLink, setupDeepLinks } from './deep-links.ts';
import { setupGlobalKeys } from './global-keys.ts';

/**
 * Read before any test rewrites the address, so that `afterEach` can return to it.
 */
const address = location.href;

beforeEach(() => ClientStore.setState(atTheTable()));
afterEach(() => {
  cleanup();
  history.replaceState(null, '', address);
  ClientStore.getState().signOut();
  uiStore.setState(uiStore.getInitialState());
});

test('a link in the address of the page is opened once, and nothing else of it is lost', () => {
  // Encoded, so that the whole invite stays one value of `link`. Only that parameter is deleted,
  // which leaves `?oda=1` and `#kalan` in place.
  const invite = encodeURIComponent('https://korva.example/davet/abcd2345');
  history.replaceState(null, '', `?oda=1&link=${invite}#kalan`);
  setupDeepLinks();
  expect(uiStore.getState().joinCode).toBe('ABCD2345');
  expect(location.search + location.hash).toBe('?oda=1#kalan');
});

const token = 'a'.repeat(43);
const resetLink = `https://korva.example/sifre/${token}`;

test('a reset link leaves it to who is signed in whether to sign out', async () => {
  render(<ToastHost />);
  handleDeepLink(resetLink);
  const signOut = await screen.findByRole('button', { name: 'Çıkış yap' });
  // Until the button is pressed nothing has happened yet: the session stands and no token is set.
  // The click then does both.
  expect([ClientStore.getState().me?.id, uiStore.getState().resetToken]).toEqual(['ali', null]);
  fireEvent.click(signOut);
  expect([ClientStore.getState().me, uiStore.getState().resetToken]).toEqual([null, token]);
});

// While booting, a null `me` doesn't yet mean signed out, so the token may appear only after
// `booting` turns false.
test('a reset link that starts the page waits until it is known who is signed in', () => {
  ClientStore.setState({ me: null, booting: true });
  handleDeepLink(resetLink);
  expect(uiStore.getState().resetToken).toBeNull();
  ClientStore.setState({ booting: false });
  expect(uiStore.getState().resetToken).toBe(token);
});

test('Alt and an arrow go round the channels that can be read', () => {
  // Removes the key listeners even if an expectation fails, so they can't act in a later test.
  onTestFinished(setupGlobalKeys());
  const after = (key: string, from: string) => {
    ClientStore.setState({ lastChannel: { masa: from } });
    fireEvent.keyDown(window, { key, altKey: true });
    return ClientStore.getState().lastChannel.masa;
  };
  // With genel at 0 and medya at 1, going down from medya gives 2 % 2 = 0, and going up from genel
  // gives -1, which `at` reads as the last.
  expect(after('ArrowDown', 'genel')).toBe('medya');
  expect(after('ArrowDown', 'medya')).toBe('genel');
  expect(after('ArrowUp', 'genel')).toBe('medya');
  // The members view isn't in the list, so the index is -1 and one step down lands on 0.
  expect(after('ArrowDown', MEMBERS_VIEW)).toBe('genel');
  // An open modal makes the key handler return early, so the channel stays as it was.
  const { unmount } = render(<div role="dialog" aria-modal />);
  expect(after('ArrowDown', 'genel')).toBe('genel');
  unmount();

  // As they are listed: the positions begin anew in each category.
  const category = (id: string, position: number) => ({
    id,
    server_id: 'masa',
    name: id,
    position,
    overwrites: [],
  });
  // harita comes second in the array but belongs to the later category, so following the array's
  // order would fail here.
  ClientStore.getState().patchDetail('masa', (server) => ({
    ...server,
    channels: [
      channel('genel'),
      channel('harita', { category_id: 'yol' }),
      channel('kurallar', { category_id: 'oyun' }),
      channel('skor', { category_id: 'oyun', position: 1 }),
    ],
    categories: [category('oyun', 0), category('yol', 1)],
  }));
  // From harita, 3 + 1 = 4 and 4 % 4 = 0 lead back to genel.
  expect(['genel', 'kurallar', 'skor', 'harita'].map((from) => after('ArrowDown', from))).toEqual([
    'kurallar',
    'skor',
    'harita',
    'genel',
  ]);
});
