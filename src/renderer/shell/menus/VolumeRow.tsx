/*
 * Draws a volume slider in percent and wraps it twice as a custom menu item, once for a person's
 * voice and once for their stream. Each wrapper reads the current level from audioStore and writes
 * changes back there, so the slider keeps no value of its own. A level that was never set counts
 * as 100.
 */
import type { Id } from '../../../domain/records.ts';
import { audioStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { type MenuItemRecord, Slider } from '../kit/index.ts';

interface Props {
  label: string;
  /** Percent. */
  value: number;
  max: number;
  onChange(value: number): void;
}

/**
 * The end of a stream's slider and the middle of a person's, which runs to 2 * 100 = 200. Only a
 * slider that goes beyond this value gets a notch, and the notch stands here.
 */
const FULL = 100;

/** A row of a menu that sets how loud something is. */
export const VolumeRow = ({ label, value, max, onChange }: Props) => (
  <div className="px-2 pt-2 pb-1">
    <div aria-hidden className="flex justify-between text-meta text-muted">
      <span className="font-semibold">{label}</span>
      <span>{percent(value)}</span>
    </div>
    <Slider
      label={label}
      value={value}
      max={max}
      notch={max > FULL ? FULL : undefined}
      format={percent}
      onChange={onChange}
    />
  </div>
);

const percent = (n: number): string => translate('%{n}', { n });

export const userVolumeItem = (userId: Id): MenuItemRecord => ({
  kind: 'custom',
  render: () => <UserVolume key="user-volume" userId={userId} />,
});

export const streamVolumeItem = (userId: Id): MenuItemRecord => ({
  kind: 'custom',
  render: () => <StreamVolume key="stream-volume" userId={userId} />,
});

function UserVolume({ userId }: { userId: Id }) {
  const value = audioStore(({ userVolumes }) => userVolumes[userId] ?? FULL);
  return (
    <VolumeRow
      label={translate('Kullanıcı ses düzeyi')}
      value={value}
      max={2 * FULL}
      onChange={(percentage) => audioStore.getState().setUserVolume(userId, percentage)}
    />
  );
}

function StreamVolume({ userId }: { userId: Id }) {
  // A muted stream reads 0 whatever level is stored for it. A stored level above the slider's end
  // is cut: 150 shows as 100.
  const value = audioStore(({ streamVolumes, streamMutes }) =>
    streamMutes[userId] ? 0 : Math.min(FULL, streamVolumes[userId] ?? FULL),
  );
  return (
    <VolumeRow
      label={translate('Yayın ses düzeyi')}
      value={value}
      max={FULL}
      onChange={(percentage) => audioStore.getState().setStreamVolume(userId, percentage)}
    />
  );
}
