/*
 * Drives the menus, dialogs, selects and toasts of the kit with real clicks and keys in a browser.
 * Most of the checks ask the same three things: how many layers are still open, what has the
 * focus, and where a popup stands. `MenuButton` supplies an opener with its menu, and the small
 * helpers press keys or read the page. Layers close and give the focus back partly in timers, so
 * such results are polled with `waitFor`; a plain `expect` demands that the result is there at
 * once.
 */
import { cleanup, render, screen, waitFor } from '@testing-library/react';
import { StrictMode, useState } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { setupLateSections } from '../../core/lazy.ts';
import '../theme/theme.css';
import {
  Button,
  latePopup,
  Menu,
  type MenuItemRecord,
  Modal,
  SearchInput,
  SectionErrorBoundary,
  Select,
  Slider,
  Switch,
  ToastHost,
  useAnchor,
} from './index.ts';

// Wide enough for menus at their button; a narrow window has sheets.
beforeEach(() => page.viewport(1000, 700));
// A menu left mounted would be counted by `menus()` in the next test.
afterEach(cleanup);

const press = (keys: string) => userEvent.keyboard(keys);
/**
 * Empty for an input, which has no text content; fields are recognised by their label or by the
 * element instead.
 */
const focusedText = () => document.activeElement?.textContent;
const menus = () => screen.queryAllByRole('menu').length;
/**
 * Ten pixels above the lower edge of the 700 px window. With a dialog open its backdrop lies over
 * the body, and without `force` the click would wait for the body to be on top.
 */
const pressCorner = () => userEvent.click(document.body, { position: { x: 5, y: 690 }, force: true });

function MenuButton({ label, items }: { label: string; items: MenuItemRecord[] }) {
  const { anchor, toggle, close } = useAnchor();
  return (
    <>
      <Button onClick={toggle}>{label}</Button>
      {anchor && <Menu anchor={anchor} onClose={close} items={items} />}
    </>
  );
}

test('a menu stands at its button and in the window; another press on the button closes it, or one elsewhere', async () => {
  render(<MenuButton label="Aç" items={[{ label: 'Bir', onSelect: () => {} }]} />, { wrapper: StrictMode });
  const opener = screen.getByText('Aç');
  await userEvent.click(opener);
  const place = () => {
    const { left, top } = screen.getByRole('menu').getBoundingClientRect();
    return [left, top - opener.getBoundingClientRect().bottom];
  };
  // 6 is `BELOW`, the gap under the button; 8 is `EDGE`, the least distance from the window's side
  // that `keepInside` allows.
  await waitFor(() => expect(place()).toEqual([8, 6]));

  // This press is outside the menu and on its toggle at once. If both acted, the menu would close
  // and open again.
  await userEvent.click(opener);
  expect(menus()).toBe(0);
  await userEvent.click(opener);
  expect(menus()).toBe(1);
  await pressCorner();
  expect(menus()).toBe(0);
});

test('the keyboard of a phone comes and goes without closing a menu; turning the phone closes it', async () => {
  // Any query asked from here on matches, as on a touch device. `narrowMediaQuery` was made when
  // its module loaded and still tells the truth.
  const pointer = vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: true } as MediaQueryList);
  render(<MenuButton label="Aç" items={[{ label: 'Bir', onSelect: () => {} }]} />, { wrapper: StrictMode });
  await userEvent.click(screen.getByText('Aç'));
  // Listens before the size changes, or the event could be missed. Only after it does a menu that
  // is still open prove anything.
  const resized = new Promise((resolve) => window.addEventListener('resize', resolve, { once: true }));
  await page.viewport(1000, 400);
  await resized;
  expect(menus()).toBe(1);
  // Now the width changes too, from 1000 to 400; before, only the height did.
  await page.viewport(400, 1000);
  await waitFor(() => expect(menus()).toBe(0));
  pointer.mockRestore();
});

test('the keys of a menu know the controls of its own rows, and go no further', async () => {
  function Controls() {
    const [term, setTerm] = useState('');
    const [volume, setVolume] = useState(50);
    return (
      <>
        <SearchInput value={term} onChange={setTerm} label="Ara" />
        <Slider value={volume} onChange={setVolume} label="Ses" />
        <Switch checked onChange={() => {}} label="Açık" />
      </>
    );
  }
  const items: MenuItemRecord[] = [
    { kind: 'custom', render: () => <Controls /> },
    { label: 'Bir', onSelect: () => {} },
  ];
  const seen = vi.fn();
  window.addEventListener('keydown', seen);
  render(
    <>
      <MenuButton label="Aç" items={items} />
      <button type="button">Sonraki</button>
    </>,
    { wrapper: StrictMode },
  );
  await userEvent.click(screen.getByText('Aç'));

  // Letters of a row, a blank, Home and End are the field's.
  await press('bi r{Home}x');
  // Home puts the caret before "bi r", so the x lands in front. Had the menu taken Home, the focus
  // would have left the field.
  expect(screen.getByRole<HTMLInputElement>('searchbox').value).toBe('xbi r');
  const slider = screen.getByRole<HTMLInputElement>('slider');
  // The field is not among `menuStops`, so its place is -1 and ArrowDown goes to stop 0, the
  // slider. ArrowRight is left to the slider: 50 becomes 51.
  await press('{ArrowDown}{ArrowRight}');
  expect([document.activeElement, slider.value]).toEqual([slider, '51']);
  // A slider would answer ArrowDown with 50. `moveInMenu` takes the key in the capture phase, so
  // the value stays.
  await press('{ArrowDown}');
  expect([document.activeElement?.role, slider.value]).toEqual(['switch', '51']);
  await press('{ArrowDown}');
  expect(focusedText()).toBe('Bir');

  seen.mockClear();
  // `handleMenuKey` closes the menu but doesn't prevent the default, so the browser still moves
  // the focus on, past the opener.
  await press('{Tab}');
  expect([menus(), focusedText()]).toEqual([0, 'Sonraki']);
  expect(seen).not.toHaveBeenCalled();
  window.removeEventListener('keydown', seen);
});

test('a press reaches only the layer it is meant for', async () => {
  const choose = vi.fn();
  const options = [
    { value: 1, label: 'Bir gün' },
    { value: 7, label: 'Bir hafta' },
  ];
  const select = () => <Select label="Süre" value={1} onChange={choose} options={options} />;
  function Dialogs() {
    // 0 is no dialog, 1 the outer one, 2 both; closing one goes down a single step.
    const [depth, setDepth] = useState(0);
    return (
      <>
        <Button onClick={() => setDepth(1)}>Aç</Button>
        <Modal open={depth > 0} onClose={() => setDepth(0)} title="Dış">
          <MenuButton label="Menü" items={[{ kind: 'custom', render: select }]} />
          <Button onClick={() => setDepth(2)}>Daha</Button>
          <Modal open={depth > 1} onClose={() => setDepth(1)} title="İç">
            <input aria-label="Ad" autoFocus />
          </Modal>
        </Modal>
      </>
    );
  }
  render(<Dialogs />, { wrapper: StrictMode });
  // An open layer can hide the dialogs beneath it from the accessibility tree, and they must be
  // counted as well.
  const dialogs = () => screen.queryAllByRole('dialog', { hidden: true }).length;

  // A choice in a menu, in a menu, in a dialog.
  await userEvent.click(screen.getByText('Aç'));
  await userEvent.click(screen.getByText('Menü'));
  await userEvent.click(screen.getByRole('button', { name: 'Süre: Bir gün' }));
  await userEvent.click(screen.getByText('Bir hafta'));
  expect(choose).toHaveBeenCalledWith(7);
  expect([menus(), dialogs()]).toEqual([1, 1]);
  await press('{Escape}');
  expect([menus(), focusedText()]).toEqual([0, 'Menü']);

  await userEvent.click(screen.getByText('Daha'));
  expect([dialogs(), document.activeElement?.ariaLabel]).toEqual([2, 'Ad']);
  await pressCorner();
  await waitFor(() => expect(dialogs()).toBe(1));
  await waitFor(() => expect(focusedText()).toBe('Daha'));
  await pressCorner();
  await waitFor(() => expect(dialogs()).toBe(0));
  await waitFor(() => expect(focusedText()).toBe('Aç'));
});

test('each step of a tall dialog in a low window begins at its title, with the focus on the button at its end', async () => {
  await page.viewport(720, 450);
  const step = (title: string) => (
    <Modal open onClose={() => {}} title={title} footer={<Button data-autofocus>Tamam</Button>}>
      <div style={{ height: 900 }} />
    </Modal>
  );
  const { rerender } = render(step('Uzun'));
  await waitFor(() => expect(focusedText()).toBe('Tamam'));
  // Focusing the button at the end could still scroll the dialog down a frame later.
  await new Promise(requestAnimationFrame);
  const dialog = screen.getByRole('dialog');
  expect(dialog.scrollTop).toBe(0);
  dialog.scrollTo(0, 300);
  // The same dialog stays open and only its title changes, so that alone has to bring it back to
  // the top.
  rerender(step('Sonraki'));
  expect(dialog.scrollTop).toBe(0);
});

test('what is typed into a dialog that opens goes to the field that asks for it, not to a button before it', async () => {
  render(
    <Modal open onClose={() => {}} title="Kanal oluştur">
      <button type="button">Hazır ad</button>
      <input aria-label="Ad" autoFocus />
    </Modal>,
  );
  const field = await screen.findByRole<HTMLInputElement>('textbox', { name: 'Ad' });
  // `firstStop` would pick the button, which comes first and has no `data-autofocus` rival. Two
  // frames give a late focus move time to show itself.
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  expect(document.activeElement).toBe(field);
});

test('one of thousands is found by its name, wherever the pointer rests', async () => {
  const people = Array.from({ length: 10_000 }, (_, n) => ({ value: n, label: `Kişi ${n}` }));
  const choose = vi.fn();
  render(
    <Modal open onClose={() => {}} title="Devret">
      <Select label="Kim" value={0} options={people} onChange={choose} />
    </Modal>,
  );
  await userEvent.click(screen.getByRole('button', { name: 'Kim: Kişi 0' }));
  const rows = () => screen.queryAllByRole('menuitemradio');
  // Only a part of the 10,000 rows is in the page at a time.
  expect(rows().length).toBeLessThan(100);
  const place = screen.getByRole('menu').getBoundingClientRect();

  await userEvent.hover(rows()[3]!);
  // Capitals, the dotted İ and an S for ş must all match "Kişi". "777" still fits 777 and 7770 to
  // 7779; one more 7 leaves 7777 alone.
  await userEvent.fill(screen.getByRole('searchbox', { name: 'Ara' }), 'KİSİ 777');
  await press('7');
  expect(rows().map(({ textContent }) => textContent)).toEqual(['Kişi 7777']);
  expect(screen.getByRole('menu').getBoundingClientRect()).toEqual(place);
  await press('{Enter}');
  expect(choose).toHaveBeenCalledExactlyOnceWith(7777);
  expect(menus()).toBe(0);
  // `choose` is a mock and the value stays 0, so this text is that of the select's own button.
  expect(focusedText()).toBe('Kişi 0');
});

test('a popup that can’t be loaded says so in a toast, and opens when it is tried again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  setupLateSections(SectionErrorBoundary);
  // Fails on the first call only; the next one delivers the component.
  const load = vi.fn(async () => () => <p>Hazır</p>).mockRejectedValueOnce(new Error('offline'));
  const Popup = latePopup(load);
  const { container } = render(<Popup />);
  render(<ToastHost />);
  await userEvent.click(await screen.findByRole('button', { name: 'Tekrar dene' }));
  expect(await screen.findByText('Hazır')).toBeVisible();
  expect(container).toHaveTextContent(/^Hazır$/);
  // The toast has an infinite duration, so no timer would take it away.
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Tekrar dene' })).toBeNull());
});
