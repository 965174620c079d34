/** Plays the others: how loud, on which device, and whether at all. */
import type { Id } from '../../../domain/records.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { isBlockedMuted, isLocallyMuted } from '../../core/people/index.ts';
import { audioStore, listDevices } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { isEffectivelyDeafened, voiceSessionStore } from '../../core/voice/index.ts';
import { toast } from '../../shell/kit/index.ts';
import { presence } from './devices.ts';
import {
  type RemoteParticipant,
  type RemoteTrack,
  type RemoteTrackPublication,
  Track,
} from './media-room.ts';
import { RemoteAudioPlayer } from './remote-audio-player.ts';
import type { VoiceEngine } from './voice-engine.ts';

const { Source } = Track;

/** The sound of a stream may come late, but not in pieces. */
const STREAM_BUFFER_MS = 60;

export const playerKey = (identity: Id, source: Track.Source): string => `${identity}:${source}`;

export function play(
  engine: VoiceEngine,
  participant: RemoteParticipant,
  source: Track.Source,
  track: RemoteTrack,
): void {
  const key = playerKey(participant.identity, source);
  engine.players.get(key)?.stop();
  const player = new RemoteAudioPlayer(
    track.mediaStreamTrack,
    audioSink(),
    engine.playbackCtx,
    engine.syncPlaybackCtx,
  );
  engine.players.set(key, player);
  const { receiver } = track;
  if (source === Source.ScreenShareAudio && receiver && 'jitterBufferTarget' in receiver) {
    receiver.jitterBufferTarget = STREAM_BUFFER_MS;
  }
  applyVolume(engine, participant);
  player
    .start(audioStore.getState().outputDeviceId)
    .catch((err: unknown) => diagEvent('audio.play-failed', { key, err }));
  diagEvent('audio.player', { key, webAudio: player.webAudio });
}

export function applyVolume(
  { players }: VoiceEngine,
  { identity }: Pick<RemoteParticipant, 'identity'>,
): void {
  const { outputVolume, userVolumes, streamVolumes, streamMutes, normalize } = audioStore.getState();
  const isDeaf = isEffectivelyDeafened(voiceSessionStore.getState());
  const out = outputVolume / 100;
  const voice = isDeaf || isLocallyMuted(identity) ? 0 : ((userVolumes[identity] ?? 100) / 100) * out;
  const isStreamMuted = isDeaf || streamMutes[identity] || isBlockedMuted(identity);
  const stream = isStreamMuted ? 0 : (Math.min(100, streamVolumes[identity] ?? 100) / 100) * out;
  players.get(playerKey(identity, Source.Microphone))?.set(voice, normalize);
  players.get(playerKey(identity, Source.ScreenShareAudio))?.set(Math.min(1, stream), false);
}

/** Who hears nothing receives nothing. */
export function applyDeaf(_engine: VoiceEngine, publication: RemoteTrackPublication): void {
  const isSound = [Source.Microphone, Source.ScreenShareAudio].includes(publication.source);
  if (!isSound || !publication.isDesired) return;
  const isHeard = !isEffectivelyDeafened(voiceSessionStore.getState());
  if (publication.isEnabled !== isHeard) publication.setEnabled(isHeard);
}

/** Everybody's volume, and whether their sound is received at all. */
export function applyHearing(engine: VoiceEngine): void {
  for (const participant of engine.room?.remoteParticipants.values() ?? []) {
    engine.applyVolume(participant);
    for (const publication of participant.trackPublications.values()) engine.applyDeaf(publication);
  }
}

/** A page in which nobody has clicked yet may make no sound before its microphone is open. */
export function startSilentPlayers(engine: VoiceEngine): void {
  for (const player of engine.players.values()) player.startAgain();
  syncPlaybackCtx(engine);
}

/** The context costs something, and few voices need it. */
export function syncPlaybackCtx({ playbackCtx, players }: VoiceEngine): void {
  if (!playbackCtx || playbackCtx.state === 'closed') return;
  const isNeeded = [...players.values()].some(({ webAudio }) => webAudio);
  // Asked for each time: an earlier answer may still be on its way.
  (isNeeded ? playbackCtx.resume() : playbackCtx.suspend()).catch(() => {});
}

/** The output device to open a room with; the system's own where the chosen one is gone. */
export async function resolveOutputDevice(deviceId: string): Promise<string> {
  if (!deviceId || presence(await listDevices(), 'audiooutput', deviceId) !== 'absent') {
    return deviceId || 'default';
  }
  diagEvent('voice.output-fallback', { id: deviceId });
  toast.warning(translate('Seçili kulaklık bulunamadı'), {
    id: 'output-fallback',
    description: translate(
      'Varsayılan ses çıkışı kullanılıyor. Ayarlar > Ses ve görüntü bölümünden değiştirebilirsin.',
    ),
  });
  return 'default';
}

/** Where the elements live that play. */
function audioSink(): HTMLElement {
  const id = 'korva-audio';
  const known = document.getElementById(id);
  if (known) return known;
  const sink = Object.assign(document.createElement('div'), { id, hidden: true });
  return document.body.appendChild(sink);
}
