/*
 * One menu serves both microphone and headphones: `kind` decides which devices are listed, and
 * which id and volume are read from audioStore and written back. As the component follows that
 * store, each choice comes back as a new tick or slider position while the menu stays open.
 */
import { Settings } from 'lucide-react';
import { audioStore, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Menu, menuOfGroups } from '../../shell/kit/index.ts';
import { MenuVolumeSlider } from '../../shell/menus/MenuVolumeSlider.tsx';
import { deviceChoices, mediaDeviceLabel, useAudioDevices } from '../devices.ts';
import { DEVICE_MENU_WIDTH, type DeviceMenuProps } from './device-menu.ts';

/**
 * In percent, so the slider goes beyond 100.
 */
const MAX_VOLUME = 200;

/** Chooses my microphone or my headphones, and how loud they are. */
export function AudioDeviceMenu({ kind, ...menu }: DeviceMenuProps & { kind: 'input' | 'output' }) {
  const { inputs, outputs } = useAudioDevices();
  const isInput = kind === 'input';
  const audio = audioStore();
  const [stored, volume] = isInput
    ? [audio.inputDeviceId, audio.inputVolume]
    : [audio.outputDeviceId, audio.outputVolume];
  // The tick follows what deviceChoices makes of the stored id, not the stored id itself.
  const { devices, selected } = deviceChoices(isInput ? inputs : outputs, stored);

  const items = menuOfGroups(
    [
      { kind: 'label', label: isInput ? translate('Giriş cihazı') : translate('Çıkış cihazı') },
      ...devices.map((device) => ({
        label: mediaDeviceLabel(device, translate('Bilinmeyen cihaz')),
        selected: device.deviceId === selected,
        keepOpen: true,
        // The key is computed, so the choice for one direction leaves the other's device alone.
        onSelect: () => audio.set({ [isInput ? 'inputDeviceId' : 'outputDeviceId']: device.deviceId }),
      })),
    ],
    [
      {
        kind: 'custom',
        // Items are built anew on each change of volume; the fixed key marks the slider as the
        // same one.
        render: () => (
          <MenuVolumeSlider
            key="volume"
            label={isInput ? translate('Giriş sesi') : translate('Çıkış sesi')}
            value={volume}
            max={MAX_VOLUME}
            onChange={(percent) => audio.set({ [isInput ? 'inputVolume' : 'outputVolume']: percent })}
          />
        ),
      },
    ],
    [
      {
        label: translate('Ses ayarları'),
        icon: <Settings size={16} />,
        onSelect: () => uiStore.getState().openSettings('voice'),
      },
    ],
  );
  return <Menu {...menu} width={DEVICE_MENU_WIDTH} items={items} />;
}
