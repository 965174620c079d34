/** Plays the others: how loud, on which device, and whether at all. */
import type { Id } from '../../../domain/records.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { isBlockedMuted, isLocallyMuted } from '../../core/people/index.ts';
import { followSpeaker } from '../../core/sounds/index.ts';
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
  // Until then Firefox refuses every chosen device too.
  void engine.followChosenDevice();
  syncPlaybackCtx(engine);
}

/** Everything that sounds goes to the chosen device; with `anew` it is opened again. */
export async function followChosenDevice({ players }: VoiceEngine, anew = false): Promise<void> {
  followSpeaker(anew);
  const { outputDeviceId } = audioStore.getState();
  await Promise.all([...players.values()].map((player) => player.setSink(outputDeviceId, anew)));
}

/** The context costs something, and few voices need it. */
export function syncPlaybackCtx({ playbackCtx, players }: VoiceEngine): void {
  if (!playbackCtx || playbackCtx.state === 'closed') return;
  const isNeeded = [...players.values()].some(({ webAudio }) => webAudio);
  // Asked for each time: an earlier answer may still be on its way.
  (isNeeded ? playbackCtx.resume() : playbackCtx.suspend()).catch(() => {});
}

/** While the chosen output device is gone, all is heard on the system's own: the user is told so. */
export async function checkOutputDevice(): Promise<void> {
  const { outputDeviceId } = audioStore.getState();
  if (presence(await listDevices(), 'audiooutput', outputDeviceId) !== 'absent') return;
  diagEvent('voice.output-fallback', { id: outputDeviceId });
  toast.warning(translate('Seçili kulaklık bulunamadı'), {
    id: 'output-fallback',
    description: translate(
      'Varsayılan ses çıkışı kullanılıyor. Ayarlar > Ses ve görüntü bölümünden değiştirebilirsin.',
    ),
  });
}

/** Where the elements live that play. */
function audioSink(): HTMLElement {
  const id = 'korva-audio';
  const known = document.getElementById(id);
  if (known) return known;
  const sink = Object.assign(document.createElement('div'), { id, hidden: true });
  return document.body.appendChild(sink);
}
