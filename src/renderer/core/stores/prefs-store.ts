/** How the page looks and behaves, kept on this device and mostly shared with the user's other ones. */
import type { Id } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { isPlainObject, readLocal, readLocalText, writeLocal } from './local-data.ts';
import { type FieldReaders, groupLike, isText, listOf, storedOver, within } from './stored-fields.ts';

export interface Prefs {
  /** Of the whole interface, in the desktop program. */
  zoom: number;
  /** Pixels. */
  chatSize: number;
  compact: boolean;
  reduceMotion: boolean;
  roleColors: boolean;
  unreadCounts: boolean;
  inviteEmbeds: boolean;
  linkEmbeds: boolean;
  /** Which interface tones play: others in voice, my own microphone, streams. */
  sounds: Record<SoundGroup, boolean>;
  developer: boolean;
  shareActivity: boolean;
  shareListening: boolean;
  overlay: boolean;
  overlayCorner: 'tl' | 'tr' | 'bl' | 'br';
  overlayOnlySpeaking: boolean;
  /** Percent. */
  soundboardVolume: number;
  accent: string;
  theme: 'graphite' | 'oled' | 'soft';
  /** Tints the interface with the colour of the current server's icon. */
  serverAccent: boolean;
  chatFont: 'onest' | 'system' | 'legible';
  chatLeading: 'tight' | 'normal' | 'loose';
  /** Pixels. */
  groupGap: number;
  hideAvatars: boolean;
  clock: '24' | '12';
  relativeTime: boolean;
  railSize: PrefSize;
  voiceAvatar: PrefSize;
  highContrast: boolean;
  underlineLinks: boolean;
  /** Percent. */
  saturation: number;
  speakColor: 'green' | 'blue' | 'yellow';
  speakRing: 'thin' | 'thick' | 'double';
  sendKey: 'enter' | 'ctrl-enter';
  spellcheck: boolean;
  /** As many as there are by default. */
  quickReactions: string[];
  /** The quick reactions follow the emoji used last. */
  quickAuto: boolean;
  /** 0: none. */
  skinTone: number;
  voiceLayout: 'grid' | 'speaker';
  soundFavorites: Id[];
  /** Percent. */
  overlayOpacity: number;
  overlaySize: PrefSize;
  overlayAvatars: boolean;
  /** "primary" or the id of a display. */
  overlayDisplay: string;
  autoJoinVoice: boolean;
  lastVoice: { serverId: Id; channelId: Id } | null;
  /** The voice set-up of the first run was completed or skipped. */
  onboardingDone: boolean;
  compressImages: boolean;
  customGames: { exe: string; name: string }[];
  hiddenGames: string[];
}

export type PrefSize = 'sm' | 'md' | 'lg';
export type SoundGroup = 'voice' | 'self' | 'stream';

export interface PrefsState extends Prefs {
  /** Changes some preferences and keeps them. */
  set(change: Partial<Prefs>): void;
}

export const PREFS_KEY = 'korva.prefs';

export const DEFAULT_PREFS: Readonly<Prefs> = {
  zoom: 1,
  chatSize: 15,
  compact: false,
  reduceMotion: false,
  roleColors: true,
  unreadCounts: true,
  inviteEmbeds: true,
  linkEmbeds: true,
  sounds: { voice: true, self: true, stream: true },
  developer: false,
  shareActivity: true,
  shareListening: true,
  overlay: true,
  overlayCorner: 'tl',
  overlayOnlySpeaking: false,
  soundboardVolume: 70,
  accent: '#FF7A4D',
  theme: 'graphite',
  serverAccent: false,
  chatFont: 'onest',
  chatLeading: 'normal',
  groupGap: 16,
  hideAvatars: false,
  clock: '24',
  relativeTime: false,
  railSize: 'md',
  voiceAvatar: 'md',
  highContrast: false,
  underlineLinks: false,
  saturation: 100,
  speakColor: 'green',
  speakRing: 'thin',
  sendKey: 'enter',
  spellcheck: false,
  quickReactions: ['👍', '❤️', '😂', '😮', '😢', '🔥'],
  quickAuto: false,
  skinTone: 0,
  voiceLayout: 'grid',
  soundFavorites: [],
  overlayOpacity: 100,
  overlaySize: 'md',
  overlayAvatars: true,
  overlayDisplay: 'primary',
  autoJoinVoice: false,
  lastVoice: null,
  onboardingDone: false,
  compressImages: true,
  customGames: [],
  hiddenGames: [],
};

/** What "reset the appearance" leaves as it is. What others see of me is no matter of looks. */
export const PREFS_KEPT_ON_RESET = [
  'soundFavorites',
  'lastVoice',
  'onboardingDone',
  'shareActivity',
  'shareListening',
  'customGames',
  'hiddenGames',
] as const;

export const PREFS_READERS: FieldReaders<Prefs> = {
  chatSize: within(12, 20),
  sounds: groupLike(DEFAULT_PREFS.sounds),
  saturation: within(0, 100),
  quickReactions: (value) => {
    if (!Array.isArray(value) || !value.every((text) => isText(text) && text !== '')) return undefined;
    // Stored when there were more or fewer of them: what somebody chose stays.
    const standard = DEFAULT_PREFS.quickReactions;
    return [...value, ...standard.filter((emoji) => !value.includes(emoji))].slice(0, standard.length);
  },
  soundFavorites: listOf(isText),
  overlayOpacity: within(40, 100),
  lastVoice: (value) =>
    isPlainObject(value) && isText(value.serverId) && isText(value.channelId) ? value : undefined,
  customGames: listOf((game) => isPlainObject(game) && isText(game.exe) && isText(game.name)),
  hiddenGames: listOf(isText),
};

export const prefsStore = createStore<PrefsState>((setState) => ({
  ...loadAppPrefs(),
  set(change) {
    setState(change);
    // Another window may have changed something else since.
    writeLocal(PREFS_KEY, { ...loadAppPrefs(), ...change });
  },
}));

export const currentPrefs = (): PrefsState => prefsStore.getState();

/** What is stored, over the defaults. */
export function loadAppPrefs(): Prefs {
  const stored = readLocal(PREFS_KEY);
  return isPlainObject(stored)
    ? storedOver({ ...DEFAULT_PREFS, onboardingDone: true }, stored, PREFS_READERS)
    : // Whoever has set up their audio once needs no first-run set-up.
      { ...DEFAULT_PREFS, onboardingDone: readLocalText('korva.audio') !== null };
}
