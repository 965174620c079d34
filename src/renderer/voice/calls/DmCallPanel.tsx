import { AppWindow, MonitorUp, Phone, PhoneOff, Video } from 'lucide-react';
import { useShallow } from 'zustand/react/shallow';
import type { DmChannel, Id } from '../../../domain/records.ts';
import { acceptCall } from '../../core/calls/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import {
  ClientStore,
  findUser,
  useMeOnTheWay,
  valuesOf,
  type VoiceOccupant,
} from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import {
  canShareScreen,
  useIsInVoice,
  voiceFacade,
  voiceSessionStore,
  watchedStreams,
} from '../../core/voice/index.ts';
import { Avatar, Button } from '../../shell/kit/index.ts';
import { useTileState } from '../use-tile-state.ts';
import { VideoTrackView } from '../VideoTrackView.tsx';
import { StreamGrid } from '../view/StreamGrid.tsx';
import './calls.css';

/** Above the messages, while a conversation's call goes on or rings: who is there, and what I can do. */
export function DmCallPanel({ dm: { id } }: { dm: DmChannel }) {
  const members = useCallMembers(id);
  const ringsMe = ClientStore(({ incomingCall }) => incomingCall?.channelId === id);
  const isRinging = ClientStore(({ outgoingCall }) => outgoingCall === id);
  const isHere = useIsInVoice(id);
  // Tells about whichever call the session belongs to, so it is read only once `isHere` holds.
  const isConnecting = voiceSessionStore(({ status }) => status === 'connecting');
  // Ringing shows the panel even with nobody in the list. This return has to stay below the hooks,
  // which must run on each render.
  if (!members.length && !ringsMe) return null;
  return (
    <section aria-label={translateWithContext('arama', 'Arama')} className="call-panel">
      {isHere && <WatchedStreams members={members} />}
      <div className="people-and-tools">
        <div className="callers">
          {members.map((member) => (
            <Caller key={member.user.id} member={member} isHere={isHere} />
          ))}
        </div>
        <p role="status">
          {ringsMe
            ? translate('Seni arıyor…')
            : isRinging
              ? translateWithContext('arama', 'Aranıyor…')
              : !isHere
                ? translate('Arama sürüyor')
                : isConnecting
                  ? translate('Bağlanıyor…')
                  : translate('Aramadasın')}
        </p>
        {isHere ? <CallTools /> : <JoinButton dmId={id} ringsMe={ringsMe} />}
      </div>
    </section>
  );
}

/**
 * People in the call as the store knows them, plus me while the store doesn't list me yet.
 */
function useCallMembers(dmId: Id): VoiceOccupant[] {
  // The filter builds a new array on each run; comparing it shallowly keeps unrelated store
  // changes from redrawing the panel.
  const states = ClientStore(
    useShallow(({ voiceStates }) =>
      valuesOf(voiceStates).filter(({ server_id, channel_id }) => server_id === null && channel_id === dmId),
    ),
  );
  // A voice state whose user isn't known is left out, as a tile needs a name and a picture.
  const present = states.flatMap((state) => {
    const user = findUser(state.user_id);
    return user ? [{ user, state }] : [];
  });
  const me = useMeOnTheWay(null, dmId, present);
  return me ? [...present, me] : present;
}

/** Those that aren't shown in a window of their own. */
function WatchedStreams({ members }: { members: readonly VoiceOccupant[] }) {
  // Also a new array each time, hence the shallow comparison. With two watched streams and one
  // popped out, the grid gets one; with both popped out, the stage isn't drawn at all.
  const ids = voiceSessionStore(
    useShallow((session) => watchedStreams(session).filter((id) => !session.popped[id])),
  );
  return (
    ids.length > 0 && (
      <div className="call-stage">
        <StreamGrid ids={ids} occupants={members} />
      </div>
    )
  );
}

/** Who speaks and who films themselves is known only inside the call. */
function Caller({ member: { user, state }, isHere }: { member: VoiceOccupant; isHere: boolean }) {
  const { id, display_name: name } = user;
  const { isMe, speaking, camera } = useTileState(id);
  const isWatched = voiceSessionStore((session) => watchedStreams(session).includes(id));
  // Outside this call the speaking state could come from another one, so it is ignored.
  const isSpeaking = isHere && speaking;
  // Watched comes first: my own stream, once its preview is open, offers to close it like any
  // other.
  const liveLabel = isWatched
    ? translate('{name}: yayını kapat', { name })
    : isMe
      ? translate('Kendi yayınını önizle')
      : translate('{name} yayınını izle', { name });
  // The live tag needs both my presence and a streaming state from the server. It switches
  // watching on and off, and the camera picture is mirrored only for me.
  return (
    <div className={joinClassNames('caller', isSpeaking && 'speaking')}>
      {isHere && state.streaming && (
        <button
          type="button"
          aria-label={liveLabel}
          className="live-tag"
          onClick={() => (isWatched ? voiceFacade.unwatch(id) : voiceFacade.watch(id))}
        >
          {translate('CANLI')}
        </button>
      )}
      {isHere && camera ? (
        <span className="camera">
          <Avatar user={user} size={64} />
          <VideoTrackView track={camera} mirror={isMe} />
        </span>
      ) : (
        <Avatar user={user} size={64} speaking={isSpeaking} />
      )}
      <span className="truncate">{name}</span>
    </div>
  );
}

function CallTools() {
  // The camera button is locked only while the camera is off and there is no connection. One that
  // is on can still be turned off, for instance while reconnecting.
  const hasCamera = voiceSessionStore(({ camera }) => camera);
  const isSharing = voiceSessionStore(({ sharing }) => sharing !== null);
  // Limits only the start of a share: one that already runs can be stopped even without this
  // permission.
  const canStream = voiceSessionStore((session) => session.canStream);
  // Before that there is nowhere to send it to.
  const isConnected = voiceSessionStore(({ status }) => status === 'connected');
  // Read once without subscribing, since opening the picker is an action and not something drawn.
  // With 'switch' it is opened to replace the running share, without an argument to start one.
  const { openSharePicker } = uiStore.getState();
  return (
    <div className="tools">
      <Button
        variant="secondary"
        data-on={hasCamera || undefined}
        disabled={!hasCamera && !isConnected}
        onClick={() => voiceFacade.toggleCamera()}
      >
        <Video size={18} aria-hidden />
        {hasCamera ? translate('Kamerayı kapat') : translate('Kamera')}
      </Button>
      {isSharing && (
        <Button variant="secondary" onClick={() => openSharePicker('switch')}>
          <AppWindow size={18} aria-hidden />
          {translate('Pencere değiştir')}
        </Button>
      )}
      {canShareScreen() && (
        <Button
          variant="secondary"
          data-on={isSharing || undefined}
          disabled={!canStream && !isSharing}
          onClick={() => (isSharing ? voiceFacade.stopShare().catch(() => {}) : openSharePicker())}
        >
          <MonitorUp size={18} aria-hidden />
          {isSharing ? translate('Paylaşımı durdur') : translate('Ekran')}
        </Button>
      )}
      <Button variant="danger" onClick={() => voiceFacade.leave().catch(() => {})}>
        <PhoneOff size={18} aria-hidden />
        {translate('Ayrıl')}
      </Button>
    </div>
  );
}

/**
 * Answering goes through `acceptCall` because a call that rings has to be settled as well; a call
 * that merely goes on is joined directly, with null for the server.
 */
function JoinButton({ dmId, ringsMe }: { dmId: Id; ringsMe: boolean }) {
  // Why a join failed, the engine says itself.
  const join = () => (ringsMe ? acceptCall() : voiceFacade.join(null, dmId).catch(() => {}));
  return (
    <div className="tools">
      <Button onClick={() => void join()}>
        <Phone size={18} aria-hidden />
        {ringsMe ? translateWithContext('arama', 'Aç') : translate('Katıl')}
      </Button>
    </div>
  );
}
