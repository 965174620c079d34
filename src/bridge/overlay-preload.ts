/** Gives the overlay's page the one thing it needs: the state to draw. */
import { contextBridge, ipcRenderer } from 'electron';
import { OVERLAY_STATE } from './channels.ts';
import type { OverlayBridge, OverlayState } from './korva.ts';

const overlay: OverlayBridge = {
  onState: (listener) => void ipcRenderer.on(OVERLAY_STATE, (_, state: OverlayState) => listener(state)),
};

contextBridge.exposeInMainWorld('overlay', overlay);
