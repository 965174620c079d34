/** The tones of the interface. */
import { playNotificationSound } from '../notices/notification-sounds.ts';
import { prefsStore, type SoundGroup } from '../stores/prefs-store.ts';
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
  tune,
} from './synthesizer.ts';

/**
 * Each entry is a function, and nothing sounds until it is called. Gain and brightness come first,
 * then the notes, which may overlap: in `join` the second begins at 0.105 s while the first lasts
 * until 0.18 s, and the whole ends at 0.465 s. Brightness changes only the overtones: 0.65 in
 * `leave` takes the second partial from 0.22 to 0.143.
 */
const TUNES = {
  join: tune(0.055, 1, [NOTE_E5, 0, 0.18, 0.8], [NOTE_A5, 0.105, 0.36]),
  leave: tune(0.05, 0.65, [NOTE_E5, 0, 0.26, 0.8], [NOTE_A4, 0.16, 0.42]),
  selfJoin: tune(0.06, 1, [NOTE_C5, 0, 0.18, 0.75], [NOTE_E5, 0.09, 0.18, 0.85], [NOTE_G5, 0.18, 0.36]),
  selfLeave: tune(0.05, 0.65, [NOTE_C5, 0, 0.22, 0.8], [NOTE_G4, 0.13, 0.24, 0.85], [NOTE_E4, 0.28, 0.42]),
  mute: tune(0.05, 0.6, [NOTE_G4, 0, 0.18], [NOTE_E4, 0.05, 0.22]),
  unmute: tune(0.05, 0.6, [NOTE_E4, 0, 0.16], [NOTE_A4, 0.05, 0.24]),
  deafen: tune(0.05, 0.5, [NOTE_A4, 0, 0.2], [NOTE_E4, 0.06, 0.32]),
  undeafen: tune(0.05, 0.5, [NOTE_E4, 0, 0.18], [NOTE_A4, 0.06, 0.3]),
  streamStart: tune(
    0.05,
    1.4,
    [NOTE_C5, 0, 0.35],
    [NOTE_E5, 0.055, 0.35],
    [NOTE_G5, 0.11, 0.4],
    [NOTE_C6, 0.165, 0.8],
  ),
  streamStop: tune(0.045, 1, [NOTE_G5, 0, 0.35, 0.8], [NOTE_D5, 0.065, 0.35, 0.8], [NOTE_G4, 0.13, 0.6, 0.8]),
  viewerJoin: tune(0.04, 1.2, [NOTE_G5, 0, 0.3], [NOTE_C6, 0.06, 0.45]),
  viewerLeave: tune(0.035, 1.1, [NOTE_C6, 0, 0.3, 0.8], [NOTE_G5, 0.06, 0.45, 0.8]),
  ring: tune(
    0.05,
    1.1,
    [NOTE_E5, 0, 0.3],
    [NOTE_A5, 0.09, 0.3],
    [NOTE_C6, 0.18, 0.45],
    [NOTE_E5, 0.62, 0.3],
    [NOTE_A5, 0.71, 0.3],
    [NOTE_C6, 0.8, 0.5],
  ),
  ringback: tune(0.035, 0.6, [NOTE_A4, 0, 0.5, 0.8], [NOTE_E5, 0.12, 0.6, 0.8]),
};

/** Sounds only while the user wants to hear this group. */
const inGroup = (group: SoundGroup, play: () => void) => () => {
  // Read at each call, so a changed switch counts from the next tone on. The tune then asks for
  // `soundEffects` itself; both must be on.
  if (prefsStore.getState().sounds[group]) play();
};

/**
 * `ring` and `ringback` are passed on without a group, so only `soundEffects` can silence them
 * here.
 */
export const uiTones = {
  join: inGroup('voice', TUNES.join),
  leave: inGroup('voice', TUNES.leave),
  selfJoin: inGroup('voice', TUNES.selfJoin),
  selfLeave: inGroup('voice', TUNES.selfLeave),
  mute: inGroup('self', TUNES.mute),
  unmute: inGroup('self', TUNES.unmute),
  deafen: inGroup('self', TUNES.deafen),
  undeafen: inGroup('self', TUNES.undeafen),
  streamStart: inGroup('stream', TUNES.streamStart),
  streamStop: inGroup('stream', TUNES.streamStop),
  viewerJoin: inGroup('stream', TUNES.viewerJoin),
  viewerLeave: inGroup('stream', TUNES.viewerLeave),
  ring: TUNES.ring,
  ringback: TUNES.ringback,
  // These three leave the choice of sound to the notifications and ask no group switch here.
  message: () => playNotificationSound('message'),
  mention: () => playNotificationSound('mention'),
  dm: () => playNotificationSound('dm'),
  /** A sample of a group for the settings, whether it is on or off. */
  preview: (group: SoundGroup) =>
    ({ voice: TUNES.join, self: TUNES.mute, stream: TUNES.streamStart })[group](),
};
