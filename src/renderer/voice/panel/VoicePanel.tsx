import { lazyWithRetry } from '../../core/lazy.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';

const VoiceConnectionPanel = lazyWithRetry(
  async () => (await import('./VoiceConnectionPanel.tsx')).VoiceConnectionPanel,
  { soon: true },
);
const GameShareBar = lazyWithRetry(async () => (await import('./GameShareBar.tsx')).GameShareBar);

/** Above my name: the game that could be streamed, and the voice connection while there is one. */
export function VoicePanel() {
  const isIn = voiceSessionStore((session) => session.status !== 'idle');
  return (
    <>
      {window.korva && <GameShareBar />}
      {isIn && <VoiceConnectionPanel />}
    </>
  );
}
