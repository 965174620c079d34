/** Voice as people see it: tiles, their stage, and what stands around it. */
import { lazyWithRetry } from '../core/lazy.ts';
import { loadSoon } from '../core/load-soon.ts';
import { setupStreamPreviews } from '../core/stream-previews/index.ts';
import {
  followTray,
  loadVoiceEngineWhenIdle,
  registerVoiceEngine,
  syncPopouts,
} from '../core/voice/index.ts';
import { registerSlots } from '../shell/slots.tsx';
import { setupAfkMover } from './afk-mover.ts';
import { setupVoiceRejoin } from './last-channel.ts';
import { VoiceButtons } from './panel/VoiceButtons.tsx';
import { VoicePanel } from './panel/VoicePanel.tsx';
import { setupSoundboardSync } from './soundboard/soundboard-sync.ts';
import { setupViewerSounds } from './viewer-sounds.ts';
import { setupWayBack } from './way-back.ts';

export * from './constants.ts';
export * from './stage-layout.ts';
export { IncomingCallPopup } from './calls/IncomingCallPopup.tsx';
export { VoiceMounts } from './VoiceMounts.tsx';

/**
 * The loader hands over the component itself rather than the module, hence the named export picked
 * from what import() gives. The view's code isn't part of a plain import of this module.
 */
export const VoiceChannelView = lazyWithRetry(
  async () => (await import('./view/VoiceChannelView.tsx')).VoiceChannelView,
  { soon: true },
);

const DmCallPanel = lazyWithRetry(async () => (await import('./calls/DmCallPanel.tsx')).DmCallPanel, {
  soon: true,
});

export function setupVoice(): void {
  // Only a loader is registered here: engine/index.ts is imported when that function is called, so
  // setting up voice doesn't wait for it.
  registerVoiceEngine(() => import('./engine/index.ts').then(({ voice }) => voice));
  registerSlots({ callPanel: DmCallPanel, voicePanel: VoicePanel, voiceButtons: VoiceButtons });
  setupViewerSounds();
  setupSoundboardSync();
  setupAfkMover();
  // The function that ends it is dropped on purpose of lifetime: remembering goes on as long as
  // the page does.
  setupVoiceRejoin();
  // Here too the module that takes the picture is imported only once a preview is asked for.
  setupStreamPreviews(async () => (await import('./stream-picture.ts')).captureStreamPreview());
  followTray();
  syncPopouts();
  setupWayBack();
  // After all that is smaller, and needed sooner.
  loadSoon(async () => loadVoiceEngineWhenIdle());
}
