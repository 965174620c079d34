import { useEffect, useState } from 'react';
import { uiStore } from '../../core/stores/index.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { loadSharePrefs, saveSharePrefs, type SharePrefs } from '../share-settings.ts';
import { ShareSettingsDialog } from './ShareSettingsDialog.tsx';
import { ShareSourceDialog } from './ShareSourceDialog.tsx';

export interface ShareDialogProps {
  open: boolean;
  onClose(): void;
  prefs: SharePrefs;
  onChange(change: Partial<SharePrefs>): void;
}

/** What the dialog was last opened for. It stays the same while it is open, also when a share begins meanwhile. */
interface Opening {
  request: 'switch' | 'any' | null;
  view: 'start' | 'switch' | 'live';
  prefs: SharePrefs;
  count: number;
}

/** Chooses what to share and how; for a share that runs, changes either. */
export function SharePicker() {
  const request = uiStore(({ sharePicker, sharePickerSwitch }) =>
    sharePicker ? (sharePickerSwitch ? 'switch' : 'any') : null,
  );
  const { closeSharePicker } = uiStore.getState();
  const [opening, setOpening] = useState<Opening>(() => ({
    request: null,
    view: 'start',
    prefs: loadSharePrefs(),
    count: 0,
  }));
  if (request !== opening.request) setOpening(request ? openFor(request, opening) : { ...opening, request });

  const { view, prefs, count } = opening;
  // Without the share, or without anybody to share with, nothing in it would do anything.
  const isPointless = voiceSessionStore(({ sharing, status }) =>
    view === 'start' ? status === 'idle' : sharing === null,
  );
  useEffect(() => {
    if (request && isPointless) closeSharePicker();
  }, [request, isPointless, closeSharePicker]);

  const change = (part: Partial<SharePrefs>) => {
    const next = { ...prefs, ...part };
    setOpening({ ...opening, prefs: next });
    if (view === 'start') saveSharePrefs(next);
  };
  const props = {
    open: request !== null && !isPointless,
    onClose: closeSharePicker,
    prefs,
    onChange: change,
  };
  return view === 'live' ? (
    <ShareSettingsDialog key={count} {...props} />
  ) : (
    <ShareSourceDialog key={count} {...props} isSwitch={view === 'switch'} />
  );
}

function openFor(request: 'switch' | 'any', { prefs, count }: Opening): Opening {
  const { sharing } = voiceSessionStore.getState();
  if (!sharing) return { request, view: 'start', prefs, count: count + 1 };
  const { preset, mode, audio, layers } = sharing;
  return {
    request,
    view: request === 'switch' ? 'switch' : 'live',
    prefs: { ...prefs, preset, mode, audio, layers },
    count: count + 1,
  };
}
