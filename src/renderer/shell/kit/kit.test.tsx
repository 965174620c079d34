/*
 * Mounts the controls in a real browser and drives them with pointer, touch and keyboard, then
 * checks what a user would notice: the value, the focus, which layers are open and what lies in
 * front. Controls that leave their state to the caller are wrapped in small components that hold
 * it. Confirmations and live presence are fed through the global stores, which live outside React.
 * Menu placement is a plain calculation, so it is tested with numbers and no rendering. Synthetic
 * events are used where exact coordinates or faked time matter, real input where focus and
 * bubbling do.
 */
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { type ReactNode, useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/ui-store.ts';
import '../theme/theme.css';
import {
  Avatar,
  Button,
  ConfirmDialogHost,
  IconButton,
  Menu,
  type MenuItemRecord,
  Modal,
  SearchInput,
  Select,
  Slider,
  toast,
  ToastHost,
  useAnchor,
} from './index.ts';
import { placeMenu } from './menu-placement.ts';

// Queries on `screen` search the whole document, so a tree left mounted would give the next test
// double matches. The clock is put back here rather than in the tooltip test, so that it also
// happens when that test fails halfway.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/**
 * Real key presses go to whatever has the focus, so a test must place the focus before it calls
 * this.
 */
const press = (keys: string) => userEvent.keyboard(keys);
/**
 * Suits buttons and menu rows. An input has no text content, so tests that land on a field compare
 * the element instead.
 */
const focusedText = () => document.activeElement?.textContent;

function Volume() {
  const [value, setValue] = useState(50);
  return <Slider value={value} onChange={setValue} max={200} notch={100} label="Ses" />;
}
/** Two pixels a step, and half a thumb at each end. */
const Wide = ({ children }: { children: ReactNode }) => <div style={{ width: 412 }}>{children}</div>;

// The finger lands 46 pixels in; less the half thumb of 6 that is 40 pixels, or step 20, which a
// tap must give. Moved 40 sideways it is at 80 pixels, step 40. Moved 10 across and 80 down it
// counts as scrolling, and the slider keeps its 50. In the title, `%3$i` prints the third
// argument.
test.each([
  ['scrolls past it', { x: 10, y: 80 }, 50],
  ['moves it sideways', { x: 40, y: 10 }, 40],
  ['taps on it', { x: 0, y: 0 }, 20],
])('a finger that %s leaves a slider at %3$i', (_, way, expected) => {
  const { container } = render(<Volume />, { wrapper: Wide });
  const track = container.querySelector('.korva-range')!;
  const { left, top } = track.getBoundingClientRect();
  const at = (x: number, y: number) => ({
    pointerType: 'touch',
    buttons: 1,
    clientX: left + 46 + x,
    clientY: top + 12 + y,
  });
  fireEvent.pointerDown(track, at(0, 0));
  // A tap sends no move at all, so its value has to come from the press and release alone.
  if (way.x) fireEvent.pointerMove(track, at(way.x, way.y));
  fireEvent.pointerUp(track, at(way.x, way.y));
  expect(screen.getByRole<HTMLInputElement>('slider').valueAsNumber).toBe(expected);
});

test('a slider snaps to its notch while dragged, and only then', async () => {
  const { container } = render(<Volume />, { wrapper: Wide });
  const slider = screen.getByRole<HTMLInputElement>('slider');
  const track = container.querySelector('.korva-range')!;
  const dragTo = (value: number) => {
    // The inverse of the slider's scale: step 96 lies at 6 + 192 = 198 pixels from the left edge.
    const at = (place: number) => ({
      clientX: track.getBoundingClientRect().left + 6 + 2 * place,
      buttons: 1,
    });
    fireEvent.pointerDown(track, at(20));
    fireEvent.pointerMove(track, at(value));
    fireEvent.pointerUp(track);
    return slider.valueAsNumber;
  };
  // Checks both borders of the snapping: 96 and 104, four steps away, go to 100, while 95 and 105
  // stay. Every drag begins at 20, far from the notch.
  expect([95, 96, 104, 105].map(dragTo)).toEqual([95, 100, 100, 105]);

  // Pixel 300 is step 147, so the 100 can't come from the place clicked: a double click returns to
  // the notch. The arrow key then reaches 101, which a drag would have snapped back.
  await userEvent.dblClick(track, { position: { x: 300, y: 12 } });
  expect(slider.value).toBe('100');
  await press('{ArrowRight}');
  expect(slider.value).toBe('101');
});

test('an avatar falls back from the animated picture to the still one to the initials', async () => {
  const user = {
    id: 'u1',
    display_name: 'Mira',
    avatar_color: '#ff6fb5',
    avatar: 'gone',
    avatar_animated: 'gone2',
  };
  const { container, rerender } = render(<Avatar user={user} animate="always" status="online" />);
  const picture = () => container.querySelector('img');
  expect(picture()!.src).toContain('gone2');
  // Both pictures have to fail to load before the initials appear, hence the wait. "Mi" in Turkish
  // capitals is "Mİ" with a dot; capitals of another language would give "MI" and not be found.
  await screen.findByText('Mİ');
  expect(picture()).toBeNull();

  // A new picture is tried again; the live presence beats the given one.
  ClientStore.setState({ presence: { u1: { status: 'idle', custom_status: null } } });
  // The animated picture is still 'gone2', which has already failed, so the new still one is
  // expected directly. Its address is read at once, before it can fail as well.
  rerender(<Avatar user={{ ...user, avatar: 'new' }} status="online" />);
  expect(picture()!.src).toContain('new');
  await waitFor(() => expect(container.querySelector('[data-status="idle"]')).not.toBeNull());
});

const WINDOW = { width: 1000, height: 600 };
const SIZE = { width: 220, height: 200 };

// The results follow from the two sizes above. Below a button there is a gap of 6: 50 + 30 + 6 =
// 86. Aligned to the end, 540 - 220 = 320. Above, 550 - 6 - 200 = 344. A point gets no gap: 590 -
// 200 = 390. Beside a button the gap is 8: 140 + 8 = 148. The window's edge keeps 8 free too: 1000
// - 8 - 220 = 772 and 600 - 8 - 200 = 392.
test.each([
  ['below its button', new DOMRect(100, 50, 40, 30), {}, { left: 100, top: 86, origin: 'left top' }],
  [
    'aligned to the end',
    new DOMRect(500, 50, 40, 30),
    { align: 'end' },
    { left: 320, top: 86, origin: 'right top' },
  ],
  [
    'above it when there is no room',
    new DOMRect(100, 550, 40, 30),
    {},
    { left: 100, top: 344, origin: 'left bottom' },
  ],
  ['up from a point at the edge', { x: 100, y: 590 }, {}, { left: 100, top: 390, origin: 'left bottom' }],
  ['beside it', new DOMRect(100, 50, 40, 30), { side: 'right' }, { left: 148, top: 50, origin: 'left top' }],
  [
    'beside it, up from the edge',
    new DOMRect(500, 500, 40, 30),
    { side: 'left' },
    { left: 272, top: 392, origin: 'right bottom' },
  ],
  ['clear of the right edge', { x: 990, y: 20 }, {}, { left: 772, top: 20, origin: 'left top' }],
] as const)(
  'a menu stands %s',
  (_, anchor, { side, align }: { side?: 'left' | 'right'; align?: 'end' }, place) => {
    expect(placeMenu(anchor, SIZE, WINDOW, side, align)).toEqual(place);
  },
);

/**
 * The usual pairing of `useAnchor` and `Menu`. The menu exists only while there is an anchor, so a
 * missing menu role in the document means it was closed.
 */
function MenuButton({ items }: { items: MenuItemRecord[] }) {
  const { anchor, toggle, close } = useAnchor();
  return (
    <>
      <Button onClick={toggle}>Aç</Button>
      {anchor && <Menu anchor={anchor} onClose={close} items={items} />}
    </>
  );
}

test('a menu by keyboard: arrows, disabled rows, rows that stay open, Escape', async () => {
  const chosen = vi.fn();
  const row = (label: string, rest?: object) => ({ label, onSelect: () => chosen(label), ...rest });
  render(
    <MenuButton
      items={[
        row('Bir'),
        { kind: 'separator' },
        row('İki', { disabled: true }),
        row('Üç', { checked: true, keepOpen: true }),
      ]}
    />,
  );
  const opener = screen.getByText('Aç');
  opener.focus();

  await press('{Enter}');
  expect(focusedText()).toBe('Bir');
  // Up from the first row wraps round to the last, "Üç", which is chosen and stays open. Up again
  // reaches the disabled "İki": it takes the focus, but Enter does nothing there, so one choice is
  // recorded.
  await press('{ArrowUp}{Enter}{ArrowUp}{Enter}');
  expect(focusedText()).toBe('İki');
  expect(chosen.mock.calls).toEqual([['Üç']]);

  await press('{Escape}');
  expect(screen.queryByRole('menu')).toBeNull();
  expect(document.activeElement).toBe(opener);
});

test('a menu by mouse has no chosen row, closes on a press outside, and clicks nothing beneath it', async () => {
  const clickedRow = vi.fn();
  render(
    // oxlint-disable-next-line click-events-have-key-events no-static-element-interactions -- stands for a row of a list
    <div onClick={clickedRow}>
      <MenuButton items={[{ label: 'Bir', onSelect: () => {} }]} />
    </div>,
  );
  await userEvent.click(screen.getByText('Aç'));
  expect(document.activeElement?.role).toBe('menu');
  // The click that opened the menu bubbled to the surrounding row, as it should; it is forgotten
  // here so that only the click on the menu item counts. React hands events up the component tree,
  // so without being stopped that click would reach the row as well.
  clickedRow.mockClear();
  await userEvent.click(screen.getByText('Bir'));
  expect(screen.queryByRole('menu')).toBeNull();
  expect(clickedRow).not.toHaveBeenCalled();

  await userEvent.click(screen.getByText('Aç'));
  await userEvent.click(document.body, { position: { x: 600, y: 300 } });
  expect(screen.queryByRole('menu')).toBeNull();
});

test('Escape closes one layer at a time, the last opened first, and the focus goes back', async () => {
  // `depth` is the number of open dialogs: 1 opens the lower, 2 both, and closing the upper goes
  // back to 1.
  function Dialogs() {
    const [depth, setDepth] = useState(0);
    return (
      <>
        <MenuButton items={[{ label: 'Ayarla', onSelect: () => setDepth(1) }]} />
        <Modal open={depth > 0} onClose={() => setDepth(0)} title="Alt">
          <Button disabled>Bekleyen</Button>
          <Select label="Süre" value={1} onChange={() => {}} options={[{ value: 1, label: 'Kapalı' }]} />
          <Button onClick={() => setDepth(2)}>Daha</Button>
        </Modal>
        <Modal open={depth > 1} onClose={() => setDepth(1)} title="Üst" />
      </>
    );
  }
  render(<Dialogs />);
  // A screen reader hears only the upper one.
  const names = () => screen.queryAllByRole('dialog', { hidden: true }).map((dialog) => dialog.ariaLabel);

  await userEvent.click(screen.getByText('Aç'));
  await userEvent.click(screen.getByText('Ayarla'));
  const select = screen.getByRole('button', { name: 'Süre: Kapalı' });
  // The disabled button comes first in the dialog's content but can't take the focus, so the
  // select gets it.
  await waitFor(() => expect(document.activeElement).toBe(select));

  await press('{Enter}');
  expect(screen.getByRole('menu')).toBeTruthy();
  await press('{Escape}');
  expect(screen.queryByRole('menu')).toBeNull();
  expect(names()).toEqual(['Alt']);

  await userEvent.click(screen.getByText('Daha'));
  expect(names()).toEqual(['Alt', 'Üst']);
  await press('{Escape}');
  await waitFor(() => expect(names()).toEqual(['Alt']));
  await waitFor(() => expect(focusedText()).toBe('Daha'));

  // An emoji picker or a suggestion list closes on its own.
  const layer = document.body.appendChild(document.createElement('div'));
  // An element with this attribute in the document keeps the dialog from answering Escape. Once it
  // is removed, the same key closes the dialog.
  layer.dataset.escLayer = '';
  await press('{Escape}');
  expect(names()).toEqual(['Alt']);
  layer.remove();

  await press('{Escape}');
  await waitFor(() => expect(names()).toEqual([]));
  // The menu row that opened the dialog is long gone, so the focus goes to the button that had
  // opened the menu.
  await waitFor(() => expect(focusedText()).toBe('Aç'));
});

test('Tab stays inside a dialog', async () => {
  render(
    <>
      <button type="button">Dışarı</button>
      <Modal open onClose={() => {}} title="Ad">
        <input aria-label="Ad" />
        <button type="button">Son</button>
      </Modal>
    </>,
  );
  await waitFor(() => expect(document.activeElement).toBe(screen.getByRole('textbox')));
  // From the field, the first Tab reaches "Son" and the second goes round to the close button, not
  // to "Dışarı" outside. Shift and Tab then go round the other way.
  await press('{Tab}{Tab}');
  expect(document.activeElement?.ariaLabel).toBe('Kapat');
  await press('{Shift>}{Tab}{/Shift}');
  expect(focusedText()).toBe('Son');
});

test('the first Escape in a search box clears it, the next one goes on', async () => {
  const seen = vi.fn();
  // Listens in the bubbling phase, so it hears Escape only when the search box lets it through. It
  // sits on the window, which `cleanup` doesn't touch, so the test removes it itself.
  window.addEventListener('keydown', seen);
  function Search() {
    const [term, setTerm] = useState('tema');
    return <SearchInput value={term} onChange={setTerm} label="Ara" />;
  }
  render(<Search />);
  const box = screen.getByRole<HTMLInputElement>('searchbox');
  box.focus();
  await press('{Escape}');
  expect([box.value, seen.mock.calls.length]).toEqual(['', 0]);
  await press('{Escape}');
  expect(seen).toHaveBeenCalledOnce();
  window.removeEventListener('keydown', seen);
});

test('a running confirmation cannot be dismissed, and a failed one can be tried again', async () => {
  render(
    <>
      <ConfirmDialogHost />
      <ToastHost />
    </>,
  );
  // Holds the ends of each attempt's promise, so the test decides when and how it finishes: place
  // 0 is the first press of "Sil", place 1 the retry.
  const ends: { succeed(): void; fail(error: Error): void }[] = [];
  const run = () => new Promise<void>((succeed, fail) => ends.push({ succeed, fail }));
  uiStore.getState().ask({ title: 'Silinsin mi?', action: 'Sil', danger: true, run });

  await userEvent.click(await screen.findByText('Sil'));
  await press('{Escape}');
  await userEvent.click(screen.getByLabelText('Kapat'));
  // That the button is still there shows that neither Escape nor the close button dismissed the
  // dialog.
  expect(screen.getByText<HTMLButtonElement>('Vazgeç').disabled).toBe(true);

  ends[0]!.fail(new Error('offline'));
  await screen.findByText('İşlem yapılamadı.');
  await userEvent.click(screen.getByText('Sil'));
  ends[1]!.succeed();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test('a toast takes no press from what it passes over when it comes and goes', async () => {
  render(
    <>
      <ToastHost />
      <div data-under-toasts style={{ position: 'fixed', inset: 'auto 0 0' }}>
        <button style={{ width: '100%', height: 60 }}>Gönder</button>
      </div>
    </>,
  );
  const { left, top, width, height } = screen.getByText('Gönder').getBoundingClientRect();
  const inFront = new Set<string | null | undefined>();
  // Looks in each frame, from before the toast until after it has gone, at what is in front 40
  // pixels from the button's right end. The set keeps different texts only, so a single entry at
  // the end means that the button was never covered there.
  let frame = requestAnimationFrame(function look() {
    inFront.add(document.elementFromPoint(left + width - 40, top + height / 2)?.textContent);
    frame = requestAnimationFrame(look);
  });
  act(() => void toast('Kopyalandı', { duration: 500 }));
  await screen.findByText('Kopyalandı');
  // The toast's 500 ms and its way out may take longer than the one second that `waitFor` allows
  // by default.
  await waitFor(() => expect(screen.queryByText('Kopyalandı')).toBeNull(), { timeout: 5000 });
  cancelAnimationFrame(frame);
  expect([...inFront]).toEqual(['Gönder']);
});

test('a question whose answer never comes holds up no other', async () => {
  render(<ConfirmDialogHost />);
  const { ask, closeConfirm } = uiStore.getState();
  act(() => ask({ title: 'Silinsin mi?', action: 'Sil', run: () => new Promise(() => {}) }));
  await userEvent.click(await screen.findByText('Sil'));
  // Closes through the store, since the dialog itself refuses while its promise is pending. The
  // second question must then run although the first never settled.
  act(closeConfirm);
  const run = vi.fn(async () => {});
  act(() => ask({ title: 'Çıkılsın mı?', action: 'Çık', run }));
  await userEvent.click(await screen.findByText('Çık'));
  expect(run).toHaveBeenCalledOnce();
});

test('a tooltip waits, and the next one comes at once', () => {
  vi.useFakeTimers();
  render(
    <div style={{ padding: 100 }}>
      <IconButton label="Sustur">1</IconButton>
      <IconButton label="Ayarlar">2</IconButton>
    </div>,
  );
  // Time stands still except here, so each number is the exact wait. The tooltip is absent after
  // 440 ms and present after 450. A neighbour entered 390 ms after the last one was left shows at
  // once; 410 ms after a press the full wait applies again.
  const shownAfter = (ms: number) => {
    act(() => vi.advanceTimersByTime(ms));
    return screen.queryByRole('tooltip')?.textContent;
  };
  const [first, second] = [screen.getByText('1'), screen.getByText('2')];
  fireEvent.pointerEnter(first);
  expect([shownAfter(440), shownAfter(10)]).toEqual([undefined, 'Sustur']);
  fireEvent.pointerLeave(first);
  expect(shownAfter(390)).toBeUndefined();
  fireEvent.pointerEnter(second);
  expect(shownAfter(0)).toBe('Ayarlar');
  fireEvent.pointerDown(second);
  expect(shownAfter(410)).toBeUndefined();
  fireEvent.pointerEnter(first);
  expect(shownAfter(440)).toBeUndefined();
});
