/** Where a selection is listened to before it becomes a sound. It sleeps as soon as nobody listens. */

const CLOSE_AFTER_MS = 30_000;
let sharedAudioContext: AudioContext | undefined;
let closing: ReturnType<typeof setTimeout> | undefined;

export function takePreviewContext(): AudioContext {
  clearTimeout(closing);
  if (!sharedAudioContext || sharedAudioContext.state === 'closed') sharedAudioContext = new AudioContext();
  sharedAudioContext.resume().catch(() => {});
  return sharedAudioContext;
}

export function releasePreviewContext(): void {
  sharedAudioContext?.suspend().catch(() => {});
  clearTimeout(closing);
  closing = setTimeout(() => {
    sharedAudioContext?.close().catch(() => {});
    sharedAudioContext = undefined;
  }, CLOSE_AFTER_MS);
}
