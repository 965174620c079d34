/*
 * Checks what the user gets to see of news: system notices, their wording, the plain preview of a
 * message, and the app's badge. The notice tests put a fake Notification class in place of the
 * system's, which keeps a list of what is on screen, and move a fake clock by hand to get through
 * bursts and waits. The wording, preview and badge tests are mostly tables of input and expected
 * result. The last test follows the badge to the window title and the host.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { Attachment } from '../../../domain/records.ts';
import { user } from '../store/records-for-tests.ts';
import { appBadgeState, applyAppBadge } from './badge.ts';
import {
  clearPendingNotices,
  closeAllNotices,
  closeNoticesFor,
  type DesktopNotice,
  noticeTexts,
  showDesktopNotice,
} from './desktop-notices.ts';
import { messagePreviewText } from './message-preview.ts';
import { notifyStore } from './notify-store.ts';

const author = user('mira', { display_name: 'Mira' });

describe('notices', () => {
  // In the order of appearance. All tests of this group share it, so each must leave it empty for
  // the next.
  const onScreen: FakeNotification[] = [];
  class FakeNotification {
    static permission = 'granted';
    /**
     * In a static field `this` is the class, so asking changes the permission that later reads of
     * `FakeNotification.permission` see.
     */
    static requestPermission = vi.fn(async () => (this.permission = 'granted'));
    onclick?: () => void;
    title: string;
    body: string;
    constructor(title: string, { body }: NotificationOptions) {
      this.title = title;
      this.body = body!;
      onScreen.push(this);
    }
    close() {
      onScreen.splice(onScreen.indexOf(this), 1);
    }
  }
  // The key also makes the title, so `genel` shows as `#genel`; `more` comes last and can replace
  // any field.
  const notice = (key: string, text: string, more: Partial<DesktopNotice> = {}): DesktopNotice => ({
    key,
    text,
    author,
    title: `#${key}`,
    showAuthor: true,
    onClick: () => {},
    ...more,
  });
  const texts = () => onScreen.map(({ title, body }) => `${title} ${body}`);

  beforeEach(() => {
    // Only these are faked: promises still settle by themselves, and `Date` keeps the real time.
    // Advancing by 0 ms gives the asynchronous drawing of the icon its chance to finish.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
    vi.stubGlobal('Notification', FakeNotification);
  });
  afterEach(() => {
    // First, while the fake class and the fake clock are still in place.
    closeAllNotices();
    vi.unstubAllGlobals();
    vi.useRealTimers();
  });

  test('a burst shows its first message at once and its last after 2.5 seconds, each channel for itself', async () => {
    for (const text of ['bir', 'iki', 'üç']) showDesktopNotice(notice('genel', text));
    showDesktopNotice(notice('klipler', 'dört'));
    await vi.advanceTimersByTimeAsync(0);
    expect(texts()).toEqual(['#genel Mira: bir', '#klipler Mira: dört']);
    await vi.advanceTimersByTimeAsync(2500);
    // The later notice replaces the first of its channel and so moves behind `klipler`. Its title
    // counts the whole burst, 3, while its body has only the last text.
    expect(texts()).toEqual(['#klipler Mira: dört', '#genel · 3 yeni mesaj Mira: üç']);
  });

  test('reading a channel closes its notice, and those that wait or are being drawn never show', async () => {
    showDesktopNotice(notice('genel', 'bir'));
    // Closed before any promise could settle, so the notice is still being drawn.
    closeNoticesFor('genel');
    await vi.advanceTimersByTimeAsync(0);
    expect(texts()).toEqual([]);
    showDesktopNotice(notice('genel', 'iki'));
    showDesktopNotice(notice('genel', 'üç'));
    await vi.advanceTimersByTimeAsync(0);
    closeNoticesFor('genel');
    // Longer than the 2.5 seconds of a burst: `üç` would have shown by now if it were still
    // waiting.
    await vi.advanceTimersByTimeAsync(3000);
    expect(texts()).toEqual([]);
  });

  test('coming back to the window leaves what is shown and drops what waits', async () => {
    showDesktopNotice(notice('genel', 'bir'));
    showDesktopNotice(notice('genel', 'iki'));
    await vi.advanceTimersByTimeAsync(0);
    clearPendingNotices();
    await vi.advanceTimersByTimeAsync(3000);
    expect(texts()).toEqual(['#genel Mira: bir']);
  });

  test('a slow picture doesn’t put an old message over a newer one', async () => {
    let answer!: (response: Response) => void;
    // The request stays open until the test calls `answer`, which is set only once the picture is
    // asked for.
    vi.stubGlobal('fetch', () => new Promise((resolve) => (answer = resolve)));
    showDesktopNotice(notice('genel', 'bir', { author: user('ağır', { avatar: 'a' }) }));
    await vi.advanceTimersByTimeAsync(2500);
    showDesktopNotice(notice('genel', 'iki'));
    await vi.advanceTimersByTimeAsync(0);
    // A 404 makes the icon fall back to initials, so the drawing of `bir` does finish, but only
    // after `iki` is on screen. The count of 2 still includes `bir`.
    answer(new Response(null, { status: 404 }));
    await vi.advanceTimersByTimeAsync(10);
    expect(texts()).toEqual(['#genel · 2 yeni mesaj Mira: iki']);
  });

  test('who hasn’t decided yet is asked at the next click, once', async () => {
    FakeNotification.permission = 'default';
    for (const text of ['bir', 'iki']) showDesktopNotice(notice('genel', text));
    expect(FakeNotification.requestPermission).not.toHaveBeenCalled();
    // Two clicks, one for each character, to show that the second doesn't ask again.
    for (const _ of '12') document.body.click();
    await vi.advanceTimersByTimeAsync(0);
    expect(FakeNotification.requestPermission).toHaveBeenCalledOnce();
    expect(texts()).toEqual(['#genel Mira: bir']);
  });

  test('a click opens what it is about; an unwanted notice isn’t shown', async () => {
    const onClick = vi.fn();
    showDesktopNotice(notice('genel', 'bir', { onClick }));
    showDesktopNotice(notice('klipler', 'iki', { stillWanted: () => false }));
    await vi.advanceTimersByTimeAsync(0);
    expect(texts()).toEqual(['#genel Mira: bir']);
    // The click has to do both: call the handler and take the notice off the screen.
    onScreen[0]!.onclick!();
    expect(onClick).toHaveBeenCalledOnce();
    expect(texts()).toEqual([]);
  });
});

// Each row has the content setting, changed fields, the count, then title and body. A count
// appears in the title only above 1, and not for a call. With `name` the text of a message is
// withheld but that of a call is kept; with `none` even the title gives way to the app's name.
// `Mimi` goes before the author's own `Mira`.
test.each([
  ['full', {}, 2, '#genel · 2 yeni mesaj', 'Mimi: selam'],
  ['full', { showAuthor: false }, 1, '#genel', 'selam'],
  ['name', {}, 1, '#genel', 'Mimi: yeni mesaj'],
  ['name', { call: true, showAuthor: false }, 1, '#genel', 'selam'],
  ['none', {}, 2, 'KORVA · 2 yeni mesaj', 'Yeni mesaj'],
  ['none', { call: true }, 2, 'KORVA', 'Gelen arama'],
] as const)('a notice that may tell “%s” %o', (content, more, count, title, body) => {
  const notice = { title: '#genel', text: 'selam', author, authorName: 'Mimi', showAuthor: true, ...more };
  expect(noticeTexts(notice, content, count)).toEqual({ title, body });
});

/**
 * Only the two fields that the preview reads, hence the cast.
 */
const file = (content_type: string): Attachment => ({ content_type, filename: 'a.txt' }) as Attachment;
// Whatever follows the expected text in a row is the type of one attachment each. A spoiler that
// isn't closed hides everything to the end, and `2*3*4` keeps its stars because a digit stands
// before them. Empty lines don't count towards the limit of three. 200 letters become 179 and the
// ellipsis, 180 in all.
test.each([
  ['||katil uşak||', '(sürpriz)'],
  ['son: ||katil', 'son: (sürpriz)'],
  ['```js\nlet a = 1;\n``` ve `b`', 'let a = 1;\n ve b'],
  ['**kalın __ve__ *eğik* ~~yanlış~~** 2*3*4', 'kalın ve eğik yanlış 2*3*4'],
  ['[rehber](<https://ornek.com/a>) <https://ornek.com>', 'rehber https://ornek.com'],
  ['# Başlık\n- süt\n> alıntı', 'Başlık\n• süt\nalıntı'],
  ['1\n\n2\n3\n4', '1\n2\n3 …'],
  ['a'.repeat(200), `${'a'.repeat(179)}…`],
  ['', 'Mesaj gönderdi'],
  ['', 'Bir görsel gönderdi', 'image/png'],
  ['', 'Dosya gönderdi: a.txt', 'text/plain'],
  ['', '2 görsel gönderdi', 'image/png', 'image/gif'],
  ['', '2 dosya gönderdi', 'image/png', 'text/plain'],
])('the preview of %j is %j', (content, expected, ...types) => {
  expect(messagePreviewText({ content, attachments: types.map(file) })).toBe(expected);
});

describe('the badge', () => {
  // One unread channel in server `s`, whose size isn't known, so without a level of its own the
  // server tells only about mentions.
  const marks = {
    mentions: {},
    unread: { genel: true as const },
    dms: {},
    friends: {},
    servers: [],
    details: {},
    knownChannels: { genel: { server_id: 's', name: 'genel' } },
  };
  // A mute lasts while its end is still ahead, so a minute from now counts as muted.
  const later = Date.now() + 60_000;
  const loud = { servers: { s: { level: 'all' as const, mutedUntil: null } } };
  // Unread messages only give a dot, and only where the level is `all` and nothing is muted.
  // Numbers add up from the rest: of the conversations 3, 5 and 7 only the 3 is left, since `b` is
  // muted and `c` is a request. Of the two friendships only the incoming one counts.
  test.each([
    ['unread in a channel that tells all', {}, loud, { count: 0, dot: true }],
    ['unread in one that tells mentions only', {}, {}, { count: 0, dot: false }],
    [
      'unread in a muted server',
      {},
      { servers: { s: { level: 'all', mutedUntil: later } } },
      { count: 0, dot: false },
    ],
    [
      'mentions, also in muted channels',
      { mentions: { genel: 2 } },
      { channels: { genel: later } },
      { count: 2, dot: false },
    ],
    [
      'conversations that are neither muted nor requests',
      {
        dms: {
          a: { id: 'a', unread: 3 },
          b: { id: 'b', unread: 5 },
          c: { id: 'c', unread: 7, request: true },
        },
      },
      { channels: { b: later } },
      { count: 3, dot: false },
    ],
    [
      'requests for friendship',
      { friends: { x: { status: 'incoming' }, y: { status: 'outgoing' } } },
      {},
      { count: 1, dot: false },
    ],
  ])('%s', (_, more, settings, expected) => {
    // The row's settings replace whole fields of the current state, so `servers` and `channels`
    // hold just what the row names.
    const notify = { ...notifyStore.getState(), ...settings };
    expect(appBadgeState({ ...marks, ...more } as never, notify as never)).toEqual(expected);
  });

  test('reaches the title shortened and the host as it is', () => {
    const setBadge = vi.fn();
    vi.stubGlobal('korva', { setBadge });
    // The host may still show what the page before this one told it.
    applyAppBadge({ count: 0, dot: false });
    expect(setBadge).toHaveBeenCalledOnce();
    // Forgets the first call, so that the checks below count from here.
    setBadge.mockClear();
    applyAppBadge({ count: 150, dot: false });
    expect(document.title).toBe('(99+) KORVA');
    expect(setBadge.mock.lastCall![0]).toMatchObject({
      count: 150,
      label: '150 okunmamış bildirim',
      overlay: expect.stringMatching(/^data:image\/png/) as string,
    });
    // The same badge again isn't sent to the host: the count of calls stays at one.
    applyAppBadge({ count: 150, dot: false });
    expect(setBadge).toHaveBeenCalledOnce();
    applyAppBadge({ count: 0, dot: false });
    expect(document.title).toBe('KORVA');
    expect(setBadge.mock.lastCall![0]).toMatchObject({ overlay: null, label: '' });
    vi.unstubAllGlobals();
  });
});
