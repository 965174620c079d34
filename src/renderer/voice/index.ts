/** Voice as people see it: tiles, their stage, and what stands around it. */
import {
  followTray,
  loadVoiceEngineWhenIdle,
  registerVoiceEngine,
  syncPopouts,
} from '../core/voice/index.ts';

export { audioProfileMenuItems } from './audio-profile-menu-items.ts';
export * from './constants.ts';
export * from './stage-layout.ts';
export { TrackVideo } from './TrackVideo.tsx';
export { type TileState, useTileState } from './use-tile-state.ts';
export { currentViewers, type StreamViewers } from './viewers.ts';
export { WeakConnectionBadge } from './WeakConnectionBadge.tsx';

export function setupVoice(): void {
  registerVoiceEngine(() => import('./engine/index.ts').then(({ voice }) => voice));
  followTray();
  syncPopouts();
  loadVoiceEngineWhenIdle();
}
