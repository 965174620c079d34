/*
 * Runs the whole picker in a real browser page, from the button that opens it to the emoji or GIF
 * that comes out. The tests fill the shared stores, act through clicks and keys, and read the
 * result from labels, focus and the callbacks. Since the stores outlive a test, they are emptied
 * after each one. The GIF test alone opens a chat, whose user carries the prepared answers of the
 * server.
 */
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { makeTrouble } from '../../../../tests/pages.ts';
import type { Emoji, GifPage } from '../../../domain/records.ts';
import { customEmojiStore } from '../../core/caches/index.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { emojiToken } from '../../core/tokens/index.ts';
import { Modal } from '../../shell/kit/index.ts';
import { leaveChat, openChat } from '../composer/chat-for-tests.ts';
import { pushRecentEmoji, recentEmojiStore } from '../reactions/recent-emoji.ts';
import { EmojiPicker } from './EmojiPicker.tsx';
import { gifOfferStore } from './gif-offer.ts';
import { searchEmoji } from './pickable-emoji.ts';

/**
 * The place should be one digit: 1 gives an id of 32 characters, 12 would give 64.
 */
const ownEmoji = (name: string, place: number): Emoji => ({
  id: String(place).repeat(32),
  name,
  animated: false,
  server_id: null,
  owner_id: 'me',
  created_by: 'me',
});

// Sets the wide window again, as one test below makes it narrow.
beforeEach(() => page.viewport(1000, 700));
afterEach(() => {
  cleanup();
  customEmojiStore.setState({ list: [] });
  recentEmojiStore.setState({ list: [] });
  gifOfferStore.setState({ gifs: false });
  prefsStore.getState().set({ skinTone: 0 });
});

/** A button with the picker that it opens, as everywhere. */
function Opener({ onPick = () => {}, onGif }: { onPick?(emoji: string): void; onGif?(url: string): void }) {
  // Null means closed. The clicked button itself is the anchor, and closing unmounts the picker,
  // so each opening starts with fresh state.
  const [anchor, setAnchor] = useState<Element | null>(null);
  return (
    <>
      <button type="button" onClick={({ currentTarget }) => setAnchor(currentTarget)}>
        aç
      </button>
      {anchor && (
        <EmojiPicker anchor={anchor} onPick={onPick} onGif={onGif} onClose={() => setAnchor(null)} />
      )}
    </>
  );
}

const open = () => userEvent.click(screen.getByRole('button', { name: 'aç' }));
const picker = () => within(screen.getByRole('dialog', { name: 'Emoji seç' }));
/**
 * The labels in the order of the page, which is how the tests check the sorting.
 */
const inGrid = () =>
  [...document.querySelectorAll('.emoji-grid button')].map((button) => button.getAttribute('aria-label'));

// For "ates" my own emoji of that name precedes "kamp_ates", though it is second in the group, and
// the standard one ends the list. "KAMP" shows that case doesn't matter.
test.each([
  ['ates', ['ates', 'kamp_ates', 'ates']],
  ['KAMP', ['kamp_ates']],
  ['thumbsup', ['thumbsup']],
  ['yok böyle bir şey', []],
])('the search for %j finds %j', (words, names) => {
  const groups = [{ id: 'mine', label: '', emojis: [ownEmoji('kamp_ates', 1), ownEmoji('ates', 2)] }];
  expect(searchEmoji(words, groups, 3).map(({ name }) => name)).toEqual(names);
});

test('what was used last is at hand, under its new name and only while it can be used', async () => {
  const [kedi, gone] = [ownEmoji('kedi', 1), ownEmoji('gitti', 2)];
  // The last one pushed comes first in the grid. The second custom emoji never gets into
  // customEmojiStore, so it is dropped there.
  for (const value of ['🎉', emojiToken(kedi), emojiToken(gone)]) pushRecentEmoji(value);
  // The same id under another name: the token is looked up by its id, so the grid shows the new
  // name.
  customEmojiStore.setState({ list: [{ ...kedi, name: 'pisi' }] });
  const onPick = vi.fn();
  render(<Opener onPick={onPick} />);
  await open();
  expect(inGrid()).toEqual([':pisi:', '🎉']);
  await userEvent.click(picker().getByRole('button', { name: '🎉' }));
  expect(onPick).toHaveBeenCalledWith('🎉');
  expect(screen.queryByRole('dialog')).toBeNull();
  await open();
  // onPick is a mock that stores nothing, so it is the picker's side that remembers the pick. The
  // new order shows after reopening, as the list is read once per opening.
  expect(inGrid()).toEqual(['🎉', ':pisi:']);
});

test('the keyboard alone finds, tones and picks an emoji, and is then where it was', async () => {
  const onPick = vi.fn();
  render(<Opener onPick={onPick} />);
  act(() => screen.getByRole('button', { name: 'aç' }).focus());
  // Enter opens the picker with the focus in the search field, where the colon is ignored. Down
  // goes to the first result, right to the second, and Enter presses it.
  await userEvent.keyboard('{Enter}:thumbs{ArrowDown}{ArrowRight}{Enter}');
  expect(onPick).toHaveBeenLastCalledWith('👎');
  expect(document.activeElement?.textContent).toBe('aç');

  // From the field, Tab reaches the tone button and Enter opens the row. Two steps right go from
  // tone 0 to 2, each saved on the way, and Enter on the tone already chosen closes the row and
  // returns the focus.
  await userEvent.keyboard('{Enter}{Tab}{Enter}{Tab}{ArrowRight}{ArrowRight}{Enter}');
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Ten rengi: Orta açık');
  // Shift and Tab lead back to the field, where Enter picks the first result without entering the
  // grid, now in the saved tone.
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}thumbs{Enter}');
  expect(onPick).toHaveBeenLastCalledWith('👍🏼');
});

test('over a dialog, Escape and a pick close the picker only', async () => {
  const onClose = vi.fn();
  render(
    <Modal open title="Durum" onClose={onClose}>
      <Opener />
    </Modal>,
  );
  await screen.findByRole('dialog', { name: 'Durum' });
  await open();
  await userEvent.keyboard('{Escape}');
  expect(screen.queryByRole('dialog', { name: 'Emoji seç' })).toBeNull();
  await open();
  // Nothing was used before, so the picker starts with the faces, where this one is.
  await userEvent.click(picker().getByRole('button', { name: '😀' }));
  expect(screen.queryByRole('dialog', { name: 'Emoji seç' })).toBeNull();
  // Covers both ways of closing: neither Escape nor the pick may have reached the dialog beneath.
  expect(onClose).not.toHaveBeenCalled();
});

test('in a narrow window a tap beside it closes it, and reaches nothing else', async () => {
  await page.viewport(360, 740);
  render(<Opener />);
  await open();
  const beside = document.querySelector('.kit-scrim')!;
  // Were it gone with the press, the click would go to what lies below.
  fireEvent.pointerDown(beside);
  expect(beside.isConnected).toBe(true);
  fireEvent.click(beside);
  expect(beside.isConnected).toBe(false);
});

/**
 * Each character of ids becomes one GIF with that id and title. Without an mp4 the tiles draw
 * images; next is the page that follows, or null at the end.
 */
const gifPage = (ids: string, next: number | null): GifPage => ({
  next,
  results: [...ids].map((id) => ({
    id,
    title: id,
    url: `https://gif.test/${id}`,
    preview: { url: 'data:,', mp4: null, width: 100, height: 100 },
  })),
});

test('GIFs come page by page, each once, and again after a failure', async () => {
  const { me } = await openChat();
  gifOfferStore.setState({ gifs: true, gifProvider: 'klipy' });
  const trending = 'GET /api/gifs/trending?page=';
  await makeTrouble(me, { on: `${trending}1`, status: 200, answer: gifPage('ab', 2) });
  // Kept in a variable, because this failure has to be ended before the good answer for the same
  // page can come.
  const failure = await makeTrouble(me, { on: `${trending}2`, status: 503 });
  await makeTrouble(me, { on: `${trending}2`, status: 200, answer: gifPage('bc', null) });
  await makeTrouble(me, {
    on: 'GET /api/gifs/search?q=%c3%a7%61%79&',
    status: 200,
    answer: gifPage('d', null),
  });

  const onGif = vi.fn();
  render(<Opener onGif={onGif} />);
  await open();
  await userEvent.click(picker().getByRole('tab', { name: 'GIF' }));
  // Sorted, since the two columns change the order in the page. A GIF shown twice would show up as
  // a doubled letter.
  const gifs = () =>
    picker()
      .queryAllByRole('button', { name: /^GIF gönder/ })
      .map(({ title }) => title)
      .toSorted()
      .join('');
  // Nobody scrolls here: two tiles leave the end near, so the second page is asked for at once and
  // fails. The first page has to stay.
  const retry = await picker().findByRole('button', { name: 'Tekrar dene' });
  expect(gifs()).toBe('ab');
  await failure.end();
  await userEvent.click(retry);
  // "b" is on both pages and may appear once.
  await vi.waitFor(() => expect(gifs()).toBe('abc'));

  await userEvent.type(picker().getByRole('searchbox', { name: 'GIF ara' }), 'çay');
  // findByRole keeps looking, which bridges the pause before typed words are searched.
  await userEvent.click(await picker().findByRole('button', { name: 'GIF gönder: d' }));
  expect(onGif).toHaveBeenCalledWith('https://gif.test/d');
  leaveChat();
});
