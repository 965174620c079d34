/*
 * Draws the row of call buttons and binds them to the voice session. Each button reads its own
 * state from the session store and acts through the voice facade, the settings store or a hook for
 * the own microphone and hearing. What isn't allowed is shown as a disabled button whose label
 * gives the reason. The buttons for sounds and listening together need a server, and those for
 * sharing need a client that can share its screen.
 */
import {
  ArrowLeftRight,
  Drum,
  Headphones,
  HeadphoneOff,
  Mic,
  MicOff,
  MonitorOff,
  MonitorUp,
  Music,
  PhoneOff,
  Settings,
  Video,
  VideoOff,
} from 'lucide-react';
import { useRef, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { canShareScreen, noShareReason, voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import { latePopup, Requested, useAnchor } from '../../shell/kit/index.ts';
import { useDeviceMenu } from '../menus/use-device-menu.tsx';
import { STREAM_PRESETS } from '../share-settings.ts';
import { useHearingControl, useMicControl } from '../panel/own-controls.ts';
import { CallControlButton } from './CallControlButton.tsx';
import './call-controls.css';

/**
 * The import runs only when this function is called, so the dialog's code isn't loaded along with
 * the call buttons. The soundboard below works the same way.
 */
const LazyListenTogether = latePopup(
  async () => (await import('../listen/ListenTogetherDialog.tsx')).ListenTogetherDialog,
);

const LazySoundboardPopover = latePopup(
  async () => (await import('../soundboard/SoundboardPopover.tsx')).SoundboardPopover,
);

/** The large buttons under the stage. */
export function CallControls() {
  // Each hook supplies the label, state, handlers and device menu of one button. Its menu is an
  // element of its own and has to be rendered too, which happens after both buttons.
  const mic = useMicControl();
  const hearing = useHearingControl();
  // For these two buttons danger also sets aria-pressed, as no active is given: pressed means that
  // the microphone or the hearing is off.
  return (
    <div data-under-toasts role="group" aria-label={translate('Arama denetimleri')} className="call-controls">
      <span className="group">
        <CallControlButton
          label={mic.label}
          tip={mic.tip}
          hint={mic.hint}
          danger={mic.isOff}
          disabled={mic.isDisabled}
          onClick={mic.toggle}
          onContextMenu={mic.onContextMenu}
        >
          {mic.isCrossed ? <MicOff size={20} aria-hidden /> : <Mic size={20} aria-hidden />}
        </CallControlButton>
        <CallControlButton
          label={hearing.label}
          tip={hearing.tip}
          hint={hearing.hint}
          danger={hearing.isOff}
          disabled={hearing.isDisabled}
          onClick={hearing.toggle}
          onContextMenu={hearing.onContextMenu}
        >
          {hearing.isCrossed ? <HeadphoneOff size={20} aria-hidden /> : <Headphones size={20} aria-hidden />}
        </CallControlButton>
        {mic.menu}
        {hearing.menu}
      </span>
      <span className="group">
        <CameraButton />
        <ShareButtons />
      </span>
      <ServerButtons />
      <span className="group">
        <CallControlButton
          label={translate('Ses ayarları')}
          onClick={() => uiStore.getState().openSettings('voice')}
        >
          <Settings size={20} aria-hidden />
        </CallControlButton>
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

/** Only servers have sounds, and text channels to invite to. */
function ServerButtons() {
  // In a call without a server this is empty, and the whole group is left out, its wrapper
  // included.
  const serverId = voiceSessionStore((session) => session.serverId);
  return (
    serverId && (
      <span className="group">
        <SoundboardButton serverId={serverId} />
        <ListenTogetherButton serverId={serverId} />
      </span>
    )
  );
}

function SoundboardButton({ serverId }: { serverId: Id }) {
  const { anchor, toggle, close } = useAnchor();
  // CallControlButton declares onClick without an event, but toggle wants the element to place the
  // popup at. The ref supplies it.
  const button = useRef<HTMLButtonElement>(null);
  const canSpeak = voiceSessionStore((session) => session.canSpeak);
  const isAfk = voiceSessionStore((session) => session.afk);
  // AFK is asked first: in such a channel the label names that reason even if the right to speak
  // is missing too.
  const label = isAfk
    ? translate('AFK kanalında konuşamazsın')
    : canSpeak
      ? translate('Ses efektleri')
      : translate('Bu kanalda konuşma iznin yok');
  // Giving expanded, even as false, makes this a popup button: it gets aria-expanded in place of
  // aria-pressed, and its tooltip goes away while the popup is open.
  return (
    <>
      <CallControlButton
        buttonRef={button}
        label={label}
        active={anchor !== null}
        expanded={anchor !== null}
        disabled={isAfk || !canSpeak}
        onClick={() => button.current && toggle({ currentTarget: button.current })}
      >
        <Drum size={20} aria-hidden />
      </CallControlButton>
      {anchor && <LazySoundboardPopover serverId={serverId} anchor={anchor} onClose={close} />}
    </>
  );
}

function ListenTogetherButton({ serverId }: { serverId: Id }) {
  // Holds the server's id in place of a mere flag. Requested passes an id and the open state on to
  // the dialog, and closing sets this back to null.
  const [request, setRequest] = useState<Id | null>(null);
  return (
    <>
      <CallControlButton
        label={translate('Birlikte dinle (Spotify Jam)')}
        onClick={() => setRequest(serverId)}
      >
        <Music size={20} aria-hidden />
      </CallControlButton>
      <Requested request={request}>
        {(id, open) => <LazyListenTogether serverId={id} open={open} onClose={() => setRequest(null)} />}
      </Requested>
    </>
  );
}

/**
 * A camera that is on can be switched off whatever the rights are by now. With isOn true and
 * canStream false, the first half of the disabled condition is already false, so the button works.
 * Switching on needs the right to stream and an established connection.
 */
function CameraButton() {
  const isOn = voiceSessionStore((session) => session.camera);
  const { menu, onContextMenu } = useDeviceMenu('camera');
  const canStream = voiceSessionStore((session) => session.canStream);
  const isAfk = voiceSessionStore((session) => session.afk);
  // Before that there is nowhere to send it to.
  const isConnected = voiceSessionStore(({ status }) => status === 'connected');
  // The name stays 'Kamerayı aç' while the camera is on, as aria-pressed already tells the state.
  // Only the tooltip changes to what a click would do. With the camera off, a refusal takes the
  // place of the name, and AFK goes before the missing right.
  const label =
    isOn || (canStream && !isAfk)
      ? translate('Kamerayı aç')
      : isAfk
        ? translate('AFK kanalında görüntü açılamaz')
        : translate('Bu sunucuda görüntü açma iznin yok');
  return (
    <>
      <CallControlButton
        label={label}
        tip={isOn && translate('Kamerayı kapat')}
        hint={translate('Sağ tık: kamera seç')}
        active={isOn}
        disabled={!isOn && !(canStream && isConnected)}
        onClick={voiceFacade.toggleCamera}
        onContextMenu={onContextMenu}
      >
        {isOn || canStream ? <Video size={20} aria-hidden /> : <VideoOff size={20} aria-hidden />}
      </CallControlButton>
      {menu}
    </>
  );
}

/** Begins to share my screen; afterwards its settings, another source, and the end. */
function ShareButtons() {
  // Undefined while nothing is shared. It decides on the tooltip, the pressed look and whether the
  // two further buttons exist.
  const preset = voiceSessionStore(({ sharing }) => sharing?.preset);
  // Null means that sharing is allowed. Otherwise the text serves twice: it disables the button
  // and becomes its label.
  const refusal = voiceSessionStore(noShareReason);
  const { openSharePicker } = uiStore.getState();
  // Has to stay below the hooks, since React needs the same hooks in each render.
  if (!canShareScreen()) return null;
  // The first button keeps its place and opens the same picker before and during a share. The
  // second opens it with 'switch', to change the source while the stream goes on, and the third
  // ends the stream.
  return (
    <>
      <CallControlButton
        label={refusal ?? translate('Ekranını yayınla')}
        tip={preset && translate('Yayın ayarları ({preset})', { preset: STREAM_PRESETS[preset].label })}
        active={preset !== undefined}
        disabled={refusal !== null}
        onClick={() => openSharePicker()}
      >
        <MonitorUp size={20} aria-hidden />
      </CallControlButton>
      {preset && (
        <>
          <CallControlButton
            label={translate('Pencere değiştir')}
            hint={translate('Yayını kapatmadan başka pencere ya da ekran seç')}
            onClick={() => openSharePicker('switch')}
          >
            <ArrowLeftRight size={20} aria-hidden />
          </CallControlButton>
          <CallControlButton
            label={translate('Yayını durdur')}
            stop
            onClick={() => void voiceFacade.stopShare().catch(() => {})}
          >
            <MonitorOff size={20} aria-hidden />
          </CallControlButton>
        </>
      )}
    </>
  );
}
