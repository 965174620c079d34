/*
 * Lists the usable cameras and three levels of blur, and writes each choice straight to
 * audioStore, from which the ticks are then drawn again. Choosing leaves the menu open, so that
 * camera and blur can be set in one go.
 */
import { type AudioSettings, audioStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Menu, type MenuItemRecord, menuOfGroups } from '../../shell/kit/index.ts';
import { mediaDeviceLabel, usableMediaDevices, useCameras } from '../devices.ts';
import { DEVICE_MENU_WIDTH, type DeviceMenuProps } from './device-menu.ts';

/** Chooses my camera, and how much of the room behind me it shows. */
export function CameraMenu(menu: DeviceMenuProps) {
  const { cameraDeviceId, cameraBlur, set } = audioStore();
  // Empty in the sense of not known yet differs from an empty list: only the latter brings up the
  // line that no camera was found.
  const found = useCameras();
  const cameras = usableMediaDevices(found ?? []);
  // If the stored camera isn't there, the first one gets the tick, but the stored id stays until
  // somebody chooses.
  const selected = cameras.find(({ deviceId }) => deviceId === cameraDeviceId) ?? cameras[0];
  const blur = (level: AudioSettings['cameraBlur'], label: string, description?: string) => ({
    label,
    description,
    selected: level === cameraBlur,
    keepOpen: true,
    onSelect: () => set({ cameraBlur: level }),
  });

  // Cameras without a name are counted from 1, so the second reads “Kamera 2”.
  const items = menuOfGroups(
    [
      { kind: 'label', label: translate('Kamera') },
      ...cameras.map((camera, place) => ({
        label: mediaDeviceLabel(camera, translate('Kamera {n}', { n: place + 1 })),
        selected: camera === selected,
        keepOpen: true,
        onSelect: () => set({ cameraDeviceId: camera.deviceId }),
      })),
      found && !cameras.length && NO_CAMERA,
    ],
    [
      { kind: 'label', label: translate('Arka plan bulanıklığı') },
      blur('off', translate('Kapalı')),
      blur('light', translate('Hafif')),
      blur('strong', translate('Güçlü'), translate('Daha çok işlemci kullanır')),
    ],
  );
  return <Menu {...menu} width={DEVICE_MENU_WIDTH} items={items} />;
}

const NO_CAMERA: MenuItemRecord = {
  kind: 'custom',
  render: () => (
    <p key="none" className="px-(--menu-inset) py-1.5 text-muted">
      {translate('Kamera bulunamadı.')}
    </p>
  ),
};
