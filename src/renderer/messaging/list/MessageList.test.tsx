/** The list against the real server: the reader's place, what is new, and nothing drawn without need. */
import { act, cleanup, render, screen } from '@testing-library/react';
import { Profiler } from 'react';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { as, cutConnections, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { Channel, Invite, LinkEmbed, Message, Server, Session } from '../../../domain/records.ts';
import { ApiError, apiConfig, restApi } from '../../core/api/index.ts';
import { loadWhatIsNeededSoon } from '../../core/load-soon.ts';
import { addBlocked } from '../../core/people/index.ts';
import { ClientStore, openChannelIdOf } from '../../core/store/index.ts';
import '../../shell/theme/theme.css';
import { findRow } from '../shared/find-row.ts';
import { jumpToMessage } from '../shared/jump-to-message.ts';
import { distanceToEnd } from './reading-place.ts';
import { TextChannelView } from './TextChannelView.tsx';

await loadWhatIsNeededSoon();
apiConfig.baseUrl = serverUrl;

const store = () => ClientStore.getState();
/**
 * Asks every 10 ms, more often than vitest does by default, so that waiting adds little to each
 * test.
 */
const until = (check: () => void) => vi.waitFor(check, { interval: 10 });
/**
 * Two nested callbacks: the first still runs before the next paint, the second one frame later, so
 * a whole frame with its layout lies in between.
 */
const frames = () => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)));

let ali: Session;
let veli: Session;
let channel: Channel;
let other: Channel;
/**
 * In the order of sending. Only `fill` and the loops in some tests add to it; what is sent with a
 * bare `say` isn't in here, which matters for every index below.
 */
let messages: Message[];

const say = (who: Session, content: string, where = channel): Promise<Message> =>
  as(who.token, `POST /api/channels/${where.id}/messages`, { content }) as Promise<Message>;

beforeEach(async () => {
  // The page counts as focused whatever the browser that runs the tests says; `restoreAllMocks`
  // takes this back after each test.
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  [ali, veli] = [await signUp('ali'), await signUp('veli')];
  const server = (await as(ali.token, 'POST /api/servers', { name: 'Masa', template: 'friends' })) as Server;
  const invite = (await as(ali.token, `POST /api/servers/${server.id}/invites`, {})) as Invite;
  // Veli has to be a member before `say` can write in his name, and joining needs the invite made
  // just before.
  await as(veli.token, 'POST /api/servers/join', { invite_code: invite.code });
  const makeChannel = (name: string) =>
    as(ali.token, `POST /api/servers/${server.id}/channels`, { name, kind: 'text' }) as Promise<Channel>;
  [channel, other] = [await makeChannel('uzun'), await makeChannel('yan')];
  messages = [];
});

afterEach(() => {
  // Unmounts first, so that no view is left to react to the sign-out.
  cleanup();
  store().signOut();
  localStorage.clear();
  vi.restoreAllMocks();
});

async function fill(count: number): Promise<void> {
  // Sent one by one, so that the order is certain. The number is repeated 1, 41, 81, 121 or 161
  // times in turn, which gives rows of different heights: message 3 holds its number 121 times.
  // Counting starts at 0 with each call, so texts can occur twice and only ids tell messages
  // apart.
  for (let n = 0; n < count; n += 1) messages.push(await say(veli, `${n} `.repeat(1 + (n % 5) * 40)));
}

/**
 * Raised by the `Profiler` around the view. It runs on from test to test, so whoever reads it sets
 * it to 0 first.
 */
let commits = 0;

/**
 * Follows the store between the two channels that the tests made; for a third one it keeps showing
 * `channel`.
 */
const OpenChannel = () => (
  <TextChannelView channel={ClientStore(openChannelIdOf) === other.id ? other : channel} />
);

/** Opens the channel as Ali. */
async function open(height = 600): Promise<HTMLElement> {
  // Names the last used server and channel, and has to be in place before the sign-in below.
  localStorage.setItem(
    'korva.last',
    JSON.stringify({ server: channel.server_id, channels: { [channel.server_id]: channel.id } }),
  );
  await store().signIn(ali.token, ali.user);
  await until(() => expect(store().readStatesLoaded).toBe(true));
  render(
    <div style={{ display: 'flex', height, width: 700 }}>
      <Profiler id="view" onRender={() => (commits += 1)}>
        <OpenChannel />
      </Profiler>
    </div>,
  );
  await until(() => expect(store().messages[channel.id]).toMatchObject({ loaded: true, loading: false }));
  // Text is set anew when its font arrives.
  await document.fonts.ready;
  await frames();
  return screen.getByRole('log');
}

const scrollTo = async (list: HTMLElement, top: number) => {
  // A wheel event goes before the move, as with a hand on the mouse. A bare change of `scrollTop`
  // is the other case, which the first test is about.
  list.dispatchEvent(new WheelEvent('wheel'));
  list.scrollTop = top;
  // As when people scroll: nothing gets between the new place and the news of it.
  list.dispatchEvent(new Event('scroll'));
  await frames();
};
/**
 * Measured from the viewport, so equal values before and after mean that the row stood still on
 * the screen. It throws if the row isn't drawn.
 */
const topOf = (id: string) => findRow(id)!.getBoundingClientRect().top;

// The first of all, as long as nobody has touched a list.
test('what the browser’s own search or a screen reader has found stays in view', async () => {
  await fill(40);
  // Everything is read beforehand, so no line for new messages has a say in where the list opens.
  await as(ali.token, `POST /api/channels/${channel.id}/ack`, { message_id: messages.at(-1)!.id });
  const list = await open();
  list.scrollTop = 200;
  await frames();
  expect(list.scrollTop).toBe(200);
});

test('the first visible message stays where it is while older ones come above it', async () => {
  await fill(120);
  const list = await open();
  // What is drawn late of the first page would come together with the next.
  await new Promise((idle) => requestIdleCallback(idle));
  expect(distanceToEnd(list)).toBeLessThan(1);
  // Of 120 messages the first page holds the last 50, from index 70 on. This one has index 74, so
  // it is near the upper edge and four loaded messages are above it.
  const seen = messages.at(-46)!;
  list.dispatchEvent(new WheelEvent('wheel'));
  findRow(seen.id)!.scrollIntoView({ block: 'start' });
  const top = topOf(seen.id);
  // Distinct offsets, measured after each batch of changes and before the next paint. A result of
  // exactly `[0]` shows both that changes were seen and that none of them moved the row.
  const moves = new Set<number>();
  const added: string[] = [];
  const changes = new MutationObserver((records) => {
    moves.add(Math.round(topOf(seen.id) - top));
    const rows = records.flatMap(({ addedNodes }) => [...addedNodes] as HTMLElement[]);
    // Elements without `data-mid`, such as separators, give an empty array and drop out of the
    // list.
    added.push(...rows.flatMap((row) => row.dataset.mid ?? []));
  });
  changes.observe(list, { subtree: true, childList: true });
  // Goes to where the list already is: only the events matter, as they let it notice that it is
  // near the edge.
  await scrollTo(list, list.scrollTop);
  // The second page covers the indexes 20 to 69, so this is its oldest message. Its nearer half
  // starts at 45, and 25 rows later comes 20.
  await until(() => expect(findRow(messages[20]!.id)).not.toBeNull());
  changes.disconnect();
  expect([...moves]).toEqual([0]);
  // A page comes in two halves, so that no picture takes long.
  expect([added[0], added[25]]).toEqual([messages[45]!.id, messages[20]!.id]);
});

test('further up, new messages are counted and not read; my own one leads back to them', async () => {
  await fill(40);
  const list = await open();
  // The list opens at the bottom and the last message gets read; without this wait the later
  // comparison would have no firm start.
  await until(() => expect(store().readStates[channel.id]).toBe(messages.at(-1)!.id));
  await scrollTo(list, 300);
  const top = topOf(messages[10]!.id);
  const news = [await say(veli, 'yeni bir'), await say(veli, 'yeni iki')];
  await until(() => expect(document.querySelector('.list-bar')?.textContent).toContain('2 yeni mesaj'));
  expect(topOf(messages[10]!.id)).toBe(top);
  // Still the last of the 40: neither of the two new messages has been marked as read.
  expect(store().readStates[channel.id]).toBe(messages.at(-1)!.id);

  const mine = await say(ali, 'geldim');
  await until(() => expect(findRow(mine.id)).not.toBeNull());
  await until(() => expect(distanceToEnd(list)).toBeLessThan(1));
  // Reading my own message also covers the two before it, as the read state is a single position.
  await until(() => expect(store().readStates[channel.id]).toBe(mine.id));
  // Back at the bottom, what comes is read as it comes.
  const last = await say(veli, 'hoş geldin');
  await until(() => expect(store().readStates[channel.id]).toBe(last.id));
  expect(store().messages[channel.id]!.unseen).toBe(0);
  expect(news).toHaveLength(2);
});

test('a deleted message moves nobody', async () => {
  await fill(30);
  // Sits right before the message that gets deleted, so afterwards the newest message is one of
  // Ali's. That must not pass for something he has just written, which would take him to the
  // bottom.
  const mine = await say(ali, 'benim');
  const last = await say(veli, 'silinecek');
  const list = await open();
  await scrollTo(list, 200);
  const top = topOf(messages[10]!.id);
  await as(veli.token, `DELETE /api/messages/${last.id}`);
  await until(() => expect(store().messages[channel.id]!.items.at(-1)!.id).toBe(mine.id));
  await frames();
  expect(topOf(messages[10]!.id)).toBe(top);
});

test('what grows or goes above the view moves nobody', async () => {
  const [link, music] = ['https://ornek.example/a', 'https://open.spotify.com/track/a'];
  // Both are replaced as soon as the promises below are made, so they are ready before any row
  // asks. The requests then stay open until the test calls them, which lets it choose the moment
  // at which a row changes its height.
  let answer = (_card: LinkEmbed) => {};
  let refuse = () => {};
  vi.spyOn(restApi, 'linkEmbed').mockReturnValue(new Promise((resolve) => (answer = resolve)));
  vi.spyOn(restApi, 'spotifyEmbed').mockReturnValue(
    new Promise((_, reject) => (refuse = () => reject(new ApiError('x', 'Olmadı', 404)))),
  );
  await fill(5);
  const [withLink, withMusic] = [await say(veli, link), await say(veli, music)];
  await fill(25);
  const list = await open();
  list.dispatchEvent(new WheelEvent('wheel'));
  // The two messages with links aren't in `messages`: indexes 0 to 4 come before them and 5
  // onwards after. Index 6 is thus the second one below them, and with it at the top both links
  // are above the view.
  findRow(messages[6]!.id)!.scrollIntoView({ block: 'start' });
  await frames();
  const top = topOf(messages[6]!.id);
  const heights = () => [withLink, withMusic].map(({ id }) => findRow(id)!.offsetHeight);
  const before = heights();

  answer({ kind: 'link', url: link, title: 'Başlık', description: 'Uzunca. '.repeat(30) });
  await until(() => expect(heights()[0]).toBeGreaterThan(before[0]!));
  await frames();
  // One pixel is allowed for rounding, since heights of text needn't be whole numbers.
  expect(Math.abs(topOf(messages[6]!.id) - top)).toBeLessThanOrEqual(1);
  refuse();
  // A refused card makes the row lower than its placeholder was, so this checks the opposite
  // direction from the first answer.
  await until(() => expect(heights()[1]).toBeLessThan(before[1]!));
  await frames();
  expect(Math.abs(topOf(messages[6]!.id) - top)).toBeLessThanOrEqual(1);
});

test('a list that its first page doesn’t fill gets another: nobody could scroll for it', async () => {
  for (let n = 0; n < 60; n += 1) messages.push(await say(veli, `${n}`));
  // 60 short messages are more than one page of 50, and at this height they leave room. Index 0
  // can only appear if the list asks for a second page without any scrolling.
  await open(3000);
  await until(() => expect(findRow(messages[0]!.id)).not.toBeNull());
});

test('who gets to the edge while the channel is loaded again is given more all the same', async () => {
  await fill(80);
  const list = await open();
  // Deliberately not awaited: the scroll to the top has to happen while this load is still under
  // way.
  const reload = store().loadMessages(channel.id);
  await scrollTo(list, 0);
  await reload;
  await until(() => expect(findRow(messages[0]!.id)).not.toBeNull());
});

test('a lost connection costs nobody their place', async () => {
  await fill(120);
  const list = await open();
  const older = store().messages[channel.id]!.items.length;
  await scrollTo(list, 100);
  // Waits for an older page, so that the reader has more loaded than a fresh load around them
  // brings back.
  await until(() => expect(store().messages[channel.id]!.items.length).toBeGreaterThan(older));
  await frames();
  // The uppermost row that begins inside the view. Rows that aren't drawn are passed over before
  // `topOf` could throw.
  const read = messages.find(({ id }) => findRow(id) && topOf(id) > list.getBoundingClientRect().top)!;
  const top = topOf(read.id);
  // Makes one unseen message, whose count has to survive the new connection.
  await say(veli, 'yeni');
  await until(() => expect(store().messages[channel.id]!.unseen).toBe(1));
  const before = store().messages[channel.id]!.items;
  await cutConnections(ali);
  // What is around the reader is loaded again, and that is less than was there.
  await until(() => expect(store().messages[channel.id]!.items.length).toBeLessThan(before.length));
  await frames();
  expect(Math.abs(topOf(read.id) - top)).toBeLessThanOrEqual(1);
  expect(store().messages[channel.id]!.unseen).toBe(1);
});

test('with a high window and short messages too, and what was missed is counted', async () => {
  for (let n = 0; n < 90; n += 1) messages.push(await say(veli, String(n)));
  await page.viewport(800, 1250);
  // Registered right after the change, so the usual size comes back even if the test fails.
  onTestFinished(() => page.viewport(414, 896));
  const list = await open(1200);
  // The first page hardly fills it.
  await store().loadMessages(channel.id, 'older');
  await frames();
  await scrollTo(list, list.scrollTop - 600);
  const read = messages.find(({ id }) => findRow(id) && topOf(id) > list.getBoundingClientRect().top)!;
  const top = topOf(read.id);
  // Taken before the spy takes its place, so that the mock can call the real one.
  const { gatewayTicket } = restApi;
  // Veli writes before the ticket for the new connection is handed out. His message falls into the
  // gap, so no live event brings it and only loading can make the count 1.
  vi.spyOn(restApi, 'gatewayTicket').mockImplementationOnce(async () => {
    await say(veli, 'kaçan');
    return gatewayTicket();
  });
  const loads = vi.spyOn(restApi, 'messagesAround');
  await cutConnections(ali);
  // The load around the reader has to be over before the place is measured; otherwise the list
  // from before the cut could pass the check.
  await until(() => expect(loads.mock.settledResults[0]?.type).toBe('fulfilled'));
  await until(() => expect(store().messages[channel.id]).toMatchObject({ loading: false, unseen: 1 }));
  await frames();
  expect(Math.abs(topOf(read.id) - top)).toBeLessThanOrEqual(1);
});

test('the way to an answered message isn’t cut short by what is loaded meanwhile', async () => {
  await fill(110);
  const list = await open();
  const goal = store().messages[channel.id]!.items[2]!;
  const reply = (await as(ali.token, `POST /api/channels/${channel.id}/messages`, {
    content: 'şuna bak',
    reply_to_id: goal.id,
  })) as Message;
  await until(() => expect(findRow(reply.id)).not.toBeNull());
  findRow(reply.id)!.querySelector<HTMLElement>('.reply-line')!.click();
  // The whole row has to lie between the edges of the list; being partly visible isn't enough.
  const isInView = () => {
    const [view, row] = [list, findRow(goal.id)!].map((element) => element.getBoundingClientRect());
    return row!.top >= view!.top && row!.bottom <= view!.bottom;
  };
  await until(() => expect(store().messages[channel.id]!.items[0]!.id).not.toBe(goal.id));
  await until(() => expect(isInView()).toBe(true));
  // It stays, whatever else comes.
  await until(() => expect(store().messages[channel.id]).toMatchObject({ loading: false }));
  await frames();
  expect(isInView()).toBe(true);
});

test('opening a channel shows where the new messages begin', async () => {
  await fill(10);
  await as(ali.token, `POST /api/channels/${channel.id}/ack`, { message_id: messages.at(-1)!.id });
  // The first after the read position. With the 30 that follow there are 31 unread messages, which
  // fit into one page, so the line is there from the start.
  const first = await say(veli, 'ilk yeni');
  await fill(30);
  const list = await open();
  const line = await screen.findByRole('separator', { name: 'Yeni mesajlar' });
  expect(line.nextElementSibling).toBe(findRow(first.id));
  expect(Math.round(line.getBoundingClientRect().top - list.getBoundingClientRect().top)).toBe(12);
});

test('more new messages than a page: the bar leads to the first, and one load is enough', async () => {
  await fill(3);
  // Read up to index 2, so 70 are new and the first of them is index 3. The page holds only the
  // last 50, which is why there is no line yet and the bar says `50+`.
  await as(ali.token, `POST /api/channels/${channel.id}/ack`, { message_id: messages[2]!.id });
  await fill(70);
  await open();
  expect(screen.queryByRole('separator', { name: 'Yeni mesajlar' })).toBeNull();
  expect(document.querySelector('.list-bar')?.textContent).toContain('50+\u00a0yeni mesaj');
  const around = vi.spyOn(window, 'fetch');
  const jump = screen.getByRole('button', { name: 'Okunmamışlara atla' });
  // The second click comes before the first has its answer, and must not send another request.
  jump.click();
  jump.click();
  const line = await screen.findByRole('separator', { name: 'Yeni mesajlar' });
  expect(line.nextElementSibling).toBe(findRow(messages[3]!.id));
  expect(around.mock.calls.filter(([url]) => String(url).includes('around='))).toHaveLength(1);
});

test('a jump into the history centres the message, and the way back leads to the present', async () => {
  await fill(130);
  const list = await open();
  // Far outside the first page, which starts at index 80, so the jump has to load messages around
  // its goal.
  const goal = messages[20]!;
  await jumpToMessage(channel.id, goal.id);
  await until(() => expect(findRow(goal.id)?.dataset.flash).toBe(''));
  const box = list.getBoundingClientRect();
  const row = findRow(goal.id)!.getBoundingClientRect();
  expect(Math.abs((row.top + row.bottom) / 2 - (box.top + box.bottom) / 2)).toBeLessThan(2);

  // Comes while the reader is in the past, so the channel turns unread, and only the way back to
  // the present clears that.
  await fill(1);
  await until(() => expect(store().unread).toHaveProperty(channel.id));
  await userEvent.click(screen.getByRole('button', { name: 'Şimdiye atla' }));
  await until(() => expect(findRow(messages.at(-1)!.id)).not.toBeNull());
  await until(() => expect(distanceToEnd(list)).toBeLessThan(1));
  await until(() => expect(screen.queryByText('Şimdiye atla')).toBeNull());
  expect(store().unread).not.toHaveProperty(channel.id);
});

test('a jump into a channel that was open before centres the message, and says that this is the past', async () => {
  await fill(50);
  await open();
  const goal = messages[5]!;
  // Leaves the channel first: its list is unmounted, and the jump has to work with one that has
  // just been built.
  store().selectChannel(other.server_id, other.id);
  await until(() => expect(findRow(goal.id)).toBeNull());
  await jumpToMessage(channel.id, goal.id);
  await screen.findByRole('button', { name: 'Şimdiye atla' });
  const box = screen.getByRole('log').getBoundingClientRect();
  expect(topOf(goal.id)).toBeGreaterThan(box.top);
  expect(topOf(goal.id)).toBeLessThan(box.bottom);
});

test('who goes elsewhere while a message is looked for isn’t taken away from there', async () => {
  await open();
  const goal = await say(veli, 'yan odada', other);
  // A text channel that the server brought with it, besides the two made in `beforeEach`.
  const isThird = ({ id, kind }: Channel) => kind === 'text' && id !== channel.id && id !== other.id;
  const third = store().details[channel.server_id]!.channels.find(isThird)!;
  const holdMessages = () => makeTrouble(ali, { on: `GET /api/channels/${other.id}/messages`, hold: true });
  let answer = await holdMessages();
  const jump = jumpToMessage(other.id, goal.id);
  // Happens while the answer for `other` is held back, so the jump finds its message only after
  // the user has gone.
  store().selectChannel(third.server_id, third.id);
  await answer.end();
  await jump;
  expect(openChannelIdOf(store())).toBe(third.id);

  // Of two the last one counts, whichever is found first.
  answer = await holdMessages();
  const slower = jumpToMessage(other.id, goal.id);
  // The later jump finishes while the slower one is still held. When that one gets its answer at
  // last, it must not take the user to `other`.
  const last = await say(veli, 'burada');
  await jumpToMessage(channel.id, last.id);
  await answer.end();
  await slower;
  expect(openChannelIdOf(store())).toBe(channel.id);
});

test('coming upon my own last message, further down, moves nobody', async () => {
  await fill(90);
  await say(ali, 'benim');
  const list = await open();
  await jumpToMessage(channel.id, messages[10]!.id);
  await until(() => expect(findRow(messages[10]!.id)?.dataset.flash).toBe(''));
  // Set without a wheel event. It brings the reader to the end of the loaded part, where the newer
  // page is asked for.
  list.scrollTop = list.scrollHeight;
  const seen = messages[59]!;
  const top = topOf(seen.id);
  // The last page has come, and it ends with Ali's own message: the case that
  // `useFollowOwnMessages` must not take for a message just written.
  await until(() => expect(store().messages[channel.id]!.hasNewer).toBe(false));
  await frames();
  expect(Math.abs(topOf(seen.id) - top)).toBeLessThanOrEqual(1);
});

test('at the bottom the editor stays in view, also for who has just typed in it', async () => {
  await fill(20);
  await say(ali, 'benim');
  const list = await open();
  await userEvent.click(screen.getByRole('textbox'));
  // Opens the editor for the last own message, types into it, closes it and opens it again, so the
  // row changes its height several times.
  await userEvent.keyboard('{ArrowUp}!{Escape}{ArrowUp}');
  await frames();
  expect(distanceToEnd(list)).toBeLessThan(1);
  // With Shift held, Enter adds lines instead of saving, so the editor grows while the list is at
  // the bottom.
  await userEvent.keyboard('{Shift>}{Enter}{Enter}{Enter}{/Shift}son');
  await frames();
  expect(screen.getByDisplayValue(/son/)).toBe(document.activeElement);
  expect(distanceToEnd(list)).toBeLessThan(1);
});

test('messages of blocked people are folded; a jump to one of them opens the fold', async () => {
  await fill(2);
  await open();
  // Changes the store from outside of React's events; `act` has the folded list drawn before the
  // next line looks at it.
  act(() => addBlocked({ user: veli.user, since: '' }));
  expect(findRow(messages[0]!.id)).toBeNull();
  await jumpToMessage(channel.id, messages[0]!.id);
  await until(() => expect(findRow(messages[0]!.id)?.dataset.flash).toBe(''));
  act(() => screen.getByRole('button', { name: 'Gizle' }).click());
  expect(screen.getByText('2 engellenen mesaj')).toBeDefined();
  expect(findRow(messages[0]!.id)).toBeNull();
});

test('nothing is drawn for a message in another channel', async () => {
  await fill(3);
  await open();
  await frames();
  // Set only after the frames above, so that drawing which belongs to the opening isn't counted.
  commits = 0;
  await say(veli, 'yan odada', other);
  // Without this proof that the message has arrived, zero commits could just mean that the check
  // came too early.
  await until(() => expect(store().unread[other.id]).toBe(true));
  await frames();
  expect(commits).toBe(0);
});

test('messages that failed to load can be asked for again', async () => {
  await fill(1);
  const trouble = await makeTrouble(ali, { on: `GET /api/channels/${channel.id}/messages`, status: 500 });
  localStorage.setItem('korva.last', JSON.stringify({ server: channel.server_id, channels: {} }));
  // Signs in and renders by hand, as `open` waits for messages to be loaded and that can't happen
  // here.
  await store().signIn(ali.token, ali.user);
  render(<TextChannelView channel={channel} />);
  await screen.findByRole('button', { name: 'Tekrar dene' });
  await trouble.end();
  await until(() => {
    // A load that began before the trouble ended may still fail.
    screen.queryByRole('button', { name: 'Tekrar dene' })?.click();
    expect(findRow(messages[0]!.id)).not.toBeNull();
  });
});
