/** The microphones, speakers and cameras that can be chosen, and what they are called. */
import { useEffect, useState } from 'react';
import { listDevices } from '../core/stores/index.ts';
import { translate } from '../core/translate.ts';

interface AudioDevices {
  inputs: MediaDeviceInfo[];
  outputs: MediaDeviceInfo[];
}

export function useAudioDevices(): AudioDevices {
  const devices = useDevices(listNamedDevices) ?? [];
  return {
    inputs: devices.filter(({ kind }) => kind === 'audioinput'),
    outputs: devices.filter(({ kind }) => kind === 'audiooutput'),
  };
}

/** Nothing until they are found. */
export const useCameras = (): MediaDeviceInfo[] | undefined =>
  useDevices(listDevices)?.filter(({ kind }) => kind === 'videoinput');

/** Windows lists the device for calls a second time, under this name. */
export const usableMediaDevices = (devices: readonly MediaDeviceInfo[]): MediaDeviceInfo[] =>
  devices.filter(({ deviceId }) => deviceId && deviceId !== 'communications');

/** What the browser names itself only where it lists it. */
const SYSTEM_DEVICE = { deviceId: 'default', label: '' };

/**
 * What is offered for choice, and which of it is chosen: the system's own device while the stored one is unplugged,
 * which stays stored for when it comes back.
 */
export function deviceChoices(found: readonly MediaDeviceInfo[], stored: string) {
  const usable = usableMediaDevices(found);
  const hasDefault = usable.some(({ deviceId }) => deviceId === SYSTEM_DEVICE.deviceId);
  const devices = hasDefault ? usable : [SYSTEM_DEVICE, ...usable];
  const isThere = devices.some(({ deviceId }) => deviceId === stored);
  return { devices, selected: isThere ? stored : SYSTEM_DEVICE.deviceId };
}

/** `fallback` is for a device whose name the browser keeps back. */
export function mediaDeviceLabel(
  device: Pick<MediaDeviceInfo, 'deviceId' | 'label'> | undefined,
  fallback: string,
): string {
  if (!device) return fallback;
  if (device.deviceId !== 'default') return device.label || fallback;
  const system = translate('Varsayılan');
  return device.label.replace(/^(?:Default|Varsayılan) - /, `${system} · `) || system;
}

/** Names are kept back until the page may use the microphone, so this asks for it where one is missing. */
async function listNamedDevices(): Promise<MediaDeviceInfo[]> {
  const devices = await listDevices();
  if (!devices.some(({ kind, label }) => kind === 'audioinput' && !label)) return devices;
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
    for (const track of stream.getTracks()) track.stop();
  } catch {
    return devices;
  }
  return listDevices();
}

function useDevices(list: () => Promise<MediaDeviceInfo[]>): MediaDeviceInfo[] | undefined {
  const [devices, setDevices] = useState<MediaDeviceInfo[]>();
  useEffect(() => {
    let looks = 0;
    const look = async () => {
      const mine = ++looks;
      const found = await list();
      if (mine === looks) setDevices(found);
    };
    void look();
    const end = followDevices(look);
    return () => {
      looks = -1;
      end();
    };
  }, [list]);
  return devices;
}

/**
 * Calls when devices come or go, and when the microphone is allowed: then names appear, and what was refused can be
 * had. Returns what ends it.
 */
export function followDevices(onChange: () => void): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  // Pages that came over plain http have no media devices.
  const media = navigator.mediaDevices as MediaDevices | undefined;
  media?.addEventListener('devicechange', onChange, { signal });
  const follow = (access: PermissionStatus) =>
    access.addEventListener('change', () => access.state === 'granted' && onChange(), { signal });
  // Not every browser tells.
  navigator.permissions?.query({ name: 'microphone' }).then(follow, () => {});
  return () => listening.abort();
}
