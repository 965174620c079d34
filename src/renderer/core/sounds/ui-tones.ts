/** The tones of the interface. */
import { prefsStore, type SoundGroup } from '../stores/prefs-store.ts';
import { playNotificationSound } from './notification-sounds.ts';
import {
  NOTE_A4,
  NOTE_A5,
  NOTE_C5,
  NOTE_C6,
  NOTE_D5,
  NOTE_E4,
  NOTE_E5,
  NOTE_G4,
  NOTE_G5,
  type Note,
  playTones,
} from './synthesizer.ts';

interface Recipe {
  notes: Note[];
  gain: number;
  brightness: number;
}

const RECIPES = {
  join: {
    notes: [
      [NOTE_E5, 0, 0.18, 0.8],
      [NOTE_A5, 0.105, 0.36],
    ],
    gain: 0.055,
    brightness: 1,
  },
  leave: {
    notes: [
      [NOTE_E5, 0, 0.26, 0.8],
      [NOTE_A4, 0.16, 0.42],
    ],
    gain: 0.05,
    brightness: 0.65,
  },
  selfJoin: {
    notes: [
      [NOTE_C5, 0, 0.18, 0.75],
      [NOTE_E5, 0.09, 0.18, 0.85],
      [NOTE_G5, 0.18, 0.36],
    ],
    gain: 0.06,
    brightness: 1,
  },
  selfLeave: {
    notes: [
      [NOTE_C5, 0, 0.22, 0.8],
      [NOTE_G4, 0.13, 0.24, 0.85],
      [NOTE_E4, 0.28, 0.42],
    ],
    gain: 0.05,
    brightness: 0.65,
  },
  mute: {
    notes: [
      [NOTE_G4, 0, 0.18],
      [NOTE_E4, 0.05, 0.22],
    ],
    gain: 0.05,
    brightness: 0.6,
  },
  unmute: {
    notes: [
      [NOTE_E4, 0, 0.16],
      [NOTE_A4, 0.05, 0.24],
    ],
    gain: 0.05,
    brightness: 0.6,
  },
  deafen: {
    notes: [
      [NOTE_A4, 0, 0.2],
      [NOTE_E4, 0.06, 0.32],
    ],
    gain: 0.05,
    brightness: 0.5,
  },
  undeafen: {
    notes: [
      [NOTE_E4, 0, 0.18],
      [NOTE_A4, 0.06, 0.3],
    ],
    gain: 0.05,
    brightness: 0.5,
  },
  streamStart: {
    notes: [
      [NOTE_C5, 0, 0.35],
      [NOTE_E5, 0.055, 0.35],
      [NOTE_G5, 0.11, 0.4],
      [NOTE_C6, 0.165, 0.8],
    ],
    gain: 0.05,
    brightness: 1.4,
  },
  streamStop: {
    notes: [
      [NOTE_G5, 0, 0.35, 0.8],
      [NOTE_D5, 0.065, 0.35, 0.8],
      [NOTE_G4, 0.13, 0.6, 0.8],
    ],
    gain: 0.045,
    brightness: 1,
  },
  viewerJoin: {
    notes: [
      [NOTE_G5, 0, 0.3],
      [NOTE_C6, 0.06, 0.45],
    ],
    gain: 0.04,
    brightness: 1.2,
  },
  viewerLeave: {
    notes: [
      [NOTE_C6, 0, 0.3, 0.8],
      [NOTE_G5, 0.06, 0.45, 0.8],
    ],
    gain: 0.035,
    brightness: 1.1,
  },
  ring: {
    notes: [
      [NOTE_E5, 0, 0.3],
      [NOTE_A5, 0.09, 0.3],
      [NOTE_C6, 0.18, 0.45],
      [NOTE_E5, 0.62, 0.3],
      [NOTE_A5, 0.71, 0.3],
      [NOTE_C6, 0.8, 0.5],
    ],
    gain: 0.05,
    brightness: 1.1,
  },
  ringback: {
    notes: [
      [NOTE_A4, 0, 0.5, 0.8],
      [NOTE_E5, 0.12, 0.6, 0.8],
    ],
    gain: 0.035,
    brightness: 0.6,
  },
} satisfies Record<string, Recipe>;

const play = ({ notes, gain, brightness }: Recipe): void => playTones(notes, gain, brightness);

/** Sounds only while the user wants to hear this group. */
const inGroup = (group: SoundGroup, recipe: Recipe) => () => {
  if (prefsStore.getState().sounds[group]) play(recipe);
};

export const uiTones = {
  join: inGroup('voice', RECIPES.join),
  leave: inGroup('voice', RECIPES.leave),
  selfJoin: inGroup('voice', RECIPES.selfJoin),
  selfLeave: inGroup('voice', RECIPES.selfLeave),
  mute: inGroup('self', RECIPES.mute),
  unmute: inGroup('self', RECIPES.unmute),
  deafen: inGroup('self', RECIPES.deafen),
  undeafen: inGroup('self', RECIPES.undeafen),
  streamStart: inGroup('stream', RECIPES.streamStart),
  streamStop: inGroup('stream', RECIPES.streamStop),
  viewerJoin: inGroup('stream', RECIPES.viewerJoin),
  viewerLeave: inGroup('stream', RECIPES.viewerLeave),
  ring: () => play(RECIPES.ring),
  ringback: () => play(RECIPES.ringback),
  message: () => playNotificationSound('message'),
  mention: () => playNotificationSound('mention'),
  dm: () => playNotificationSound('dm'),
  /** A sample of a group for the settings, whether it is on or off. */
  preview: (group: SoundGroup) =>
    play({ voice: RECIPES.join, self: RECIPES.mute, stream: RECIPES.streamStart }[group]),
};
