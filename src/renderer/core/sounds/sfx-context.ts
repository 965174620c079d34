/** The one audio context of interface, notification and game sounds. It sleeps between sounds. */
import { audioStore } from '../stores/audio-store.ts';
import { speakerOf } from './speaker.ts';

/** A sound that had to wait longer for the first click is of no use any more. */
const TOO_LATE_MS = 1000;
/** After the end of the last sound: its echo, and some patience for the next one. */
const AWAKE_AFTER_MS = 2600;

let sfxAudioContext: AudioContext | undefined;
/** Where its sounds go in. */
let sfxBus: GainNode;
let sfxSuspendTimer: ReturnType<typeof setTimeout> | undefined;
let busyUntil = 0;

export function sfxContext(): { context: AudioContext; bus: GainNode } {
  if (!sfxAudioContext) {
    sfxAudioContext = new AudioContext({ latencyHint: 'playback' });
    sfxBus = roomFor(sfxAudioContext);
  }
  return { context: sfxAudioContext, bus: sfxBus };
}

/**
 * Has a sound scheduled: `schedule` returns how many seconds it lasts. Before the first click a page may not play
 * anything: such a sound is dropped, or all of them would come at once with the click. Later it waits for as long as
 * the device needs: wireless headphones can take seconds to wake up.
 */
export async function playSfx(schedule: (context: AudioContext, bus: GainNode) => number): Promise<void> {
  const { context, bus } = sfxContext();
  clearTimeout(sfxSuspendTimer);
  const wasClicked = navigator.userActivation.hasBeenActive;
  const asked = performance.now();
  // Also while it runs: it may just be falling asleep.
  const isAwake = await context.resume().then(
    () => true,
    () => false,
  );
  if (!isAwake) return;
  const isTooLate = !wasClicked && performance.now() - asked > TOO_LATE_MS;
  scheduleSfxSuspend(context, isTooLate ? 0 : schedule(context, bus));
}

/** Lets the context sleep when the longest sound is over, not just the last one. */
export function scheduleSfxSuspend(context: AudioContext, seconds: number): void {
  const now = performance.now();
  busyUntil = Math.max(busyUntil, now + seconds * 1000);
  clearTimeout(sfxSuspendTimer);
  sfxSuspendTimer = setTimeout(() => context.suspend().catch(() => {}), busyUntil - now + AWAKE_AFTER_MS);
}

/** The user's output volume, as a factor for every sound. */
export const outputFactor = (): number => Math.min(1.5, audioStore.getState().outputVolume / 100);

/** Takes the edge off, and adds two quiet echoes at the sides. Returns where sounds go in. */
function roomFor(context: AudioContext): GainNode {
  const speaker = speakerOf(context);
  const bus = context.createGain();
  const dry = new BiquadFilterNode(context, { type: 'lowpass', frequency: 6500 });
  const dark = new BiquadFilterNode(context, { type: 'lowpass', frequency: 2400 });
  bus.connect(dry).connect(speaker);
  dry.connect(dark);
  for (const [delayTime, gain, pan] of [
    [0.061, 0.14, -0.35],
    [0.113, 0.08, 0.35],
  ] as const) {
    dark
      .connect(new DelayNode(context, { maxDelayTime: 0.2, delayTime }))
      .connect(new GainNode(context, { gain }))
      .connect(new StereoPannerNode(context, { pan }))
      .connect(speaker);
  }
  return bus;
}
