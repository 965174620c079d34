/** Saving, changing and applying audio profiles. */
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';
import { type AudioSettings, audioStore } from './audio-store.ts';
import {
  AUDIO_PROFILE_FIELDS,
  type AudioProfile,
  type AudioProfileValues,
  BUILTIN_AUDIO_PROFILES,
} from './builtin-audio-profiles.ts';

const NAME_MAX = 32;

/** The names of the built-in profiles in English: a profile that came from an English device has them. */
const ENGLISH_NAMES: Record<string, string> = { muzik: 'Music', gece: 'Night (whisper)' };

/** Built-in profiles are shown in the page's language until the user renames them. */
export function profileDisplayName({ id, name }: AudioProfile): string {
  const shown = builtinName(id);
  if (shown === undefined) return name;
  const original = BUILTIN_AUDIO_PROFILES.find((profile) => profile.id === id)?.name;
  return [original, shown, ENGLISH_NAMES[id]].includes(name) ? shown : name;
}

export const profileValues = (settings: AudioSettings = audioStore.getState()): AudioProfileValues =>
  Object.fromEntries(
    AUDIO_PROFILE_FIELDS.map((field) => [field, settings[field]]),
  ) as unknown as AudioProfileValues;

/** The first profile that says what the settings are now; a field that it doesn't hold fits anything. */
export const activeAudioProfile = (settings: AudioSettings = audioStore.getState()): AudioProfile | null =>
  settings.profiles.find(({ values }) =>
    AUDIO_PROFILE_FIELDS.every((field) => !(field in values) || values[field] === settings[field]),
  ) ?? null;

/** With a description, a toast says that the profile changed, and why. */
export function applyAudioProfile(profileId: string, description?: string): void {
  const profile = audioStore.getState().profiles.find(({ id }) => id === profileId);
  if (!profile) return;
  const values = AUDIO_PROFILE_FIELDS.filter((field) => field in profile.values).map((field) => [
    field,
    profile.values[field],
  ]);
  audioStore.getState().set(Object.fromEntries(values));
  if (description === undefined) return;
  toast.info(translate('Ses profili: {name}', { name: profileDisplayName(profile) }), {
    id: 'audio-profile',
    description,
    duration: 2500,
  });
}

/** Saves the settings of now under a name. */
export function createAudioProfile(name: string): AudioProfile {
  const random = Math.floor(Math.random() * 36 ** 4);
  const profile = {
    id: `p${Date.now().toString(36)}${random.toString(36).padStart(4, '0')}`,
    name: name.trim().slice(0, NAME_MAX) || translate('Profil'),
    values: profileValues(),
  };
  setProfiles((profiles) => [...profiles, profile]);
  return profile;
}

type ProfilePatch = Partial<Omit<AudioProfile, 'id'>>;

/** A patch whose `device` is undefined ends the binding. */
export function updateAudioProfile(
  profileId: string,
  patch: ProfilePatch | ((profile: AudioProfile) => ProfilePatch),
): void {
  const updated = (profile: AudioProfile): AudioProfile => {
    const changes = typeof patch === 'function' ? patch(profile) : patch;
    const { device, ...others } = { ...profile, ...changes, id: profile.id };
    return device ? { ...others, device } : others;
  };
  setProfiles((profiles) =>
    profiles.map((profile) => (profile.id === profileId ? updated(profile) : profile)),
  );
}

export const deleteAudioProfile = (profileId: string): void =>
  setProfiles((profiles) => profiles.filter(({ id }) => id !== profileId));

const setProfiles = (change: (profiles: AudioProfile[]) => AudioProfile[]) => {
  const { profiles, set } = audioStore.getState();
  set({ profiles: change(profiles) });
};

function builtinName(id: string): string | undefined {
  switch (id) {
    case 'oyun':
      return translate('Oyun');
    case 'muzik':
      return translate('Müzik');
    case 'gece':
      return translate('Gece (fısıltı)');
  }
}
