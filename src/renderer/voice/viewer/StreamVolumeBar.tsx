/*
 * Lets a viewer mute a stream or set its volume, both kept in the audio store by the streamer's
 * id. If the streamer is blocked, a note that the sound is off replaces the controls.
 */
import { Volume1, Volume2, VolumeX } from 'lucide-react';
import type { Id } from '../../../domain/records.ts';
import { useBlockedMuted } from '../../core/people/index.ts';
import { audioStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Slider, Tooltip } from '../../shell/kit/index.ts';

const FULL = 100;
const LOW_BELOW = 60;

/** How loud a stream is. While it is muted this stays in sight. */
export function StreamVolumeBar({ identity }: { identity: Id }) {
  const isBlocked = useBlockedMuted(identity);
  const isMuted = audioStore(({ streamMutes }) => Boolean(streamMutes[identity]));
  // Without a stored value a stream is at 100. A larger one, such as 150, is shown as 100 too, the
  // end of this scale.
  const volume = audioStore(({ streamVolumes }) => Math.min(FULL, streamVolumes[identity] ?? FULL));
  const { setStreamVolume, toggleStreamMute } = audioStore.getState();
  if (isBlocked) {
    return (
      <span role="status" className="veil">
        <VolumeX size={16} aria-hidden />
        {translate('Engellediğin için yayın sesi kapalı')}
      </span>
    );
  }
  // Muting shows 0 but leaves the stored volume alone, so 40 is back at 40 afterwards.
  const shown = isMuted ? 0 : volume;
  // 0 gets the crossed glyph, 1 to 59 the quiet one, and 60 upwards the loud one.
  const Glyph = shown === 0 ? VolumeX : shown < LOW_BELOW ? Volume1 : Volume2;
  return (
    <div data-controls={isMuted ? 'lasting' : ''} className="veil volume">
      <Tooltip label={isMuted ? translate('Yayın sesini aç (M)') : translate('Yayın sesini kapat (M)')}>
        <button
          type="button"
          aria-label={translate('Yayın sesini kapat')}
          aria-pressed={isMuted}
          onClick={() => toggleStreamMute(identity)}
        >
          <Glyph size={18} aria-hidden />
        </button>
      </Tooltip>
      <Slider
        label={translate('Yayın ses düzeyi')}
        value={shown}
        format={percent}
        onChange={(next) => setStreamVolume(identity, next)}
      />
      <span className="number">{percent(shown)}</span>
    </div>
  );
}

/**
 * The sign's place is part of the translated text: 40 becomes '%40'.
 */
const percent = (n: number): string => translate('%{n}', { n });
