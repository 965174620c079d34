/*
 * Drives the key rows and the shortcut list in a real browser with real key presses, then checks
 * the stores, the focus and the visible text. The tests share the global audio and UI stores,
 * which are put back after each one. Most of them follow one path: press a row's button, type a
 * key, and see where the key ended up. The desktop bridge is replaced by a recording one where its
 * calls matter.
 */
import { cleanup, render, screen, within } from '@testing-library/react';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { recordKorva } from '../../../bridge/recording.ts';
import { bindOf, setupInWindowHotkeys } from '../../core/hotkeys/index.ts';
import { audioStore, uiStore } from '../../core/stores/index.ts';
import { Modal, ToastHost } from '../../shell/kit/index.ts';
import { KeybindSettings } from '../pages/KeybindSettings.tsx';
import { InlineKeybind } from './KeybindRow.tsx';
import { ShortcutsDialogHost } from './ShortcutsDialogHost.tsx';

// Unmounts first, so that the rows take their window listeners with them before the stores go back
// to their initial state.
afterEach(() => {
  cleanup();
  audioStore.setState(audioStore.getInitialState());
  uiStore.setState(uiStore.getInitialState());
});

const button = (name: string | RegExp) => screen.getByRole('button', { name });
const click = (name: string | RegExp) => userEvent.click(button(name));
/**
 * Reads the current keys in the order of the ids, with an empty string for an action that has
 * none.
 */
const binds = (...ids: string[]) => ids.map((id) => bindOf(id));

test('only the row that listens takes the key, and nothing else does', async () => {
  onTestFinished(setupInWindowHotkeys());
  render(<KeybindSettings />);
  await click(/^Kamerayı aç.* ata$/);
  // The second row begins to listen without the first being cancelled. One waiting text must
  // remain, and the camera must stay unassigned.
  await click(/^Ses kanalından ayrıl .* ata$/);
  expect(screen.getAllByText('Bekleniyor…')).toHaveLength(1);
  await userEvent.keyboard('{Control>}{Alt>},{/Alt}{/Control}');
  expect(binds('camera', 'leave')).toEqual(['', 'CommandOrControl+Alt+,']);

  // The settings shortcut is recorded onto its own action. The first press goes to the row and
  // opens nothing; the second, after listening has ended, opens the settings.
  await click(/^Ayarları aç .* değiştir$/);
  await userEvent.keyboard('{Control>},{/Control}');
  expect(uiStore.getState().settings).toBeNull();
  await userEvent.keyboard('{Control>},{/Control}');
  expect(uiStore.getState().settings).not.toBeNull();
});

test('a row works with the keys alone, and Escape ends only its listening', async () => {
  const close = vi.fn();
  render(
    <Modal open title="Kurulum" onClose={close}>
      <InlineKeybind id="ptm" title="Sus" />
    </Modal>,
  );
  const change = await screen.findByRole('button', { name: 'Bas-sustur kısayolunu ata' });
  change.focus();
  // Held on for a moment, as keys are.
  await userEvent.keyboard('{Enter>3/}');
  expect(bindOf('ptm')).toBe('');
  // The first Escape ends the listening, and its repeats must not reach the dialog, or it would
  // close.
  await userEvent.keyboard('{Escape>3/}');
  expect(screen.queryByText('Bekleniyor…')).toBeNull();
  expect(close).not.toHaveBeenCalled();

  await userEvent.keyboard('{Enter}');
  // Space is recorded on the first keydown. Its repeats and its release are swallowed, as they
  // would otherwise press the focused button and start listening again.
  await userEvent.keyboard('[Space>3/]');
  expect(bindOf('ptm')).toBe('Space');
  expect(screen.queryByText('Bekleniyor…')).toBeNull();
  await click('Kısayolu temizle');
  expect(document.activeElement).toBe(change);
  await userEvent.keyboard('{Escape}');
  expect(close).toHaveBeenCalledOnce();
});

test('a key that another action has comes here when the user says so', async () => {
  render(<KeybindSettings />);
  await click(/^Kamerayı aç.* ata$/);
  await userEvent.keyboard('{Control>}{Shift>}m{/Shift}{/Control}');
  screen.getByText('Ctrl+Shift+M “Sustur / mikrofonu aç” için kullanılıyor. Buraya taşınsın mı?');
  await click('Vazgeç');
  expect(binds('mute', 'camera')).toEqual(['CommandOrControl+Shift+M', '']);

  // Enter works at once because giving up the move put the focus back on the main button. Escape
  // then drops the second offer without moving the key.
  await userEvent.keyboard('{Enter}{Control>}{Shift>}m{/Shift}{/Control}{Escape}');
  expect(screen.queryByText(/Buraya taşınsın mı/)).toBeNull();
  await userEvent.keyboard('{Enter}{Control>}{Shift>}m{/Shift}{/Control}');
  await click('Taşı');
  expect(binds('mute', 'camera')).toEqual(['', 'CommandOrControl+Shift+M']);
});

test('push-to-talk, which always has a key, doesn’t share it', async () => {
  render(<KeybindSettings />);
  await click('Bas-sustur kısayolunu ata');
  await userEvent.keyboard('v');
  screen.getByText('Atanamaz: “bas-konuş” için kullanılıyor');
  // No new click is needed: a refused key leaves the row listening.
  await userEvent.keyboard('b');
  expect(binds('ptt', 'ptm')).toEqual(['KeyV', 'KeyB']);

  // Push-to-talk moves to N, and the other action then takes N from it. Instead of ending up
  // empty, push-to-talk reads as V again.
  await click('Bas-konuş kısayolunu değiştir');
  await userEvent.keyboard('n');
  await click('Bas-sustur kısayolunu değiştir');
  await userEvent.keyboard('n');
  await click('Taşı');
  expect(binds('ptt', 'ptm')).toEqual(['KeyV', 'KeyN']);
});

test('the desktop program lets go of its keys meanwhile, and says which one it can’t have', async () => {
  const desktop = recordKorva();
  onTestFinished(desktop.remove);
  // Makes the host report the key of `leave` as taken, which should show both as a toast and in
  // the row.
  Object.assign(window.korva!, {
    setHotkeys: async () => ({ holdGlobal: true, status: { leave: 'taken' } }),
  });
  render(
    <>
      <KeybindSettings />
      <ToastHost />
    </>,
  );
  await click(/^Ses kanalından ayrıl .* ata$/);
  expect(desktop.calls('pauseHotkeys')).toEqual([[true]]);
  await userEvent.keyboard('{F9}');
  await screen.findByText('Kısayol kaydedilemedi');
  // One pause and one resume, in that order: the host gets its keys back when the listening ends.
  expect(desktop.calls('pauseHotkeys')).toEqual([[true], [false]]);
  await screen.findByText('Kaydedilemedi: bu birleşimi başka bir uygulama kullanıyor');
});

test('the list of all keys shows what they are now, and opens and closes with its own', async () => {
  onTestFinished(setupInWindowHotkeys());
  // One key emptied and one set to a mouse button, to cover the unassigned text and the mouse
  // label.
  audioStore.getState().set({ muteKey: '', binds: { camera: 'Mouse4' } });
  render(<ShortcutsDialogHost />);
  await userEvent.keyboard('{Control>}/{/Control}');
  const dialog = await screen.findByRole('dialog', { name: 'Klavye kısayolları' });
  const row = (label: string) => within(dialog).getByText(label).closest('li')!.textContent;
  expect(row('Sustur / mikrofonu aç')).toContain('Atanmadı');
  expect(row('Kamerayı aç / kapat')).toContain('Fare 4');
  expect(row('Son mesajını düzenle')).toContain('Yazma kutusu boşken');
  await userEvent.keyboard('{Control>}/{/Control}');
  // Waits, since the dialog need not be gone as soon as the key is pressed.
  await vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});
