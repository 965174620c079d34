import { Headphones, HeadphoneOff, Mic, MicOff, PhoneOff, Video, VideoOff } from 'lucide-react';
import { translate } from '../../core/translate.ts';
import { voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import { useHearingControl, useMicControl } from '../panel/own-controls.ts';
import { CallControlButton } from './CallControlButton.tsx';
import './call-controls.css';

/** The large buttons under the stage. */
export function CallControls() {
  const mic = useMicControl();
  const hearing = useHearingControl();
  return (
    <div role="toolbar" aria-label={translate('Arama denetimleri')} className="call-controls">
      <span className="group">
        <CallControlButton
          label={mic.label}
          hint={mic.hint}
          danger={mic.isOff}
          disabled={mic.isDisabled}
          onClick={mic.toggle}
        >
          {mic.isCrossed ? <MicOff size={20} aria-hidden /> : <Mic size={20} aria-hidden />}
        </CallControlButton>
        <CallControlButton
          label={hearing.label}
          danger={hearing.isOff}
          disabled={hearing.isDisabled}
          onClick={hearing.toggle}
        >
          {hearing.isCrossed ? <HeadphoneOff size={20} aria-hidden /> : <Headphones size={20} aria-hidden />}
        </CallControlButton>
      </span>
      <span className="group">
        <CameraButton />
      </span>
      <span className="group">
        <CallControlButton
          label={translate('Bağlantıyı kes')}
          hangup
          onClick={() => void voiceFacade.leave().catch(() => {})}
        >
          <PhoneOff size={20} aria-hidden />
        </CallControlButton>
      </span>
    </div>
  );
}

function CameraButton() {
  const isOn = voiceSessionStore((session) => session.camera);
  const canStream = voiceSessionStore((session) => session.canStream);
  const isAfk = voiceSessionStore((session) => session.afk);
  const label = isAfk
    ? translate('AFK kanalında görüntü açılamaz')
    : !canStream
      ? translate('Bu sunucuda görüntü açma iznin yok')
      : isOn
        ? translate('Kamerayı kapat')
        : translate('Kamerayı aç');
  return (
    <CallControlButton label={label} active={isOn} disabled={!canStream} onClick={voiceFacade.toggleCamera}>
      {canStream ? <Video size={20} aria-hidden /> : <VideoOff size={20} aria-hidden />}
    </CallControlButton>
  );
}
