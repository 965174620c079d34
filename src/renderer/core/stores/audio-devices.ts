/** Which microphone and speaker are really in use, and the profiles that are bound to them. */
import { translate } from '../translate.ts';
import { activeAudioProfile, applyAudioProfile } from './audio-profiles.ts';
import { audioStore } from './audio-store.ts';
import type { AudioDeviceKind } from './builtin-audio-profiles.ts';

export interface AudioDevice {
  id: string;
  label: string;
}

/** Without the prefix that the browser gives to the system's own choice. */
const stripDeviceLabel = (label: string): string =>
  label.replace(/^(?:Default|Varsayılan|Communications|İletişim) - /, '');

/** The device behind a stored choice; "default" becomes the real device. Null while its name is hidden. */
export function resolveAudioDevice(
  devices: readonly MediaDeviceInfo[],
  kind: AudioDeviceKind,
  selectedId: string,
): AudioDevice | null {
  const candidates = devices.filter((device) => device.kind === `audio${kind}`);
  const device =
    candidates.find(({ deviceId }) => deviceId === selectedId) ??
    candidates.find(({ deviceId }) => deviceId === 'default');
  if (!device?.label) return null;
  if (device.deviceId !== 'default') return { id: device.deviceId, label: device.label };
  const real = candidates.find(
    ({ deviceId, groupId }) =>
      groupId === device.groupId && deviceId !== 'default' && deviceId !== 'communications',
  );
  return { id: real?.deviceId ?? 'default', label: stripDeviceLabel(device.label) };
}

export async function effectiveAudioDevice(kind: AudioDeviceKind): Promise<AudioDevice | null> {
  return resolveAudioDevice(await listDevices(), kind, selectedDevice(kind));
}

const NO_DEVICE = 'none';

/** What was in use at the last look, as id and label; empty before the first, and while names are hidden. */
const lastEffectiveDevices: Record<AudioDeviceKind, string> = { input: '', output: '' };

/** Applies the profile bound to a device that has come into use since the last look. */
async function switchProfileForDevice(): Promise<void> {
  if (!audioStore.getState().profiles.some(({ device }) => device)) return;
  const devices = await listDevices();
  for (const kind of ['output', 'input'] as const) {
    const device = resolveAudioDevice(devices, kind, selectedDevice(kind));
    const key = device ? `${device.id}|${device.label}` : hasNone(devices, kind) ? NO_DEVICE : '';
    const previous = lastEffectiveDevices[kind];
    if (key === previous) continue;
    lastEffectiveDevices[kind] = key;
    if (!device || previous === '') continue;
    const bound = audioStore
      .getState()
      .profiles.find(
        (profile) =>
          profile.device?.kind === kind &&
          (profile.device.id === device.id || profile.device.label === device.label),
      );
    if (!bound || bound.id === activeAudioProfile()?.id) continue;
    const name = { name: device.label };
    applyAudioProfile(
      bound.id,
      kind === 'output'
        ? translate('{name} çıkış cihazı olarak seçildi.', name)
        : translate('{name} giriş cihazı olarak seçildi.', name),
    );
  }
}

/** While names are hidden, browsers may keep whole devices to themselves. */
const hasNone = (devices: readonly MediaDeviceInfo[], kind: AudioDeviceKind): boolean =>
  devices.every((device) => device.kind === 'videoinput' || (device.label && device.kind !== `audio${kind}`));

/** Looks now and after every change of the devices or of the choice among them. Returns what ends it. */
export function setupDeviceWatch(): () => void {
  // Pages that came over plain http have no media devices.
  const media = navigator.mediaDevices as MediaDevices | undefined;
  const look = () => void switchProfileForDevice();
  look();
  media?.addEventListener('devicechange', look);
  const end = audioStore.subscribe((now, before) => {
    if (
      now.inputDeviceId !== before.inputDeviceId ||
      now.outputDeviceId !== before.outputDeviceId ||
      now.profiles !== before.profiles
    ) {
      look();
    }
  });
  return () => {
    media?.removeEventListener('devicechange', look);
    end();
  };
}

const selectedDevice = (kind: AudioDeviceKind): string => audioStore.getState()[`${kind}DeviceId`];

/** Empty where the page may use none, as over plain http. */
export async function listDevices(): Promise<MediaDeviceInfo[]> {
  try {
    return await navigator.mediaDevices.enumerateDevices();
  } catch {
    return [];
  }
}
