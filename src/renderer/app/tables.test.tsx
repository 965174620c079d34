/*
 * Draws the sample states of the games in a real browser and measures whether controls can be
 * pressed and people told apart. The app is mounted once, with me in a voice channel; showTable
 * then swaps one table after another into it, and outOfReach or hiddenPeople describes what is
 * wrong with the one on show. The two tests over window sizes collect these descriptions before
 * they expect anything, so one run names every table that fails at a size. Viewport and stores
 * carry over from test to test, so a test sets the size it needs first.
 */
import { cleanup, render } from '@testing-library/react';
import { flushSync } from 'react-dom';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { GameKind, GameTable } from '../../domain/records.ts';
import { gameTablesStore } from '../core/games/index.ts';
import { gateway } from '../core/gateway/index.ts';
import { ClientStore, voiceStateKey } from '../core/store/index.ts';
import { atTheTable, member, voiceState } from '../core/store/records-for-tests.ts';
import { prefsStore } from '../core/stores/index.ts';
import { IDLE_VOICE_SESSION, voiceSessionStore } from '../core/voice/index.ts';
import { setupGames } from '../games/index.ts';
import { BOT_NAMES } from '../games/kit/players.ts';
import '../shell/theme/theme.css';
import { TitleBar } from '../shell/titlebar/index.ts';
import { MainLayout } from './MainLayout.tsx';

/** My turns that ask for most room. */
const TURNS: Record<GameKind, readonly string[]> = {
  batak: ['bidding', 'playing'],
  king: ['choosing', 'playing'],
  renk: ['full', 'last'],
  pisti: ['playing'],
  poker: ['playing', 'opening'],
  blackjack: ['betting', 'split'],
  slot: ['won'],
  okey: ['opening'],
  okey_normal: ['playing', 'drawing'],
  emlak: ['roll', 'travel', 'auction', 'offer'],
  amiral: ['placing', 'playing'],
  satranc: ['offered'],
  dama: ['playing'],
  tavla: ['bar'],
  vampir: ['night', 'vote', 'fullNight', 'fullVote'],
  kelime: ['full'],
  ciz: ['choosing', 'drawing', 'guessing'],
};

/**
 * Loaded eagerly, because the lists below are built while the module loads.
 */
const samples = import.meta.glob<{ samples: Record<string, GameTable['state']> }>('../games/*/*/samples.ts', {
  eager: true,
});
const states = Object.entries(samples).flatMap(([file, module]) => {
  // Split at the slashes, the path gives “..”, “games”, a group, the kind and the file, so index 3
  // is the kind. The folder's name has to be a key of TURNS.
  const kind = file.split('/')[3] as GameKind;
  return Object.entries(module.samples).map(([name, state]) => ({ kind, name, state }));
});
/**
 * A name in TURNS that no sample bears is passed over silently, so renaming a sample needs the
 * same change there.
 */
const turns = states.filter(({ kind, name }) => TURNS[kind].includes(name));

/**
 * The order matters: the first is me and the first four are in voice, among them kerem, who
 * streams.
 */
const PEOPLE = ['deniz', 'asya', 'kerem', 'ece', 'selin', 'tuna', 'mira', 'uzun', 'ozan', 'zeynep', 'emre'];

beforeAll(async () => {
  // Nothing that the app sends while it is drawn may leave the test.
  vi.spyOn(gateway, 'send').mockImplementation(() => {});
  setupGames();
  const { details, ...rest } = atTheTable();
  const people = PEOPLE.map((id) => member(id));
  const inVoice = people
    .slice(0, 4)
    .map(({ user }) => voiceState(user.id, { streaming: user.id === 'kerem' }));
  ClientStore.setState({
    ...rest,
    me: people[0]!.user,
    gatewayStatus: 'open',
    details: { masa: { ...details!.masa!, members: people } },
    lastChannel: { masa: 'oda' },
    voiceStates: Object.fromEntries(inVoice.map((state) => [voiceStateKey(state), state])),
  });
  // The channel has to be the one under which showTable files its tables.
  voiceSessionStore.getState().set({ status: 'connected', serverId: 'masa', channelId: 'oda' });
  gameTablesStore.setState({ open: true });
  // Cards lie where they belong at once.
  prefsStore.getState().set({ reduceMotion: true });
  render(
    <div className="flex h-dvh flex-col overflow-hidden">
      <TitleBar />
      <MainLayout />
    </div>,
  );
  // The helpers below take this panel for granted and would fail on null.
  await vi.waitFor(() => expect(document.querySelector('.game-body')).toBeTruthy());
});

// The stores outlive the mounted app, so what was set for it is put back once it is gone.
afterAll(() => {
  cleanup();
  voiceSessionStore.getState().set(IDLE_VOICE_SESSION);
  gameTablesStore.setState({ tables: {}, open: false });
  prefsStore.getState().set({ reduceMotion: false });
});

test.each([
  ['a small laptop', 1366, 610],
  ['a small laptop', 1280, 720],
  ['a large one in a window', 1536, 730],
  ['a large screen', 2560, 1440],
  ['a tablet', 1180, 820],
  ['a tablet', 1024, 768],
  ['half a screen', 960, 1040],
  ['a small window', 800, 600],
  ['a phone', 390, 844],
  ['a small phone', 360, 640],
  ['a phone held sideways', 844, 390],
])('all that I need in my turn can be pressed: %s, %i × %i', async (_, width, height) => {
  await page.viewport(width, height);
  // Every size is measured twice, as a stream beside the table takes room from it.
  for (const watching of [null, 'kerem']) {
    voiceSessionStore.getState().set({ watching });
    await nextPicture();
    const missed: string[] = [];
    for (const { kind, name, state } of turns) {
      await showTable(kind, state);
      const found = outOfReach();
      if (found.length) missed.push(`${kind} ${name}: ${found.join(', ')}`);
    }
    expect(missed, watching ? 'beside a stream' : 'without a stream').toEqual([]);
  }
});

test.each([
  ['a small laptop', 1366, 610, 'kerem'],
  ['a tablet', 1024, 768, null],
  ['half a screen', 960, 1040, 'kerem'],
  ['a small window', 800, 600, null],
  ['a phone', 390, 844, null],
  ['a small phone', 360, 640, null],
  ['a phone held sideways', 844, 390, null],
])('everybody at a table can be told apart: %s, %i × %i', async (_, width, height, watching) => {
  await page.viewport(width, height);
  voiceSessionStore.getState().set({ watching });
  await nextPicture();
  const missed: string[] = [];
  // Goes through all samples and not just my turns, since people have to be recognisable whoever's
  // turn it is.
  for (const { kind, name, state } of states) {
    await showTable(kind, state);
    const found = hiddenPeople();
    if (found.length) missed.push(`${kind} ${name}: ${found.join(', ')}`);
  }
  expect(missed.join('\n')).toBe('');
});

// Measures the zoom in a small window, enlarges the window until the table needs none, and goes
// back. The table has to return to the first value and not keep the one of the larger window.
test('a table that was open before is as large as one that opens in this window', async () => {
  const { state } = turns.find(({ kind }) => kind === 'emlak')!;
  const zoom = () => document.querySelector<HTMLElement>('.game-body .felt')!.style.zoom;
  await page.viewport(1366, 610);
  await nextPicture();
  await showTable('emlak', state);
  // The inline zoom is empty until the table has been measured.
  await vi.waitFor(() => expect(zoom()).not.toBe(''));
  const fresh = zoom();
  await page.viewport(1440, 900);
  await vi.waitFor(() => expect(zoom()).toBe('1'));
  await page.viewport(1366, 610);
  await nextPicture();
  await vi.waitFor(() => expect(zoom()).toBe(fresh));
});

/**
 * Gives each table an id of its own, so no two samples pass for the same table.
 */
let shown = 0;

/** All parts have heard of a new size by then. */
const nextPicture = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));

async function showTable(kind: GameKind, state: GameTable['state']): Promise<void> {
  const panel = document.querySelector('.game-body')!;
  // Taken before the swap, to notice below whether the new kind has changed the panel.
  const width = panel.clientWidth;
  const table = { id: `${++shown}`, kind, created_by: 'deniz', seq: 1, state, deadlineAt: null };
  // Each is drawn anew: what has another size than before it hears of that with the next picture only.
  flushSync(() => gameTablesStore.setState({ tables: {} }));
  // Flushed, so the new table is in the document when the width is read again.
  flushSync(() => gameTablesStore.setState({ tables: { oda: table } }));
  // Some kinds have a broader panel.
  if (panel.clientWidth !== width) await nextPicture();
  // A table that is too high is made smaller once it is measured.
  await Promise.resolve();
}

/** Of a table: what can't be pressed where it is drawn, and cards and tiles that can't be seen. */
function outOfReach(): string[] {
  const body = document.querySelector('.game-body')!;
  // The bar may reach over the felt, so whichever comes first, the felt's bottom or the bar's top,
  // ends the visible part. With the felt down to 600 and the bar from 560, a card with its middle
  // at 570 counts as unseen.
  const bar = body.querySelector('.game-bar, .betting')!.getBoundingClientRect();
  const felt = body.querySelector('.felt')!.getBoundingClientRect();
  // Of the property board's squares only some are to be chosen; the others tell about themselves.
  const controls = [...body.querySelectorAll('button:not(.cell), .selectable, input:not([type="range"])')];
  const pieces = [...body.querySelectorAll('.felt :is(.game-card, .okey-tile)')];
  const boards = [...body.querySelectorAll('.felt :is([role="application"], [role="grid"])')];
  // For cards and tiles the middle is enough, since those in a hand may stick out or be partly
  // covered.
  const isInView = (piece: Element) => {
    const { left, top, width, height } = piece.getBoundingClientRect();
    const [x, y] = [left + width / 2, top + height / 2];
    return x > felt.left && x < felt.right && y > felt.top && y < Math.min(felt.bottom, bar.top);
  };
  // A board has to fit with all four edges, or some of its squares would be lost.
  const isWhole = (board: Element) => {
    const { left, top, right, bottom } = board.getBoundingClientRect();
    return (
      left >= felt.left && right <= felt.right && top >= felt.top && bottom <= Math.min(felt.bottom, bar.top)
    );
  };
  return [
    ...boards.filter((each) => !isWhole(each)),
    // Who may not write now needs no field either.
    ...controls.filter(
      (each) => !each.closest('[data-below], form:has(input:disabled)') && !isReachable(each),
    ),
    ...pieces.filter((each) => !isInView(each)),
  ]
    .filter((each) => each.checkVisibility())
    .map((each) => each.ariaLabel || each.textContent || each.outerHTML.slice(0, 60));
}

/**
 * Taken across and down, these make 25 points, all a tenth or more away from the edges.
 */
const STEPS = [0.1, 0.3, 0.5, 0.7, 0.9];

/**
 * Asks the browser what lies on top at each point. On the felt 5 hits do: a fanned card with just
 * its left fifth uncovered still has the five points at 0.1. In the bar 21 are needed, so the four
 * corner points may miss.
 */
function isReachable(element: Element): boolean {
  // Cards of a fan lie over each other. A button below the table is seen whole, but for the corners of a round one.
  const enough = element.closest('.game-bar, .betting') ? 21 : 5;
  const { left, top, width, height } = element.getBoundingClientRect();
  let hits = 0;
  for (const x of STEPS) {
    for (const y of STEPS) {
      // Outside the window this is null, which no element contains, so what sticks out counts as
      // missed.
      const hit = document.elementFromPoint(left + x * width, top + y * height);
      if (element.contains(hit) && ++hits === enough) return true;
    }
  }
  return false;
}

/**
 * Compared with whole text nodes: a name inside a longer sentence isn't looked at.
 */
const NAMES = new Set<string>([...PEOPLE, ...BOT_NAMES]);
/** What lies over a table may cover it. */
const LAYERS = '.glass, .overlay, .sheet, .burst, [role="dialog"]';
const BARS = '.game-bar, .betting';
/**
 * Marks the finds that are no names; a button over a face isn't reported.
 */
const FACE = 'a face';
/** So much of a line has no letter in it. */
const BLANK = 4;

/** Names and faces that are cut off, under something else, or over each other. Pieces may share a square. */
function hiddenPeople(): string[] {
  const felt = document.querySelector('.game-body .felt')!;
  const texts = document.createTreeWalker(felt, NodeFilter.SHOW_TEXT);
  const found: { what: string; element: Element; box: DOMRect }[] = [];
  while (texts.nextNode()) {
    const text = texts.currentNode;
    if (!NAMES.has(text.textContent!)) continue;
    const line = document.createRange();
    // A range measures the letters themselves, while the element around them may be wider, or
    // narrower where it cuts them off.
    line.selectNodeContents(text);
    found.push({ what: text.textContent!, element: text.parentElement!, box: line.getBoundingClientRect() });
  }
  for (const element of felt.querySelectorAll('.seat .face')) {
    found.push({ what: FACE, element, box: element.getBoundingClientRect() });
  }
  // Who is scrolled out of a list can be scrolled back, so people count when they lie within their
  // scroller, give or take a pixel. Boxes squeezed to a pixel and transparent ones are left out
  // too.
  const people = found.filter(({ element, box }) => {
    const { top, bottom } = scrollerOf(element).getBoundingClientRect();
    const isScrolledTo = box.top >= top - 1 && box.bottom <= bottom + 1;
    return (
      box.width > 1 &&
      isScrolledTo &&
      element.checkVisibility({ visibilityProperty: true, opacityProperty: true })
    );
  });
  return people.flatMap(({ what, element, box }, place) => {
    // Probes three points along the middle of the line. A button that holds the name itself isn't
    // in its way, nor is one of the bar or one on another layer.
    const button = [0.2, 0.5, 0.8]
      .map((x) =>
        document.elementFromPoint(box.left + x * box.width, box.top + box.height / 2)?.closest('button'),
      )
      .find((hit) => hit && !hit.contains(element) && !hit.closest(BARS) && isOnOneLayer(hit, element));
    // Compares with later finds alone, so a pair is reported once and nobody is compared with
    // themselves.
    const over = people
      .slice(place + 1)
      .filter((other) => isOnOneLayer(other.element, element) && doOverlap(other.box, box));
    return [
      ...(isCut(element, box) ? [`${what} is cut off`] : []),
      ...(button && what !== FACE ? [`${what} under “${button.textContent}”`] : []),
      ...over.map((other) => `${what} and ${other.what}`),
    ];
  });
}

/**
 * Two elements outside any layer both give null and so count as being on the same one.
 */
const isOnOneLayer = (a: Element, b: Element) => a.closest(LAYERS) === b.closest(LAYERS);

const doOverlap = (a: DOMRect, b: DOMRect) =>
  Math.min(a.right, b.right) - Math.max(a.left, b.left) > 2 &&
  Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top) > BLANK;

/**
 * Climbs to the nearest ancestor that scrolls vertically, leaving out the element itself. There
 * has to be one: past the root the parent is null and the style can't be read.
 */
function scrollerOf(element: Element): Element {
  const parent = element.parentElement!;
  return ['auto', 'scroll'].includes(getComputedStyle(parent).overflowY) ? parent : scrollerOf(parent);
}

/** By anything that doesn't scroll. */
function isCut(element: Element, { left, right, top, bottom }: DOMRect): boolean {
  const scroller = scrollerOf(element);
  // Looks at the element and its ancestors below the scroller, since each of them may clip.
  for (let box = element; box !== scroller; box = box.parentElement!) {
    // Asking for one axis is enough: visible turns into auto as soon as the other axis hides or
    // scrolls.
    if (getComputedStyle(box).overflowX === 'visible') continue;
    const clip = box.getBoundingClientRect();
    if (left < clip.left - 2 || right > clip.right + 2) return true;
    // More is forgiven here than at the sides, because a line has blank space above and below its
    // letters.
    if (top < clip.top - BLANK || bottom > clip.bottom + BLANK) return true;
  }
  return false;
}
