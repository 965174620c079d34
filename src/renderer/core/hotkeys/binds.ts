/** Which key does what: reading, recording and storing binds, and what they collide with. */
import { type AudioSettings, audioStore, DEFAULT_AUDIO } from '../stores/audio-store.ts';
import { translate } from '../translate.ts';
import { fixedShortcuts } from './fixed-shortcuts.ts';
import { HOTKEY_ACTIONS, type HotkeyAction, hotkeyAction } from './hotkey-actions.ts';
import {
  acceleratorFromEvent,
  acceleratorKey,
  acceleratorLabels,
  heldCode,
  isModifierKey,
  isMouseBind,
  keyLabel,
} from './key-names.ts';

/** The bind of an action now; a key that the user took away stays away. */
export function bindOf(id: string, audio: AudioSettings = audioStore.getState()): string {
  switch (id) {
    case 'mute':
      return audio.muteKey;
    case 'deafen':
      return audio.deafenKey;
    case 'ptt':
      return audio.pttKey;
    case 'ptm':
      return audio.ptmKey;
    default:
      return audio.binds[id] ?? hotkeyAction(id)?.defaultKey ?? '';
  }
}

/** `label`: what the recorded key wrote. Push-to-talk always has a key. */
export function setKeybind(id: string, bind: string, label = ''): void {
  const { set, binds } = audioStore.getState();
  const shown = bind && (label || keyLabel(bind));
  switch (id) {
    case 'mute':
      return set({ muteKey: bind });
    case 'deafen':
      return set({ deafenKey: bind });
    case 'ptt':
      return set(
        bind
          ? { pttKey: bind, pttLabel: shown }
          : { pttKey: DEFAULT_AUDIO.pttKey, pttLabel: DEFAULT_AUDIO.pttLabel },
      );
    case 'ptm':
      return set({ ptmKey: bind, ptmLabel: shown });
    default:
      return set({ binds: { ...binds, [id]: bind } });
  }
}

/** One text for each key cap of a bind. */
export function bindLabels(id: string, bind = bindOf(id)): string[] {
  if (bind === '') return [];
  if (hotkeyAction(id)?.kind !== 'hold') return acceleratorLabels(bind);
  const { pttKey, pttLabel, ptmKey, ptmLabel } = audioStore.getState();
  const recorded =
    id === 'ptt' && bind === pttKey ? pttLabel : id === 'ptm' && bind === ptmKey ? ptmLabel : '';
  return [recorded || keyLabel(bind)];
}

type Capture = { value: string; label: string } | { error: string } | 'wait';

/** What a key press means while a shortcut is being recorded. */
export function captureKeybind(kind: HotkeyAction['kind'], event: KeyboardEvent): Capture {
  if (kind === 'hold') {
    if (isModifierKey(event.code)) return { value: event.code, label: keyLabel(event.code) };
    return event.ctrlKey || event.altKey || event.metaKey || event.shiftKey
      ? { error: translate('Basılı tutulan kısayolda birleşim olmaz: tek bir tuşa bas') }
      : { value: heldCode(event), label: keyLabel(heldCode(event), event.key) };
  }
  const accelerator = acceleratorFromEvent(event);
  if (accelerator === 'wait') return accelerator;
  return accelerator === 'invalid'
    ? { error: translate('Ctrl, Alt ya da Shift ile birlikte bas (F tuşları tek başına olur)') }
    : { value: accelerator, label: '' };
}

type BindConflict =
  | { kind: 'action'; action: HotkeyAction }
  | { kind: 'fixed'; label: string }
  | { kind: 'editing' };

const TEXT_EDITING_ACCELERATORS: readonly string[] = ['C', 'V', 'X', 'A', 'Z', 'Y'].map(
  (key) => `CommandOrControl+${key}`,
);

/** Binds with the same key text can't stand beside each other: the held key "F5" is the accelerator "F5". */
const bindCompareKey = (bind: string): string => (isMouseBind(bind) ? bind : (acceleratorKey(bind) ?? bind));

/** What already uses this bind, other than the action itself. */
export function findBindConflict(id: string, bind: string): BindConflict | undefined {
  if (bind === '') return undefined;
  const key = bindCompareKey(bind);
  const action = HOTKEY_ACTIONS.find((other) => other.id !== id && bindCompareKey(bindOf(other.id)) === key);
  if (action) return { kind: 'action', action };
  const fixed = fixedShortcuts().find(({ accel }) => accel?.includes(key));
  if (fixed) return { kind: 'fixed', label: fixed.label };
  return TEXT_EDITING_ACCELERATORS.includes(key) ? { kind: 'editing' } : undefined;
}

/**
 * Whether an action can give its key to another one. Push-to-talk, which is never without a key, goes back to "V":
 * that must not be the very key, or be somebody else's by now.
 */
export function canMoveBind(bind: string, from: string, to: string): boolean {
  if (from !== 'ptt') return true;
  const holder = findBindConflict('ptt', DEFAULT_AUDIO.pttKey);
  const isFree = holder === undefined || (holder.kind === 'action' && holder.action.id === to);
  return isFree && bindCompareKey(bind) !== bindCompareKey(DEFAULT_AUDIO.pttKey);
}

export function bindConflictText(conflict: BindConflict): string {
  switch (conflict.kind) {
    case 'action':
      return translate('“{label}” için kullanılıyor', { label: conflict.action.label });
    case 'fixed':
      return translate('Sabit kısayol: {label}', { label: conflict.label });
    case 'editing':
      return translate('Kopyala, yapıştır gibi metin kısayollarından biri');
  }
}
