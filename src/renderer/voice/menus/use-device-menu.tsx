import { type MouseEvent, type ReactNode, useState } from 'react';
import { latePopup } from '../../shell/kit/index.ts';

const AudioDeviceMenu = latePopup(async () => (await import('./AudioDeviceMenu.tsx')).AudioDeviceMenu);
const CameraMenu = latePopup(async () => (await import('./CameraMenu.tsx')).CameraMenu);

/** Lets a right click on a button choose its device, also where the button itself does nothing now. */
export function useDeviceMenu(kind: 'input' | 'output' | 'camera'): {
  menu: ReactNode;
  onContextMenu(event: MouseEvent<HTMLElement>): void;
} {
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const place = anchor && { anchor, onClose: () => setAnchor(null) };
  return {
    menu:
      place && (kind === 'camera' ? <CameraMenu {...place} /> : <AudioDeviceMenu kind={kind} {...place} />),
    onContextMenu(event) {
      event.preventDefault();
      setAnchor(event.currentTarget);
    },
  };
}
