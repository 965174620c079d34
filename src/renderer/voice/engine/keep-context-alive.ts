/** Browsers put an audio context to sleep that has no source of its own; then what others feed into it is lost. */

const INAUDIBLE = 1e-8;
const kept = new WeakSet<AudioContext>();

export function keepContextAlive(context: AudioContext): void {
  if (kept.has(context)) return;
  try {
    const source = new ConstantSourceNode(context, { offset: INAUDIBLE });
    source.connect(context.destination);
    source.start();
    kept.add(context);
  } catch {
    // The next caller tries again.
  }
}
