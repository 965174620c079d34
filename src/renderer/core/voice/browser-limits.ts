/** What the browser can't do or refuses, in people's words and with the way out. */
import { translate } from '../translate.ts';

/** Why nobody can talk here; null where they can. */
export const noCallReason = (): string | null =>
  'RTCPeerConnection' in window
    ? null
    : translate(
        'Tarayıcın görüşmelere izin vermiyor. Gizlilik ayarlarında ya da eklentilerinde “WebRTC”yi aç, sonra sayfayı yenile.',
      );

/** Why there is no microphone, camera or screen to send; null where the browser gives them. */
export const noCaptureReason = (): string | null =>
  window.isSecureContext
    ? null
    : translate('Tarayıcı mikrofonu, kamerayı ve ekranı yalnızca https adreslerine açar: KORVA’ya öyle gir.');

/** Phones have no way to it, so they aren't offered any. */
export const canShareScreen = (): boolean =>
  !window.isSecureContext || 'getDisplayMedia' in (navigator.mediaDevices ?? {});

/** Only browsers that share the sound of the computer can also silence it for those who share it. */
export const canShareSound = (): boolean =>
  'suppressLocalAudioPlayback' in (navigator.mediaDevices?.getSupportedConstraints() ?? {});
