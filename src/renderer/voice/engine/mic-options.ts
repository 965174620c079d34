/** What the microphone is opened and sent with. */
import type { AudioSettings } from '../../core/stores/index.ts';
import type { Track, VoiceRoom } from './media-room.ts';

export const micConstraints: (settings: AudioSettings) => MediaTrackConstraints = () => ({});

/** Of the session's channel, kbit/s. */
export const channelBitrate: () => number = () => 64;

export const canPublishSource: (room: VoiceRoom, source: Track.Source) => boolean = () => true;

/** The suppressor that needs a large model is asked for. */
export const usesDfn3 = ({ noise, hifi }: Pick<AudioSettings, 'noise' | 'hifi'>): boolean =>
  noise === 'dfn3' && !hifi;
