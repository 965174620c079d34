import {
  activeAudioProfile,
  applyAudioProfile,
  audioStore,
  profileDisplayName,
} from '../core/stores/index.ts';
import { translate } from '../core/translate.ts';
import type { MenuItemRecord } from '../shell/kit/index.ts';

/** The part of a voice menu that changes the audio profile; nothing where all profiles were deleted. */
export function audioProfileMenuItems(): MenuItemRecord[] {
  const { profiles } = audioStore.getState();
  if (!profiles.length) return [];
  const active = activeAudioProfile();
  return [
    { kind: 'label', label: translate('Ses profili') },
    ...profiles.map((profile) => ({
      label: profileDisplayName(profile),
      selected: profile === active,
      onSelect: () => applyAudioProfile(profile.id),
    })),
  ];
}
