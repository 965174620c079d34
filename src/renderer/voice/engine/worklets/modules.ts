/** The scripts for the audio thread. */
import gateSource from './gate.worklet.ts?script';
import levellerSource from './leveller.worklet.ts?script';
import limiterSource from './limiter.worklet.ts?script';
import bridgeSource from './noise-bridge.worklet.ts?script';

/** An address for a script, once per page: nothing is fetched for it. */
export const scriptUrl = (source: string): string =>
  URL.createObjectURL(new Blob([source], { type: 'text/javascript' }));

export const gateModuleUrl = scriptUrl(gateSource);
export const bridgeModuleUrl = scriptUrl(bridgeSource);
export const levellerModuleUrl = scriptUrl(levellerSource);
export const limiterModuleUrl = scriptUrl(limiterSource);

const registered = new WeakMap<BaseAudioContext, Map<string, Promise<void>>>();

/** Once per context; a failed registration is tried again by the next caller. */
export function registerWorkletModule(context: BaseAudioContext, address: string): Promise<void> {
  const modules = registered.get(context) ?? new Map<string, Promise<void>>();
  registered.set(context, modules);
  const known = modules.get(address);
  if (known) return known;
  // Pages that came over plain http have no worklets.
  const registration = Promise.resolve().then(() => context.audioWorklet.addModule(address));
  modules.set(address, registration);
  registration.catch(() => modules.delete(address));
  return registration;
}

/** Whoever only disconnects a worklet leaves it running on the audio thread, unheard, for as long as its context is there. */
export function endWorklet({ port }: AudioWorkletNode): void {
  port.onmessage = null;
  port.postMessage('end');
  port.close();
}

/**
 * Where sound goes in to come to `target` as this worklet changes it. Until the worklet is there, and where it can't be,
 * the sound goes past it.
 */
export function throughWorklet(name: string, address: string, target: AudioNode): AudioNode {
  const { context } = target;
  const input = new GainNode(context);
  input.connect(target);
  registerWorkletModule(context, address)
    .then(() => {
      const worklet = new AudioWorkletNode(context, name, {
        channelCount: 2,
        channelCountMode: 'explicit',
        outputChannelCount: [2],
      });
      input.disconnect();
      input.connect(worklet).connect(target);
    })
    .catch(() => {});
  return input;
}
