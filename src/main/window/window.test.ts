/*
 * Checks the rules for windows, links, badges and menus against the electron module of the test
 * stage. Tables of cases cover the functions that turn input into a result, such as
 * placeMainWindow, popoutBounds, spotifyUri and checkBadge. Where listeners matter, a bare
 * EventEmitter plays the window or its web contents, or playPage plays the page that sends and
 * hears messages. Some tests go through several states in a row, so the order of their lines
 * counts.
 */
import { EventEmitter } from 'node:events';
import path from 'node:path';
import { app, shell, type BrowserWindow, type WebContents } from 'electron';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { news } from '../host.ts';
import { pageFile } from '../page-server.ts';
import { playPage, freshFolder } from '../testing.ts';
import { checkBadge } from './badge.ts';
import { showContextMenu } from './context-menu.ts';
import { openLink, setupDeepLinks } from './deep-links.ts';
import { keepInside, openExternal, spotifyUri } from './links.ts';
import { initialBounds, placeMainWindow, trackWindow } from './main-window-place.ts';
import { popoutBounds } from './popouts.ts';

// Vitest lifts this above the imports, so the modules under test get this electron as well.
vi.mock('electron', () => import('../../../stage/electron.ts'));

/**
 * Two displays side by side: the second begins where the first ends, at x 1920, and is smaller.
 */
const wide = { x: 0, y: 0, width: 1920, height: 1040 };
const right = { x: 1920, y: 0, width: 1280, height: 700 };

beforeEach(() => void freshFolder());

// A display counts when at least 6400 square pixels of the title strip lie in it. Half outside,
// 220 by 30 are in sight, which is 6600, so the window is moved inside: x is 1920 - 1200 = 720. At
// x 1900 the first display shows just 20 by 40, so the second takes the window and shrinks it to
// fit; without the second, the size is kept and the position dropped. On the small display the
// least height of 580 beats the 500 there are.
test.each([
  ['a first start', undefined, [wide], { width: 1280, height: 820 }],
  ['a small display', undefined, [{ ...wide, width: 1000, height: 500 }], { width: 1000, height: 580 }],
  [
    'the last place',
    { x: 100, y: 50, width: 1200, height: 700 },
    [wide],
    { x: 100, y: 50, width: 1200, height: 700 },
  ],
  [
    'half outside',
    { x: 1700, y: -10, width: 1200, height: 700 },
    [wide],
    { x: 720, y: 0, width: 1200, height: 700 },
  ],
  [
    'the second display',
    { x: 1900, y: 9, width: 1400, height: 900 },
    [wide, right],
    { x: 1920, y: 0, width: 1280, height: 700 },
  ],
  [
    'a display that is gone',
    { x: 1900, y: 9, width: 1400, height: 900 },
    [wide],
    { width: 1400, height: 900 },
  ],
])('the main window opens right for %s', (_, saved, areas, place) =>
  expect(placeMainWindow(saved, areas, areas[0]!)).toEqual(place),
);

test('a maximised window comes back as one, also when it ends in the tray', () => {
  const bounds = { x: 100, y: 50, width: 1200, height: 700 };
  const state = { visible: false, minimized: false, maximized: false };
  const window = Object.assign(new EventEmitter(), {
    isDestroyed: () => false,
    isVisible: () => state.visible,
    isMinimized: () => state.minimized,
    isMaximized: () => state.maximized,
    isFullScreen: () => false,
    getBounds: () => bounds,
    getNormalBounds: () => bounds,
  });
  trackWindow(window as unknown as BrowserWindow, true);
  // Closing saves at once, without the half second of rest, so the file can be read straight away.
  // `state` carries over from one call to the next.
  const savedAs = (next: Partial<typeof state>) => {
    Object.assign(state, next);
    window.emit('close');
    return initialBounds().isMaximized;
  };
  // Not visible, as in the tray: what was given to trackWindow stays.
  expect(savedAs({})).toBe(true);
  expect(savedAs({ visible: true })).toBe(false);
  expect(savedAs({ maximized: true })).toBe(true);
  // Minimised, the window says it isn't maximised, but the true saved before is kept.
  expect(savedAs({ minimized: true, maximized: false })).toBe(true);
});

// The first is 60% of 1920 wide, 1152, and 16:9 makes it 648 high, in the middle. The fourth is
// moved by 3 × 32 = 96. At the edge, 1732 and 932 are pulled back to 1120 and 590 so that the
// whole window fits. With its display gone, it keeps its size and goes to the middle plus the
// step: 560 + 32 = 592.
test.each([
  ['the first ever', null, 0, { x: 384, y: 196, width: 1152, height: 648 }],
  [
    'the fourth',
    { x: 100, y: 100, width: 800, height: 450 },
    96,
    { x: 196, y: 196, width: 800, height: 450 },
  ],
  [
    'the last place at the edge',
    { x: 1700, y: 900, width: 800, height: 450 },
    32,
    { x: 1120, y: 590, width: 800, height: 450 },
  ],
  [
    'a display that is gone',
    { x: 2500, y: 0, width: 800, height: 450 },
    32,
    { x: 592, y: 327, width: 800, height: 450 },
  ],
])('a pop-out opens right for %s', (_, saved, step, place) =>
  expect(popoutBounds(saved, step, [wide], wide)).toEqual(place),
);

// The folder `page-2` is a neighbour whose path also begins with `/page`, so comparing beginnings
// without the separator would let it through. An escape that can't be decoded, such as `%zz`,
// gives no file.
test.each([
  ['app://korva/', '/page/index.html'],
  ['app://korva/assets/a%20b.js?x=1', '/page/assets/a b.js'],
  ['app://korva/%2e%2e%2fpage-2/x', undefined],
  ['app://korva/%2e%2e/%2e%2e/etc/passwd', '/page/etc/passwd'],
  ['app://korva/..%2f..%2fetc/passwd', undefined],
  ['app://korva/%zz', undefined],
])('%s is the file %s', (url, file) =>
  expect(pageFile(url, path.normalize('/page'))).toBe(file && path.normalize(file)),
);

// The language part is skipped. A hyphen in the id, an unknown kind or plain http gives undefined,
// and openExternal then uses the web link.
test.each([
  ['https://open.spotify.com/intl-de/track/4cOd?si=1', 'spotify:track:4cOd'],
  ['https://open.spotify.com/intl-de/', 'spotify:'],
  ['https://open.spotify.com/track/4c-Od', undefined],
  ['https://open.spotify.com/settings/x', undefined],
  ['http://open.spotify.com/track/4cOd', undefined],
])('%s opens in Spotify as %s', (url, uri) => expect(spotifyUri(url)).toBe(uri));

test('opens only the web outside, and Spotify’s links in Spotify where it is installed', () => {
  const opened = vi.spyOn(shell, 'openExternal');
  const track = 'https://open.spotify.com/track/4cOd';
  for (const url of ['mailto:a@b', 'file:///etc/passwd', 'HTTPS://x.org/', track]) openExternal(url);
  // From here on Spotify counts as installed, so the same track opens by its `spotify:` address.
  vi.spyOn(app, 'getApplicationNameForProtocol').mockReturnValue('Spotify');
  openExternal(track);
  expect(opened.mock.calls.flat()).toEqual(['HTTPS://x.org/', track, 'spotify:track:4cOd']);
});

test('the page itself stays, what it embeds may be redirected', () => {
  const webContents = new EventEmitter();
  keepInside({ webContents: webContents as WebContents });
  // True when the page may go there, which means that nobody called `preventDefault`.
  const goes = (event: string, url: string, isMainFrame = true) => {
    const preventDefault = vi.fn();
    webContents.emit(event, { url, isMainFrame, preventDefault });
    return !preventDefault.mock.calls.length;
  };
  expect(goes('will-navigate', 'app://korva/x')).toBe(true);
  expect(goes('will-navigate', 'https://x.org/')).toBe(false);
  // Stopped as well, though openExternal then opens nothing for this scheme.
  expect(goes('will-redirect', 'mailto:a@b')).toBe(false);
  expect(goes('will-redirect', 'https://player.org/', false)).toBe(true);
});

test('a link waits until the page listens, and is delivered once', async () => {
  setupDeepLinks();
  const page = playPage();
  openLink('korva://davet/A');
  // Not a link of the program, so it must not replace the one that waits.
  openLink('https://evil/');
  expect(page.heard('deeplink')).toEqual([]);
  expect(await page.ask('deeplink:pending')).toBe('korva://davet/A');
  // The first answer emptied the store, so a page that asks twice doesn't follow the link twice.
  expect(await page.ask('deeplink:pending')).toBeNull();
  openLink('korva://davet/B');
  expect(page.heard('deeplink')).toEqual([['korva://davet/B']]);
  // The new page hasn't asked yet, so the next link has to wait again.
  news.emit('newPage');
  openLink('korva://davet/C');
  expect(await page.ask('deeplink:pending')).toBe('korva://davet/C');
});

const png = 'data:image/png;base64,AAAA';
// A dot is dropped when there is a count, and 'yes' is not true. An image that isn't a PNG is
// refused, while the rest of the badge still counts.
test.each([
  [
    { count: 12.7, dot: true, label: 'x'.repeat(100), overlay: png },
    { count: 12, dot: false, label: 'x'.repeat(80), overlay: png },
  ],
  [
    { count: -3, dot: true, overlay: 'data:image/svg+xml,x' },
    { count: 0, dot: true, label: '', overlay: null },
  ],
  [
    { count: 1e9, dot: 'yes', label: 5 },
    { count: 9999, dot: false, label: '', overlay: null },
  ],
  [null, { count: 0, dot: false, label: '', overlay: null }],
])('a badge is checked: %j', (received, badge) => expect(checkBadge(received)).toEqual(badge));

describe('the right-click menu', () => {
  const nothing = { misspelledWord: '', dictionarySuggestions: [], isEditable: false, selectionText: ' ' };
  // Cutting is impossible here, yet 'Kes' is expected in a field: the item is disabled, not left
  // out.
  const editFlags = {
    canCut: false,
    canCopy: true,
    canPaste: true,
    canSelectAll: true,
  } as Electron.EditFlags;
  const field = ['Kes', 'Kopyala', 'Yapıştır', 'Tümünü seç'];
  test.each([
    ['nothing', {}, []],
    ['selected text', { selectionText: 'abc' }, ['Kopyala']],
    ['a field', { isEditable: true }, field],
    ['an unknown word', { isEditable: true, misspelledWord: 'qwx' }, ['Öneri yok', 'Sözlüğe ekle', ...field]],
    [
      'a misspelled word',
      { misspelledWord: 'evt', dictionarySuggestions: ['evet', 'et', 'ev', 'evi', 'eve', 'eva'] },
      ['evet', 'et', 'ev', 'evi', 'eve', 'Sözlüğe ekle'],
    ],
  ])('for %s', async (_, clicked, labels) => {
    const { Menu } = await import('electron');
    // The spy outlives a single case, so its calls are cleared; otherwise `calls[0]` would be the
    // menu of an earlier one.
    const build = vi.spyOn(Menu, 'buildFromTemplate').mockClear();
    playPage();
    const { host } = await import('../host.ts');
    showContextMenu(host.win!, { ...nothing, editFlags, ...clicked });
    // Separators have no label and drop out. When no menu is built there is no call, which counts
    // as an empty list.
    expect(build.mock.calls[0]?.[0].flatMap(({ label }) => label ?? []) ?? []).toEqual(labels);
  });
});
