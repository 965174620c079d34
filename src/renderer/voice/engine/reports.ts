/** What the gateway, the desktop program and the user are told about the session. */
import type { Id } from '../../../domain/records.ts';
import { gateway } from '../../core/gateway/index.ts';
import { translate } from '../../core/translate.ts';
import { isEffectivelyDeafened, isEffectivelyMuted, voiceSessionStore } from '../../core/voice/index.ts';
import { toast } from '../../shell/kit/index.ts';
import { blurInUse } from './blur.ts';
import type { VoiceEngine } from './voice-engine.ts';

const WARN_AGAIN_MS = 600_000;
const WARNING_SHOWS_MS = 12_000;

/**
 * Tells the server where I am; from another channel it moves me. Without a connection nothing waits to be sent: the
 * next one begins with what holds by then (`tellPlace`), and with nothing that the user has changed meanwhile.
 */
export function announce(engine: VoiceEngine, channelId: Id): void {
  engine.announced = channelId;
  engine.isLeaveTaken = true;
  if (gateway.status === 'open') gateway.send('voice_join', { channel_id: channelId });
}

export function announceLeave(engine: VoiceEngine): void {
  engine.isLeaveTaken = engine.announced === null;
  engine.announced = null;
  if (gateway.status === 'open') gateway.send('voice_leave');
}

/** For a new connection: the server may not know yet that I am here, or that I have left. */
export function tellPlace(engine: VoiceEngine): void {
  const { channelId, status } = voiceSessionStore.getState();
  if (channelId && status !== 'idle') {
    announce(engine, channelId);
    sendState(engine);
  } else if (!engine.isLeaveTaken) {
    engine.isLeaveTaken = true;
    gateway.send('voice_leave');
  }
}

export function sendState(engine: VoiceEngine): void {
  const { status, muted, gameMuted, deafened, watching, watchingAlso } = voiceSessionStore.getState();
  if (status === 'idle') return;
  gateway.send('voice_state', {
    muted: muted || gameMuted,
    deafened,
    streaming: engine.shareTracks.length > 0,
    video: engine.camTrack !== null,
    watching,
    watching_also: watchingAlso,
    needs_vp8: !playsH264(),
  });
}

/** Some builds of Firefox never do, others only once they have fetched what does it. */
const playsH264 = (): boolean =>
  RTCRtpReceiver.getCapabilities('video')?.codecs.some(({ mimeType }) => mimeType === 'video/H264') ?? true;

export function pushVoiceState(_engine: VoiceEngine): void {
  const session = voiceSessionStore.getState();
  window.korva?.setVoiceState({
    muted: isEffectivelyMuted(session),
    deafened: isEffectivelyDeafened(session),
    connected: session.status !== 'idle',
    blur: blurInUse(),
    sharing: session.sharing !== null,
  });
}

export function announceNetWarn({ netToastAt }: VoiceEngine, kind: 'up' | 'down'): void {
  if (Date.now() - netToastAt[kind] < WARN_AGAIN_MS) return;
  netToastAt[kind] = Date.now();
  const title =
    kind === 'up'
      ? translate('Bağlantın dalgalı: sesin diğerlerine gecikmeli gidiyor')
      : translate('Bağlantın dalgalı: diğerlerinin sesi sana gecikmeli geliyor');
  toast.warning(title, {
    duration: WARNING_SHOWS_MS,
    description: translate(
      'Kablolu bağlantı kullanmayı ya da indirme, yedekleme ve yayın gibi internetini kullanan programları durdurmayı dene.',
    ),
  });
}
