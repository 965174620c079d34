/*
 * Turns the user's own camera on and off: gets access, captures, blurs, publishes and shows it in
 * the session. A start is a chain of awaits during which a stop or a change of room can happen, so
 * it remembers `camCancel` and the room, and gives up once either differs. Until publishing
 * succeeds the track is held in `engine.camPending`, from then on in `engine.camTrack`; stopping
 * clears both.
 */
import type { Id } from '../../../domain/records.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { audioStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { toast } from '../../shell/kit/index.ts';
import { BlurProcessor } from './blur.ts';
import {
  createLocalVideoTrack,
  type LocalVideoTrack,
  Track,
  TrackEvent,
  type TrackPublishOptions,
  VideoPresets,
} from './media-room.ts';
import { adviceOn } from './message-of.ts';
import { isMissingDevice } from './mic-options.ts';
import type { VoiceEngine } from './voice-engine.ts';

/**
 * Two smaller copies, 180p and 360p, go out beside the captured 720p picture, so that a receiver
 * with little room can take less.
 */
const PUBLISH_OPTIONS: TrackPublishOptions = {
  source: Track.Source.Camera,
  videoCodec: 'vp8',
  simulcast: true,
  videoSimulcastLayers: [VideoPresets.h180, VideoPresets.h360],
  videoEncoding: { maxBitrate: 1_700_000, maxFramerate: 30, priority: 'low' },
};

const session = () => voiceSessionStore.getState();

/**
 * A camera that is still starting counts as on, so a second press cancels the start instead of
 * beginning another.
 */
export function toggleCamera(engine: VoiceEngine): void {
  void (engine.camTrack || engine.camStarting ? stopCamera(engine) : startCamera(engine));
}

export function startCamera(engine: VoiceEngine): Promise<void> {
  // Callers during a start share its promise; a second capture is not opened.
  if (engine.camStarting) return engine.camStarting;
  const starting: Promise<void> = start(engine).finally(() => {
    // After a stop, a newer start may already have its own promise here, which the older one must
    // not clear.
    if (engine.camStarting === starting) engine.camStarting = null;
  });
  engine.camStarting = starting;
  return starting;
}

async function start(engine: VoiceEngine): Promise<void> {
  const { room, camCancel } = engine;
  if (!room || engine.camTrack || !session().canStream) return;
  // `stopCamera` raises `engine.camCancel`, so a start that remembers 4 is over once it reads 5.
  // Check this after each await before touching the engine.
  const isLive = () => engine.camCancel === camCancel && engine.room === room;

  // Without `window.korva`, or when asking fails, `access` is undefined and the capture itself
  // shows whether the camera may be used.
  const access = await window.korva?.cameraAccess().catch(() => undefined);
  if (!isLive()) return;
  if (access && !access.granted) return tellRefused();

  // The handler returns nothing, so a failed capture arrives below as an undefined track. After a
  // stop the failure is recorded, but the user is not told.
  const track = await openCamera(isLive).catch((error: unknown) => {
    diagEvent('camera.error', { error });
    if (isLive()) tellFailure(error);
  });
  if (!track) return;
  const cancelled = (at: string) => {
    diagEvent('camera.start-cancelled', { at });
    track.stop();
  };
  if (!isLive()) return cancelled('capture');
  // From here `stopCamera` can reach the track and end the capture at once, without waiting for
  // blur or publishing.
  engine.camPending = track;
  // Remembered to notice a choice made during the awaits below: with 'off' here and another level
  // at the end, the blur is applied once more.
  const { cameraBlur } = audioStore.getState();
  // Before publishing, so that the picture doesn't go out sharp first. `applyBlur` catches a
  // processor that fails to load, and the start goes on.
  await applyBlur(engine, track);
  if (!isLive()) return cancelled('blur');
  try {
    await room.localParticipant.publishTrack(track, PUBLISH_OPTIONS);
  } catch (error) {
    track.stop();
    // After a stop `camPending` may belong to a newer start, so it is left alone.
    if (!isLive()) return;
    engine.camPending = null;
    diagEvent('camera.publish-failed', { error });
    toast.error(translate('Kamera açılamadı'), { description: adviceOn(error) });
    return;
  }
  // A stop during publishing found no `camTrack` and so unpublished nothing; that has to be made
  // up for here.
  if (!isLive()) {
    cancelled('publish');
    await room.localParticipant.unpublishTrack(track, true).catch(() => {});
    return;
  }
  engine.camPending = null;
  engine.camTrack = track;
  track.on(TrackEvent.Muted, () => endLostCamera(engine, track));
  diagEvent('camera.start', { ...track.getSourceTrackSettings() });
  showOwnCamera(room.localParticipant.identity, track);
  engine.sendState();
  // Chosen while it started.
  if (audioStore.getState().cameraBlur !== cameraBlur) {
    engine.queueSettings('camera.blur-failed', () => applyBlur(engine, track));
  }
}

export async function stopCamera(engine: VoiceEngine): Promise<void> {
  // Ends a start in flight at its next `isLive` check.
  engine.camCancel += 1;
  // Lets a new start begin right away instead of being handed the cancelled one.
  engine.camStarting = null;
  engine.camPending?.stop();
  engine.camPending = null;
  const { camTrack: track, room } = engine;
  if (!track) return;
  // Cleared before the track stops and before the await, so a second stop or a late mute event
  // finds nothing to do.
  engine.camTrack = null;
  diagEvent('camera.stop');
  track.stop();
  if (room) showOwnCamera(room.localParticipant.identity, null);
  engine.sendState();
  // Comes last: the session and the others learn that the camera is off without waiting for this.
  await room?.localParticipant.unpublishTrack(track, true).catch(() => {});
}

/** After the room was entered anew: the media library may have failed to send the camera there as well. */
export async function resendCamera(engine: VoiceEngine): Promise<void> {
  if (!engine.camTrack || engine.room?.localParticipant.getTrackPublication(Track.Source.Camera)) return;
  // The stop must come first, since a start does nothing while `camTrack` is set.
  await stopCamera(engine);
  await startCamera(engine);
}

/** Nobody mutes a camera: it has gone, and the media library, which has found no other, shows nothing more. */
function endLostCamera(engine: VoiceEngine, track: LocalVideoTrack): void {
  // An event from a track that was stopped or replaced must not end the present one.
  if (engine.camTrack !== track) return;
  diagEvent('camera.lost');
  void stopCamera(engine);
  tellMissing();
}

/** Brings the camera's picture in line with what the user has chosen. Without blur it goes on as it is. */
export async function applyBlur(engine: VoiceEngine, track: LocalVideoTrack): Promise<void> {
  const { cameraBlur: level } = audioStore.getState();
  const processor = track.getProcessor();
  if (level === 'off') {
    if (!processor) return;
    await track.stopProcessor().catch((error: unknown) => diagEvent('camera.blur-stop-failed', { error }));
    return;
  }
  // A blur that is already running only changes its level; the processor is not built again.
  if (processor instanceof BlurProcessor) return processor.setLevel(level);
  try {
    await track.setProcessor(new BlurProcessor(level));
    diagEvent('camera.blur', { level });
  } catch (error) {
    // The track was stopped while the processor loaded, so the failure concerns nobody.
    if (track !== engine.camTrack && track !== engine.camPending) return;
    diagEvent('camera.blur-failed', { error });
    toast.error(translate('Arka plan bulanıklığı açılamadı'), {
      id: 'camera-blur',
      description: translate(
        'Kamera bulanıklık olmadan açık. Ekran kartı sürücüsünü güncelleyip tekrar deneyebilirsin.',
      ),
    });
  }
}

/** The chosen one, or the system's own where that one is gone. */
async function openCamera(isLive: () => boolean): Promise<LocalVideoTrack> {
  const { cameraDeviceId: deviceId } = audioStore.getState();
  const { resolution } = VideoPresets.h720;
  if (deviceId === 'default') return createLocalVideoTrack({ resolution });
  try {
    return await createLocalVideoTrack({ deviceId, resolution });
  } catch (error) {
    // Only a missing device leads to the system's camera; a refusal or a busy camera is passed on
    // to `tellFailure`. After a stop no second capture is opened.
    if (!isMissingDevice(error) || !isLive()) throw error;
    return createLocalVideoTrack({ resolution });
  }
}

function tellFailure(error: unknown): void {
  const name = error instanceof Error ? error.name : '';
  // A refusal and a missing device have messages of their own, shared with the access check and
  // with a lost camera; only the rest is worded here.
  if (name === 'NotAllowedError') return tellRefused();
  if (isMissingDevice(error)) return tellMissing();
  const [title, description] =
    name === 'NotReadableError'
      ? [
          translate('Kamera kullanımda'),
          translate('Kamerayı başka bir uygulama kullanıyor olabilir; onu kapatıp tekrar dene.'),
        ]
      : [translate('Kamera açılamadı'), adviceOn(error)];
  toast.error(title, { id: 'camera-error', description });
}

function tellMissing(): void {
  toast.error(translate('Kamera bulunamadı'), {
    id: 'camera-error',
    description: translate('Bir kamera bağlayıp tekrar dene.'),
  });
}

/**
 * The advice depends on where the app runs: in a browser the address bar, on the desktop the
 * settings of macOS or else of Windows.
 */
function tellRefused(): void {
  toast.error(translate('Kamera izni verilmedi'), {
    id: 'camera-error',
    description: !window.korva
      ? translate('Adres çubuğundaki simgeden bu sayfaya izin ver.')
      : navigator.userAgent.includes('Mac')
        ? translate('Sistem Ayarları > Gizlilik ve Güvenlik > Kamera bölümünden KORVA’ya izin ver.')
        : translate(
            'Windows Ayarları > Gizlilik ve güvenlik > Kamera bölümünden masaüstü uygulamalarına izin ver.',
          ),
  });
}

/** Null: it is off. */
function showOwnCamera(me: Id, track: LocalVideoTrack | null): void {
  // Builds a new map without the own entry and adds the track again if there is one; other
  // people's cameras stay as they are.
  const { [me]: _, ...others } = session().cameraTracks;
  session().set({ camera: track !== null, cameraTracks: track ? { ...others, [me]: track } : others });
}
