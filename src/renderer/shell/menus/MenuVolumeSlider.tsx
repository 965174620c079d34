/*
 * Draws a labelled volume slider as a menu row and wraps it twice, for a person's voice and for
 * their stream. The item functions give the menu a custom record whose `render` mounts a
 * component, and that component reads the audio store itself. Dragging writes to the store, which
 * hands the new value back to the slider.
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
 * Used where no volume is stored. A slider that goes further gets a notch here: a max of 200 has
 * one at 100, a max of 100 has none.
 */
const FULL = 100;

/** A row of a menu that sets how loud something is. */
export const MenuVolumeSlider = ({ label, value, max, onChange }: Props) => (
  <div className="px-(--menu-inset) pt-2 pb-1">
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
  render: () => <UserVolumeSlider key="user-volume" userId={userId} />,
});

export const streamVolumeItem = (userId: Id): MenuItemRecord => ({
  kind: 'custom',
  render: () => <StreamVolumeSlider key="stream-volume" userId={userId} />,
});

function UserVolumeSlider({ userId }: { userId: Id }) {
  // Only a missing volume falls back to 100; a stored 0 stays 0.
  const value = audioStore(({ userVolumes }) => userVolumes[userId] ?? FULL);
  return (
    <MenuVolumeSlider
      label={translate('Kullanıcı ses düzeyi')}
      value={value}
      max={2 * FULL}
      onChange={(percentage) => audioStore.getState().setUserVolume(userId, percentage)}
    />
  );
}

function StreamVolumeSlider({ userId }: { userId: Id }) {
  // A muted stream shows 0 whatever volume is stored, and a stored 150 would show as 100.
  const value = audioStore(({ streamVolumes, streamMutes }) =>
    streamMutes[userId] ? 0 : Math.min(FULL, streamVolumes[userId] ?? FULL),
  );
  return (
    <MenuVolumeSlider
      label={translate('Yayın ses düzeyi')}
      value={value}
      max={FULL}
      onChange={(percentage) => audioStore.getState().setStreamVolume(userId, percentage)}
    />
  );
}
