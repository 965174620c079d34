/** Whether the system lets the program use the camera. macOS asks the user the first time. */
import { systemPreferences } from 'electron';
import { handleIpc } from './guard.ts';
import { isMac, isWindows, machine } from './machine.ts';

export const setupCamera = (): void =>
  handleIpc('media:camera-access', async () => {
    const { platform } = machine;
    if (!isMac() && !isWindows()) return { granted: true, platform };
    const status = () => systemPreferences.getMediaAccessStatus('camera');
    if (isMac() && status() === 'not-determined') await ask('camera');
    return { granted: ['granted', 'not-determined', 'unknown'].includes(status()), platform };
  });

/** At the start, so that the first call isn't interrupted by the question. */
export async function askForMicrophone(): Promise<void> {
  if (isMac()) await ask('microphone');
}

const ask = (device: 'camera' | 'microphone') =>
  systemPreferences.askForMediaAccess(device).catch(() => false);
