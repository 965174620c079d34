import { useEffect, useState } from 'react';
import { uiStore } from '../../core/stores/index.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { loadSharePrefs, saveSharePrefs, type SharePrefs, wantsSound } from '../share-settings.ts';
import { ShareSettingsDialog } from './ShareSettingsDialog.tsx';
import { ShareSourceDialog } from './ShareSourceDialog.tsx';

export interface ShareDialogProps {
  open: boolean;
  onClose(): void;
  prefs: SharePrefs;
  /** The part of them that was changed here: it counts for the next share too. */
  chosen: Partial<SharePrefs>;
  onChange(change: Partial<SharePrefs>): void;
}

/** What the dialog was last opened for. It stays the same while it is open, also when a share begins meanwhile. */
interface Opening {
  request: 'switch' | 'any' | null;
  view: 'start' | 'switch' | 'live';
  prefs: SharePrefs;
  chosen: Partial<SharePrefs>;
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
    chosen: {},
    count: 0,
  }));
  if (request !== opening.request)
    setOpening(request ? openFor(request, opening.count + 1) : { ...opening, request });

  const { view, prefs, chosen, count } = opening;
  // Without the share, or without anybody to share with, nothing in it would do anything.
  const isPointless = voiceSessionStore(({ sharing, status }) =>
    view === 'start' ? status === 'idle' : sharing === null,
  );
  useEffect(() => {
    if (request && isPointless) closeSharePicker();
  }, [request, isPointless, closeSharePicker]);

  const change = (part: Partial<SharePrefs>) => {
    setOpening({ ...opening, prefs: { ...prefs, ...part }, chosen: { ...chosen, ...part } });
    if (view === 'start') saveSharePrefs(part);
  };
  const props = {
    open: request !== null && !isPointless,
    onClose: closeSharePicker,
    prefs,
    chosen,
    onChange: change,
  };
  return view === 'live' ? (
    <ShareSettingsDialog key={count} {...props} />
  ) : (
    <ShareSourceDialog key={count} {...props} isSwitch={view === 'switch'} />
  );
}

function openFor(request: 'switch' | 'any', count: number): Opening {
  const { sharing } = voiceSessionStore.getState();
  const prefs = loadSharePrefs();
  if (!sharing) return { request, view: 'start', prefs, chosen: {}, count };
  const { preset, mode, layers } = sharing;
  return {
    request,
    view: request === 'switch' ? 'switch' : 'live',
    prefs: { ...prefs, preset, mode, layers, audio: wantsSound(sharing) },
    chosen: {},
    count,
  };
}
