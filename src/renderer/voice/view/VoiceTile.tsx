/*
 * Draws one person's tile: the avatar, the camera over it, a cover for their stream, marks,
 * badges, a pin button and a nameplate. What goes on live comes from useTileState and the voice
 * session, while place and size come from the parent through big and focused. The buttons to watch
 * and to pin don't change the tile itself: they go to the voice session or the pin store, and the
 * stage answers with another arrangement.
 */
import { Pin, PinOff, Play } from 'lucide-react';
import { type CSSProperties, memo, type ReactNode } from 'react';
import { flushSync } from 'react-dom';
import type { Id, User, VoiceState } from '../../../domain/records.ts';
import { useDisplayName } from '../../core/store/index.ts';
import { audioStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { closePopoutOrUnwatch, voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import {
  JitterIndicator,
  LiveTag,
  StreamWatchersCount,
  VoiceStateIcons,
} from '../../shell/channels/index.ts';
import { Avatar, Button, Tooltip } from '../../shell/kit/index.ts';
import { setPinnedTile } from '../stage-layout.ts';
import { useTileState } from '../use-tile-state.ts';
import { VideoTrackView } from '../VideoTrackView.tsx';
import { WeakConnectionBadge } from '../WeakConnectionBadge.tsx';
import { usePersonMenu } from './use-person-menu.tsx';

const FULL = 100;

interface VoiceTileProps {
  user: User;
  state: VoiceState;
  /**
   * Only picks the avatar size here: 104 instead of 76.
   */
  big: boolean;
  /** Who watches this person's stream. */
  viewers: readonly User[];
  channelId: Id;
  /** Why it is the large one. */
  focused?: 'pinned' | 'speaker';
}

/** Somebody in the channel: their camera or face, and what goes on with them. */
export const VoiceTile = memo(function VoiceTile(props: VoiceTileProps) {
  const { user, state, big, viewers, channelId, focused } = props;
  const { isMe, speaking, quality, streaming, localMuted, camera } = useTileState(user.id);
  // My own tile takes 100, whatever is stored. For others a missing entry means 100, but a stored
  // 0 stays 0 because ?? replaces only null and undefined; the nameplate then shows %0.
  const volume = audioStore(({ userVolumes }) => (isMe ? FULL : (userVolumes[user.id] ?? FULL)));
  // Turned into a boolean so that this selector causes a render only when this person's stream
  // moves out or back, not at other changes of popped.
  const isPopped = voiceSessionStore(({ popped }) => Boolean(popped[user.id]));
  const name = useDisplayName(state.server_id, user);
  const { menu, onContextMenu } = usePersonMenu(user);

  return (
    <div
      className="voice-tile speech-ring"
      data-speaking={speaking}
      data-focused={focused}
      style={{ '--user': user.avatar_color } as CSSProperties}
      onContextMenu={onContextMenu}
    >
      {/* Seen until the camera's first picture has come */}
      <Avatar user={user} size={big ? 104 : 76} speaking={speaking} server={state.server_id} />
      {camera && <VideoTrackView track={camera} mirror={isMe} />}
      {streaming &&
        (isPopped ? (
          <div className="cover">
            <strong>{translate('Ayrı pencerede izleniyor')}</strong>
            <Button variant="secondary" size="sm" onClick={() => closePopoutOrUnwatch(user.id, false)}>
              {translate('Buraya al')}
            </Button>
          </div>
        ) : (
          <WatchCover userId={user.id} isMe={isMe} name={name} />
        ))}
      {streaming && (
        <span className="marks">
          <LiveTag />
          <StreamWatchersCount viewers={viewers} serverId={state.server_id} />
        </span>
      )}
      {!isMe && <WeakConnectionBadge quality={quality} />}
      <PinButton name={name} channelId={channelId} userId={user.id} isPinned={focused === 'pinned'} />
      <TileNameplate user={user} state={state} localMuted={localMuted} volume={volume}>
        {name}
      </TileNameplate>
      {menu}
    </div>
  );
});

interface TileNameplateProps {
  user: User;
  state: VoiceState;
  localMuted: boolean;
  /** Percent. */
  volume?: number;
  children: ReactNode;
}

/**
 * Left at the default, volume adds no percentage, so a caller that has none may omit it. At 80 the
 * text %80 closes the nameplate.
 */
export const TileNameplate = ({ user, state, localMuted, volume = FULL, children }: TileNameplateProps) => (
  <span className="nameplate">
    <VoiceStateIcons state={state} localMuted={localMuted} />
    <span className="truncate">{children}</span>
    <JitterIndicator userId={user.id} channelId={state.channel_id!} size={14} />
    {volume !== FULL && <span className="text-muted">{translate('%{n}', { n: volume })}</span>}
  </span>
);

/**
 * The same call serves my own stream, only worded as a preview.
 */
const WatchCover = ({ userId, isMe, name }: { userId: Id; isMe: boolean; name: string }) => (
  <div className="cover on-demand">
    <button
      type="button"
      aria-label={isMe ? translate('Kendi yayınını önizle') : translate('{name} yayınını izle', { name })}
      className="watch-pill"
      onClick={() => voiceFacade.watch(userId)}
    >
      <Play size={14} aria-hidden />
      {isMe ? translate('Önizle') : translate('Yayını izle')}
    </button>
  </div>
);

interface PinButtonProps {
  name: string;
  channelId: Id;
  userId: Id;
  /**
   * True only for a tile held by a pin. One that is large because they speak still offers to pin,
   * which then keeps it there.
   */
  isPinned: boolean;
}

const PinButton = ({ name, channelId, userId, isPinned }: PinButtonProps) => (
  <Tooltip label={isPinned ? translate('Sabitlemeyi kaldır') : translate('Sabitle')}>
    <button
      type="button"
      aria-label={translate('{name}: sabitle', { name })}
      aria-pressed={isPinned}
      data-pins={userId}
      className="veil pin"
      onClick={() => {
        // Pinning moves the person between the grid and the large tile, which can remove the
        // pressed button. flushSync puts the new arrangement into the document before the next
        // statement, so the lookup finds the new button; with a later render the focus could go to
        // the old one and be lost with it. preventScroll keeps the page from jumping.
        flushSync(() => setPinnedTile(channelId, isPinned ? null : userId));
        // The tile stands elsewhere now, with another button.
        document.querySelector<HTMLElement>(`[data-pins="${userId}"]`)?.focus({ preventScroll: true });
      }}
    >
      {isPinned ? <PinOff size={18} aria-hidden /> : <Pin size={18} aria-hidden />}
    </button>
  </Tooltip>
);
