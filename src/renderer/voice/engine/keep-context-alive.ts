/** Audio contexts fall asleep by themselves; then what others feed into them is lost. */

const INAUDIBLE = 1e-8;
const LOOK_AGAIN_MS = 1000;
const kept = new WeakSet<AudioContext>();

/** Browsers put a context to sleep that has no source of its own. */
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

/**
 * When the computer's sound system fails, its contexts sleep, and nobody can wake them before it is back: until then
 * whoever watches over the state is told of it again and again.
 */
export function retellFailures(context: AudioContext): void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const retell = () => {
    if (context.state !== 'suspended') return;
    // Chromium tries to wake it only once, unless it is put to sleep in between.
    context.suspend().catch(() => {});
    context.dispatchEvent(new Event('statechange'));
  };
  context.addEventListener('error', () => {
    clearTimeout(timer);
    timer = setTimeout(retell, LOOK_AGAIN_MS);
  });
}

/** For one that nobody puts to sleep. */
export function keepContextRunning(context: AudioContext): void {
  keepContextAlive(context);
  retellFailures(context);
  context.addEventListener('statechange', () => {
    if (context.state === 'suspended') context.resume().catch(() => {});
  });
}
