/** How the page looks and behaves, kept on this device and mostly shared with the user's other ones. */
import type { Id } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { isPlainObject, readLocal, readLocalText, withoutActions, writeLocal } from './local-data.ts';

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
  /** Always six. */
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

/** What "reset the appearance" leaves as it is. */
export const PREFS_KEPT_ON_RESET = ['soundFavorites', 'lastVoice', 'onboardingDone'] as const;

export const prefsStore = createStore<PrefsState>((setState, getState) => ({
  ...loadAppPrefs(),
  set(change) {
    setState(change);
    writeLocal(PREFS_KEY, withoutActions(getState()));
  },
}));

export const currentPrefs = (): PrefsState => prefsStore.getState();

/** What is stored, over the defaults. Fields of a newer version are kept. */
export function loadAppPrefs(stored = readLocal(PREFS_KEY)): Prefs {
  if (!isPlainObject(stored)) {
    // Whoever has set up their audio once needs no first-run set-up.
    return { ...DEFAULT_PREFS, onboardingDone: readLocalText('korva.audio') !== null };
  }
  return {
    ...DEFAULT_PREFS,
    onboardingDone: true,
    ...stored,
    sounds: { ...DEFAULT_PREFS.sounds, ...(isPlainObject(stored.sounds) && stored.sounds) },
    quickReactions: isSixTexts(stored.quickReactions) ? stored.quickReactions : DEFAULT_PREFS.quickReactions,
  };
}

// A function, for it is needed while the store above is made.
function isSixTexts(value: unknown): value is string[] {
  return (
    Array.isArray(value) &&
    value.length === 6 &&
    value.every((text) => typeof text === 'string' && text !== '')
  );
}
