/** Where a selection is listened to before it becomes a sound. It sleeps as soon as nobody listens. */

const CLOSE_AFTER_MS = 30_000;
let context: AudioContext | undefined;
let closing: ReturnType<typeof setTimeout> | undefined;

export function takePreviewContext(): AudioContext {
  clearTimeout(closing);
  if (!context || context.state === 'closed') context = new AudioContext();
  context.resume().catch(() => {});
  return context;
}

export function releasePreviewContext(): void {
  context?.suspend().catch(() => {});
  clearTimeout(closing);
  closing = setTimeout(() => {
    context?.close().catch(() => {});
    context = undefined;
  }, CLOSE_AFTER_MS);
}
