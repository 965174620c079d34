/**
 * The device on which the page's audio contexts are heard: the one that the user has chosen. In Chromium a context goes
 * there itself; elsewhere only elements can, so it plays into one.
 */
import { audioStore } from '../stores/audio-store.ts';

interface Detour {
  output: GainNode;
  way: MediaStreamAudioDestinationNode;
  element: HTMLAudioElement;
}

/** Each with its detour, where the browser needs one. */
const contexts = new Map<AudioContext, Detour | undefined>();

/** Where a context's sounds go that are to be heard. From the first call on it follows the chosen device. */
export function speakerOf(context: AudioContext): AudioNode {
  if (!contexts.has(context)) {
    contexts.set(context, needsDetour(context) ? openDetour(context) : undefined);
    if (chosenDevice()) void follow(context);
  }
  return contexts.get(context)?.output ?? context.destination;
}

/** To be called when devices may be used at last; with `anew` when the chosen one is back, which is then opened again. */
export function followSpeaker(anew = false): void {
  for (const context of contexts.keys()) {
    if (context.state === 'closed') contexts.delete(context);
    else void follow(context, anew);
  }
}

audioStore.subscribe((now, before) => {
  if (now.outputDeviceId !== before.outputDeviceId) followSpeaker();
});

/** Empty for the system's own choice. */
function chosenDevice(): string {
  const { outputDeviceId } = audioStore.getState();
  return outputDeviceId === 'default' ? '' : outputDeviceId;
}

async function follow(context: AudioContext, anew = false): Promise<void> {
  const device = chosenDevice();
  const detour = contexts.get(context);
  const chooser = detour?.element ?? (context as Partial<Pick<HTMLAudioElement, 'setSinkId'>>);
  try {
    if (anew) await chooser.setSinkId?.('');
    await chooser.setSinkId?.(device);
    if (device) await detour?.element.play();
  } catch {
    // It goes on playing where it did.
    return;
  }
  // Another one was chosen meanwhile.
  if (!detour || device !== chosenDevice()) return;
  detour.output.disconnect();
  detour.output.connect(device ? detour.way : context.destination);
}

const needsDetour = (context: AudioContext): boolean =>
  !('setSinkId' in context) && 'setSinkId' in HTMLMediaElement.prototype;

function openDetour(context: AudioContext): Detour {
  const output = new GainNode(context);
  output.connect(context.destination);
  const way = new MediaStreamAudioDestinationNode(context);
  return { output, way, element: Object.assign(new Audio(), { srcObject: way.stream }) };
}
