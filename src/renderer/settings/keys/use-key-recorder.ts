/** Putting an action on another key: the row listens, and takes the next key that can be it. */
import { useEffect, useEffectEvent, useId, useState } from 'react';
import { createStore } from '../../core/create-store.ts';
import {
  bindConflictText,
  canMoveBind,
  captureKeybind,
  findBindConflict,
  type HotkeyAction,
  mouseBindFromButton,
  pauseGlobalHotkeys,
  pushGlobalHotkeys,
  setInWindowHotkeysPaused,
  setKeybind,
} from '../../core/hotkeys/index.ts';
import { translate, uiLocale } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';

interface Recorded {
  value: string;
  label: string;
}

/** A key that another action has: whether it comes here is asked first. */
interface PendingMove extends Recorded {
  from: HotkeyAction;
}

export interface KeyRecorder {
  listening: boolean;
  setListening(on: boolean): void;
  /** Why the last key can't be it. */
  hint: string | null;
  pending: PendingMove | null;
  setPending(pending: PendingMove | null): void;
  /** Takes the pending key from the other action. */
  move(): void;
}

/** There is one keyboard: a row that begins to listen ends the listening of another. */
const listeningRow = createStore<{ row: string | null }>(() => ({ row: null }));

const stopListening = (row: string) =>
  listeningRow.setState((state) => (state.row === row ? { row: null } : state));

export function useKeyRecorder(action: HotkeyAction): KeyRecorder {
  const row = useId();
  const listening = listeningRow((state) => state.row === row);
  const [hint, setHint] = useState<string | null>(null);
  const [pending, setPending] = useState<PendingMove | null>(null);

  const setListening = (on: boolean) => {
    if (!on) return stopListening(row);
    setHint(null);
    setPending(null);
    listeningRow.setState({ row });
  };

  const assign = useEffectEvent(({ value, label }: Recorded) => {
    const conflict = findBindConflict(action.id, value);
    if (!conflict) {
      setKeybind(action.id, value, label);
    } else if (conflict.kind === 'action' && canMoveBind(value, conflict.action.id, action.id)) {
      setPending({ value, label, from: conflict.action });
    } else {
      const reason = bindConflictText(conflict).toLocaleLowerCase(uiLocale);
      return setHint(translate('Atanamaz: {reason}', { reason }));
    }
    stopListening(row);
  });

  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    event.preventDefault();
    event.stopPropagation();
    // The key that pressed the button may still be down.
    if (event.repeat) return;
    const isAlone = !event.ctrlKey && !event.altKey && !event.shiftKey && !event.metaKey;
    if (event.key === 'Escape' && isAlone) return stopListening(row);
    const captured = captureKeybind(action.kind, event);
    if (captured === 'wait') return;
    if ('error' in captured) setHint(captured.error);
    else assign(captured);
  });

  // Left and right aren't taken: the buttons of the row stay usable.
  const onMouseDown = useEffectEvent((event: MouseEvent) => {
    const captured = mouseBindFromButton(event.button);
    if (!captured) return;
    event.preventDefault();
    event.stopPropagation();
    assign(captured);
  });

  useEffect(() => {
    if (!listening) return;
    const listeners = new AbortController();
    const options = { capture: true, signal: listeners.signal };
    setInWindowHotkeysPaused(true);
    pauseGlobalHotkeys(true);
    window.addEventListener('keydown', (event) => onKeyDown(event), options);
    window.addEventListener('mousedown', (event) => onMouseDown(event), options);
    return () => {
      listeners.abort();
      holdBackRepeats();
      setInWindowHotkeysPaused(false);
      pauseGlobalHotkeys(false);
      void tellHost(action.id);
    };
  }, [listening, action.id]);
  useEffect(() => () => stopListening(row), [row]);
  useEffect(() => {
    if (!pending) return;
    const drop = ({ key }: KeyboardEvent) => key === 'Escape' && setPending(null);
    window.addEventListener('keydown', drop, true);
    return () => window.removeEventListener('keydown', drop, true);
  }, [pending]);

  const move = () => {
    if (!pending) return;
    setKeybind(pending.from.id, '');
    setKeybind(action.id, pending.value, pending.label);
    setPending(null);
    pushGlobalHotkeys(true).catch(() => {});
  };
  return { listening, setListening, hint, pending, setPending, move };
}

/** The key that ended it may be down still. On the button, which has the focus, it would begin anew. */
function holdBackRepeats(): void {
  const released = new AbortController();
  const options = { capture: true, signal: released.signal };
  const onKey = (event: KeyboardEvent) => {
    if (event.type === 'keydown' && !event.repeat) return released.abort();
    event.preventDefault();
    if (event.type === 'keyup') released.abort();
    else event.stopPropagation();
  };
  window.addEventListener('keydown', onKey, options);
  window.addEventListener('keyup', onKey, options);
}

/** Another program may hold the key. */
async function tellHost(id: string): Promise<void> {
  const status = await pushGlobalHotkeys(true).catch(() => undefined);
  if (status?.[id] !== 'taken') return;
  toast.error(translate('Kısayol kaydedilemedi'), {
    description: translate('Bu tuş birleşimini başka bir uygulama kullanıyor. Başka bir birleşim seç.'),
  });
}
