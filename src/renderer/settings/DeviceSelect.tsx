/*
 * Draws a labelled drop-down for picking a media device and hands the chosen deviceId to its
 * owner, keeping no state itself.
 */
import { translate } from '../core/translate.ts';
import { Select } from '../shell/kit/index.ts';
import { deviceChoices, mediaDeviceLabel } from '../voice/devices.ts';

interface Props {
  label: string;
  devices: readonly MediaDeviceInfo[];
  /** What is stored; it may be unplugged. */
  value: string;
  onChange(deviceId: string): void;
}

export function DeviceSelect({ label, devices: found, value, onChange }: Props) {
  // The list and the selected entry come from the same call, so the stored id is not passed on to
  // Select directly.
  const { devices, selected } = deviceChoices(found, value);
  return (
    <div className="kit-field min-w-0">
      <span aria-hidden className="text-small font-semibold text-fg-2">
        {label}
      </span>
      <Select
        label={label}
        options={devices.map((device) => ({
          value: device.deviceId,
          label: mediaDeviceLabel(device, translate('Bilinmeyen cihaz')),
        }))}
        value={selected}
        onChange={onChange}
      />
    </div>
  );
}
