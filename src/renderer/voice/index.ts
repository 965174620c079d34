/** Voice as people see it: tiles, their stage, and what stands around it. */
import {
  followTray,
  loadVoiceEngineWhenIdle,
  registerVoiceEngine,
  syncPopouts,
} from '../core/voice/index.ts';
import { registerSlots } from '../shell/slots.tsx';
import { DmCallPanel } from './calls/DmCallPanel.tsx';
import { VoiceButtons } from './panel/VoiceButtons.tsx';
import { VoicePanel } from './panel/VoicePanel.tsx';

export { audioProfileMenuItems } from './audio-profile-menu-items.ts';
export * from './constants.ts';
export { meterLevel, MicLevelMeter, type MicLevelMeterProps } from './MicLevelMeter.tsx';
export * from './stage-layout.ts';
export { IncomingCallPopup } from './calls/IncomingCallPopup.tsx';
export { type TileState, useTileState } from './use-tile-state.ts';
export { VideoTrackView, type VideoTrackViewProps } from './VideoTrackView.tsx';
export { currentViewers, type StreamViewers } from './viewers.ts';
export * from './watchers.tsx';
export { WeakConnectionBadge } from './WeakConnectionBadge.tsx';

export function setupVoice(): void {
  registerVoiceEngine(() => import('./engine/index.ts').then(({ voice }) => voice));
  registerSlots({ callPanel: DmCallPanel, voicePanel: VoicePanel, voiceButtons: VoiceButtons });
  followTray();
  syncPopouts();
  loadVoiceEngineWhenIdle();
}
