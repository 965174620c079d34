/*
 * Exercises the settings screen in a real browser, plus `searchSections` on its own with a small
 * table of queries. The `Screen` component below stands in for an app page: it owns the open flag,
 * the current page, the typed text and what lies above, and passes them to the frame. A non-empty
 * text makes the bar dirty, and from then on the frame refuses to leave until the text is emptied
 * by saving or resetting. The tests drive this through clicks and keys and read the outcome from
 * headings, focus and the `done` list.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { goToPlace } from '../../core/store/index.ts';
import { Menu, Modal } from '../kit/index.ts';
import '../theme/theme.css';
import { SettingsFrame, SettingsHeader, type SettingsNavGroup, UnsavedBar } from './index.ts';
import { searchSections } from './sections.ts';

/**
 * Filled by the "Çıkış yap" entry, which is an action and not a page, so an empty list proves that
 * it didn't run.
 */
const done: string[] = [];

const groups: SettingsNavGroup[] = [
  {
    title: 'Uygulama',
    items: [
      { id: 'look', label: 'Görünüm', keywords: 'tema IŞIK' },
      { id: 'chat', label: 'Sohbet' },
    ],
  },
  { items: [{ id: 'leave', label: 'Çıkış yap', danger: true, onSelect: () => done.push('left') }] },
];

/**
 * The blank query is trimmed to an empty string, which every entry includes, so all three are
 * found. 'UYGULAMA' finds both entries of the first group because the title is searched along with
 * each label.
 */
const searches: [what: string, query: string, found: string[]][] = [
  ['letters without their marks', 'gorunum', ['look']],
  ['a keyword in any case', ' ışık ', ['look']],
  ['the title of a group', 'UYGULAMA', ['look', 'chat']],
  ['only blanks', '  ', ['look', 'chat', 'leave']],
  ['nothing', 'yok', []],
];

test.each(searches)('the search finds by %s', (_, query, found) => {
  // Flattened to ids, so this checks which entries are found and their order, not how they are
  // grouped.
  expect(searchSections(groups, query).flatMap(({ items }) => items.map(({ id }) => id))).toEqual(found);
});

/** A settings screen with a field on its first page that can be changed and saved. */
function Screen() {
  // The state lives out here, so it outlasts the closing of the frame: after "open" the same page
  // is still the current one.
  const [open, setOpen] = useState(true);
  const [current, setCurrent] = useState('look');
  const [text, setText] = useState('');
  const [above, setAbove] = useState<string>();
  return (
    <>
      <button onClick={() => setOpen(true)}>open</button>
      <SettingsFrame
        open={open}
        label="Ayarlar"
        onClose={() => setOpen(false)}
        groups={groups}
        current={current}
        onSelect={setCurrent}
        searchable
        header={(select) => <button onClick={() => select('chat')}>shortcut</button>}
      >
        <SettingsHeader>{current}</SettingsHeader>
        {current === 'look' && (
          <>
            <input aria-label="field" value={text} onChange={(event) => setText(event.target.value)} />
            <button onClick={() => setAbove('menu')}>menu</button>
            <button onClick={() => setAbove('dialog')}>dialog</button>
            <button onClick={() => setAbove('layer')}>layer</button>
            {above === 'layer' && <p data-esc-layer>layer</p>}
            <UnsavedBar dirty={text !== ''} onReset={() => setText('')} onSave={() => setText('')} />
          </>
        )}
      </SettingsFrame>
      {above === 'menu' && (
        <Menu
          anchor={{ x: 9, y: 9 }}
          onClose={() => setAbove(undefined)}
          items={[{ label: 'item', onSelect() {} }]}
        />
      )}
      <Modal open={above === 'dialog'} title="dialog" onClose={() => setAbove(undefined)} />
    </>
  );
}

const press = (keys: string) => userEvent.keyboard(keys);
/**
 * A string name has to match in full: 'Ayarlar: kapat' doesn't find the button 'Ayarlar: kapat
 * (Esc)'. It throws when there is no such button or more than one.
 */
const click = (name: string) => userEvent.click(screen.getByRole('button', { name }));
/**
 * The page's h2 shows the id of the current page. Undefined means that no page is on view, because
 * the screen is closed or shows only its list.
 */
const pageTitle = () => screen.queryByRole('heading', { level: 2, name: /^(look|chat)$/ })?.textContent;

beforeEach(async () => {
  // Emptied in place, since the entry in `groups` pushes to this very array.
  done.length = 0;
  await page.viewport(1024, 700);
});
afterEach(async () => {
  // Unmounts before the window is resized, so that no screen is left to react to the new width.
  cleanup();
  await page.viewport(1024, 700);
});

test('a page with unsaved changes is not left in any way, and says so each time', async () => {
  render(<Screen />);
  await userEvent.type(screen.getByLabelText('field'), 'a');
  const bar = screen.getByRole('status');
  expect(bar.textContent).toContain('Kaydedilmemiş değişiklikler var.');

  // Six ways out: another page, an action, the header's own `select`, the close button, Escape and
  // going somewhere in the app.
  const ways = [
    () => click('Sohbet'),
    () => click('Çıkış yap'),
    () => click('shortcut'),
    () => click('Ayarlar: kapat (Esc)'),
    () => press('{Escape}'),
    () => act(async () => expect(goToPlace(null)).toBe(false)),
  ];
  // The bar stays the same element while the text is dirty, so one spy sees each shake. It counts
  // only where the browser doesn't ask for reduced motion, as the bar doesn't animate then.
  const shakes = vi.spyOn(bar, 'animate');
  for (const [before, leave] of ways.entries()) {
    await leave();
    // `before` is the number of refusals so far: the third way has index 2 and must bring the
    // count to 3. The page stays and `done` stays empty.
    expect([pageTitle(), done, shakes.mock.calls.length]).toEqual(['look', [], before + 1]);
  }
  expect(bar.textContent).toContain('Dikkat — kaydedilmemiş değişikliklerin var!');
  // Choosing the page that is already shown loses nothing, so it isn't refused and the count stays
  // at 6.
  await click('Görünüm');
  expect(shakes).toHaveBeenCalledTimes(ways.length);

  // What is changed later begins calmly.
  await click('Değişiklikleri kaydet');
  // After six refusals the bar notes 6 as already seen when it turns dirty again, so 6 - 6 = 0
  // nudges are left and the calm text returns.
  await userEvent.type(screen.getByLabelText('field'), 'b');
  expect(screen.getByRole('status').textContent).toContain('Kaydedilmemiş değişiklikler var.');
  await click('Sıfırla');
  await click('Sohbet');
  expect(pageTitle()).toBe('chat');
  await press('{Escape}');
  expect(pageTitle()).toBeUndefined();

  await click('open');
  await act(async () => expect(goToPlace(null)).toBe(true));
  expect(pageTitle()).toBeUndefined();
});

test('when what had the focus goes, the keys go on beside it', async () => {
  render(<Screen />);
  // The bar comes right after the "layer" button in the page, so Tab goes on to the close button
  // and Shift+Tab back to "layer".
  for (const [key, next] of [
    ['{Tab}', 'Ayarlar: kapat (Esc)'],
    ['{Shift>}{Tab}{/Shift}', 'layer'],
  ] as const) {
    await userEvent.type(screen.getByLabelText('field'), 'a');
    // Enter on the focused button empties the text, which removes the bar together with the button
    // that had the focus.
    screen.getByRole('button', { name: 'Sıfırla' }).focus();
    await press('{Enter}');
    expect(screen.queryByRole('status')).toBeNull();
    await press(key);
    expect(document.activeElement).toBe(screen.getByRole('button', { name: next }));
  }
});

test('Escape closes what lies above first, and empties the search', async () => {
  render(<Screen />);
  for (const above of ['menu', 'dialog', 'layer']) {
    await click(above);
    // The plain layer has no role to wait for.
    if (above !== 'layer') await screen.findByRole(above);
    await press('{Escape}');
    expect([above, pageTitle()]).toEqual([above, 'look']);
  }
  // Replaces the layer, which nothing removes on Escape: while its `data-esc-layer` is in the
  // page, Escape can't close the screen.
  await click('dialog');
  await click('Kapat');

  const search = screen.getByRole<HTMLInputElement>('searchbox');
  await userEvent.type(search, 'yok{Escape}');
  expect([search.value, pageTitle()]).toEqual(['', 'look']);
  await userEvent.type(search, 'sohbet');

  // Being last in the document with `data-screen`, this element counts as the top screen, so
  // Escape passes the settings by until it is removed.
  const other = document.body.appendChild(document.createElement('div'));
  other.dataset.screen = '';
  await click('Sohbet');
  await press('{Escape}');
  expect(pageTitle()).toBe('chat');
  other.remove();
  await press('{Escape}');
  expect(pageTitle()).toBeUndefined();

  // The screen is gone from the page, and still knows what was looked for.
  await click('open');
  expect(screen.getByRole<HTMLInputElement>('searchbox').value).toBe('sohbet');
});

test('Tab stays inside, and the focus returns to where the screen was opened', async () => {
  render(<Screen />);
  // The screen starts open, so it is closed and opened by its button once, to give the focus a
  // place to return to.
  await press('{Escape}');
  await click('open');
  expect(document.activeElement).toHaveAttribute('aria-current', 'page');
  screen.getByText('shortcut').focus();
  // "shortcut" is the first stop and the close button the last, so each step here goes round the
  // end.
  await press('{Shift>}{Tab}{/Shift}');
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Ayarlar: kapat (Esc)');
  await press('{Tab}');
  expect(document.activeElement?.textContent).toBe('shortcut');
  await press('{Escape}');
  expect(document.activeElement?.textContent).toBe('open');
});

test('in a narrow window the list leads to one page at a time', async () => {
  // Set before rendering, so that the screen starts out narrow.
  await page.viewport(360, 700);
  render(<Screen />);
  const title = () => screen.getByRole('heading', { level: 1 }).textContent;
  expect([title(), pageTitle()]).toEqual(['Ayarlar', undefined]);
  await click('Görünüm');
  // The h1 now carries the label of the page, where the list had the label of the whole screen.
  expect([title(), pageTitle()]).toEqual(['Görünüm', 'look']);
  await userEvent.type(screen.getByLabelText('field'), 'a');
  // The way back to the list is guarded too: with 'a' in the field, the page stays.
  await click('Bölümlere dön');
  expect(pageTitle()).toBe('look');
  await click('Sıfırla');
  await click('Bölümlere dön');
  expect([title(), pageTitle()]).toEqual(['Ayarlar', undefined]);

  await click('Sohbet');
  await click('Ayarlar: kapat');
  await click('open');
  // `current` is still 'chat' here, yet a reopened screen begins with its list.
  expect([title(), pageTitle()]).toEqual(['Ayarlar', undefined]);
});
