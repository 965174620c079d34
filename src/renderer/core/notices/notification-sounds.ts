/** What sounds for a message: the user's own sound, else a made one. */
import { outputFactor, playSfx, sfxContext } from '../sounds/sfx-context.ts';
import { speakerOf } from '../sounds/speaker.ts';
import { NOTE_C6, NOTE_E6, NOTE_G5, playTones } from '../sounds/synthesizer.ts';
import { audioStore } from '../stores/audio-store.ts';
import { type CustomSoundKind, customSoundBuffer, customSoundsStore } from './custom-sounds.ts';
import { notifyStore } from './notify-store.ts';

/** Recorded sounds are much louder than the made ones. */
const CUSTOM_SOUND_GAIN = 0.25;

export function playNotificationSound(kind: CustomSoundKind): void {
  const volume = notifyStore.getState().volume / 100;
  if (volume <= 0 || !audioStore.getState().soundEffects) return;
  if (!customSoundsStore.getState()[kind]) return playMadeSound(kind, volume);
  playCustomSound(kind, volume).then((played) => {
    if (!played) playMadeSound(kind, volume);
  });
}

/** False when there is no sound of this kind that can be played. */
async function playCustomSound(kind: CustomSoundKind, volume: number): Promise<boolean> {
  if (!audioStore.getState().soundEffects) return true;
  const buffer = await customSoundBuffer(kind, sfxContext().context);
  if (!buffer) return false;
  await playSfx((context) => {
    const sound = new AudioBufferSourceNode(context, { buffer });
    sound
      .connect(new GainNode(context, { gain: CUSTOM_SOUND_GAIN * volume * outputFactor() }))
      .connect(speakerOf(context));
    sound.start();
    return buffer.duration;
  });
  return true;
}

function playMadeSound(kind: CustomSoundKind, volume: number): void {
  if (kind === 'message') playTones([[NOTE_C6, 0, 0.2]], 0.03 * volume, 0.85);
  else {
    const chord = [
      [NOTE_C6, 0, 0.22],
      [NOTE_E6, 0.05, 0.26],
      [NOTE_G5 * 2, 0.1, 0.4],
    ] as const;
    playTones(chord, 0.035 * volume, 0.8);
  }
}
