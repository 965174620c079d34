import { useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { Channel, Id } from '../../../domain/records.ts';
import type { VoiceOccupant } from '../../core/store/index.ts';
import { writeLocalText } from '../../core/stores/local-data.ts';
import { voiceFacade, voiceSessionStore, watchedStreams } from '../../core/voice/index.ts';
import { NO_VIEWERS, watchersOf } from '../../shell/channels/index.ts';
import { HIDE_STRIP_KEY, readHideStrip, setPinnedTile } from '../stage-layout.ts';
import { type Focus, useFocusedSpeaker } from './focused-speaker.ts';
import { ParticipantStrip, type PickPerson, StripToggle } from './ParticipantStrip.tsx';
import { StreamGrid } from './StreamGrid.tsx';
import { AloneInvitePrompt, VoiceGrid, WatchAllBanner } from './VoiceGrid.tsx';
import { VoiceTile } from './VoiceTile.tsx';

interface VoiceStageProps {
  channel: Channel;
  occupants: readonly VoiceOccupant[];
  /** The games take most of the room. */
  compact: boolean;
}

const NO_STREAMS: readonly Id[] = [];

/** The streams that I watch, or one person large, or everybody alike. */
export function VoiceStage({ channel, occupants, compact }: VoiceStageProps) {
  // The filter builds a new array on each run. useShallow compares the items and keeps the former
  // array when they are equal; without it each run would look like a change.
  const stage = voiceSessionStore(
    useShallow((session) => watchedStreams(session).filter((id) => !session.popped[id])),
  );
  // Called before the first return, since hooks must run in the same order on every render, even
  // when streams win.
  const focus = useFocusedSpeaker(channel.id, occupants);

  if (stage.length) {
    return (
      <div data-takes-hands className="voice-stage">
        <StreamGrid ids={stage} occupants={occupants} />
        <Strip occupants={occupants} stage={stage} />
      </div>
    );
  }
  const focused = focus && occupants.find(({ user }) => user.id === focus.id);
  if (focused) {
    const others = occupants.filter((other) => other !== focused);
    // Picking a streamer starts watching, which can lead to the first branch; picking anybody else
    // pins them, which makes them the focus.
    const pick: PickPerson = ({ user, state }) =>
      state.streaming ? voiceFacade.watch(user.id) : setPinnedTile(channel.id, user.id);
    return (
      <div data-takes-hands className="voice-stage">
        <FocusedTile focus={focus} person={focused} occupants={occupants} />
        {others.length > 0 && <Strip occupants={others} stage={NO_STREAMS} onPick={pick} />}
      </div>
    );
  }
  return (
    <div data-takes-hands className="voice-stage">
      <WatchAllBanner occupants={occupants} />
      <VoiceGrid occupants={occupants} channelId={channel.id} compact={compact} />
      {occupants.length <= 1 && <AloneInvitePrompt serverId={channel.server_id} />}
    </div>
  );
}

interface FocusedTileProps {
  focus: Focus;
  person: VoiceOccupant;
  occupants: readonly VoiceOccupant[];
}

/**
 * The key gives each person a tile of their own, so nothing kept in the former tile carries over
 * when the focus moves.
 */
const FocusedTile = ({ focus, person: { user, state }, occupants }: FocusedTileProps) => (
  <div className="fitted-cells">
    <div className="cell">
      <VoiceTile
        key={user.id}
        user={user}
        state={state}
        big
        channelId={state.channel_id!}
        viewers={state.streaming ? watchersOf(occupants, user.id) : NO_VIEWERS}
        focused={focus.pinned ? 'pinned' : 'speaker'}
      />
    </div>
  </div>
);

interface StripProps {
  occupants: readonly VoiceOccupant[];
  stage: readonly Id[];
  onPick?: PickPerson;
}

/** The row of people under the stage, and what hides it. */
function Strip(props: StripProps) {
  const [isHidden, setHidden] = useState(readHideStrip);
  const toggle = () => {
    // isHidden is still the state before the click, hence 0 is stored when the strip was hidden.
    writeLocalText(HIDE_STRIP_KEY, isHidden ? '0' : '1');
    setHidden(!isHidden);
  };
  return (
    <>
      <StripToggle hidden={isHidden} count={props.occupants.length} onToggle={toggle} />
      {!isHidden && <ParticipantStrip {...props} />}
    </>
  );
}
