/*
 * Renders one occupant of a voice channel as a draggable button with avatar, name, state icons and
 * stream marks. Three things hang on that button: the person's popups, the stream preview card and
 * the drag, and they are kept out of each other's way. Session, preference and drag state come
 * from shared stores, while the voice state and the viewers are passed in by the parent. The
 * component is memoised, so a parent's render alone doesn't redraw it.
 */
import { Video } from 'lucide-react';
import { memo, useEffect, useState } from 'react';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { User, VoiceState } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { useLocallyMuted } from '../../core/people/index.ts';
import { ClientStore, useDisplayName, useServerPermissions } from '../../core/store/index.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore, watchedStreams } from '../../core/voice/index.ts';
import { Avatar } from '../kit/index.ts';
import { usePersonPopups } from '../person-popups.tsx';
import { optionOf, VOICE_AVATAR_SIZES } from '../theme/index.ts';
import { JitterIndicator } from './JitterIndicator.tsx';
import { StreamPreviewPopover } from './late-pieces.ts';
import { LiveTag } from './StreamThumbnail.tsx';
import { StreamWatchersCount } from './StreamWatchersCount.tsx';
import { useStreamPreviewCard } from './use-stream-preview-card.ts';
import { endVoiceDrag, startVoiceDrag, voiceDragStore } from './voice-drag.ts';
import './voice-people.css';
import { VoiceStateIcons } from './VoiceStateIcons.tsx';

interface VoiceUserRowProps {
  user: User;
  state: VoiceState;
  /** I am in the same channel: I hear who speaks. */
  live: boolean;
  /** Who watches this person's stream. */
  viewers: readonly User[];
}

/** Somebody in a voice channel. */
export const VoiceUserRow = memo(function VoiceUserRow({ user, state, live, viewers }: VoiceUserRowProps) {
  const serverId = state.server_id;
  // The row needs a state that has a channel: the id goes into the drag and the preview card
  // without a further check.
  const channelId = state.channel_id!;
  // Kept as state, not as a ref, so that the row renders again once the button exists and the
  // popover gets a real anchor.
  const [row, setRow] = useState<HTMLButtonElement | null>(null);
  const isMe = ClientStore(({ me }) => me?.id === user.id);
  const name = useDisplayName(serverId, user);
  const speaking = voiceSessionStore(
    (session) => live && (isMe ? session.selfSpeaking : Boolean(session.speaking[user.id])),
  );
  const isWatched = voiceSessionStore((session) => watchedStreams(session).includes(user.id));
  const localMuted = useLocallyMuted(user.id);
  const avatarSize = prefsStore((prefs) => optionOf(VOICE_AVATAR_SIZES, prefs.voiceAvatar, 'md'));
  // Selecting a boolean by user id keeps the result the same for rows that the drag doesn't
  // concern.
  const isDragged = voiceDragStore(({ moving }) => moving?.user.id === user.id);
  const hasLanded = voiceDragStore(({ landed }) => landed === user.id);
  const canMoveOthers = hasPermission(useServerPermissions(serverId), PERMISSIONS.MOVE_MEMBERS);
  const canMove = isMe || (canMoveOthers && !user.bot);
  const { button, popups, isOpen } = usePersonPopups({ user, serverId });
  // A row that goes while it is dragged never hears of the end.
  useEffect(
    () => () => {
      // Any row may unmount during a drag, so the id is compared first: another person's row must
      // not end it. getState() gives the drag at the time of the cleanup, not that of an earlier
      // render.
      if (voiceDragStore.getState().moving?.user.id === user.id) endVoiceDrag();
    },
    [user.id],
  );
  // The preview is held back while the row is dragged or the person's popups are open.
  const card = useStreamPreviewCard(state.streaming && !isDragged && !isOpen);

  return (
    <div {...card.pointer}>
      <button
        ref={setRow}
        type="button"
        draggable={canMove}
        className={joinClassNames(
          'voice-person',
          avatarSize > 24 && 'tall',
          speaking && 'speaking',
          isWatched && 'watched',
          isDragged && 'dragged',
          hasLanded && 'landed',
        )}
        {...button}
        onPointerDown={card.close}
        onDragStart={(event) => {
          card.close();
          // VoiceChannelItem compares from with its own id, to refuse a drop on the channel the
          // person is already in.
          startVoiceDrag(event, { user, from: channelId });
        }}
        onDragEnd={endVoiceDrag}
      >
        <Avatar user={user} size={avatarSize} speaking={speaking} server={serverId} />
        <span className="truncate">{name}</span>
        <span className="end">
          <JitterIndicator userId={user.id} channelId={channelId} />
          <VoiceStateIcons state={state} localMuted={localMuted} />
          {state.video && (
            <Video size={14} role="img" aria-label={translate('Kamerası açık')} aria-hidden={false} />
          )}
          {state.streaming && (
            <>
              <StreamWatchersCount viewers={viewers} serverId={serverId} tone="plain" />
              <LiveTag />
            </>
          )}
        </span>
      </button>
      {card.isOpen && row && serverId && (
        <StreamPreviewPopover
          anchor={row}
          user={user}
          place={{ serverId, channelId }}
          name={isMe ? translate('Senin yayının') : name}
          viewers={viewers.length}
          card={card}
        />
      )}
      {popups}
    </div>
  );
});
