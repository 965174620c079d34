import { memo, useRef } from 'react';
import type { Channel } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { gameTablesStore, isGameRunning } from '../../core/games/index.ts';
import { ClientStore, useVoiceChannelMembers } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { useIsInVoice, voiceSessionStore, watchedStreams } from '../../core/voice/index.ts';
import { ChannelKindIcon, ChannelTopic } from '../../shell/channels/index.ts';
import { NameWithEmoji, useSize } from '../../shell/kit/index.ts';
import { NavButton } from '../../shell/layout/index.ts';
import { Slot } from '../../shell/slots.tsx';
import { CallControls } from '../viewer/CallControls.tsx';
import { GamePanelButton, VoiceChatToggle } from './header-buttons.tsx';
import { layoutOf } from './layout.ts';
import './voice-view.css';
import { VoiceChatPanel } from './VoiceChatPanel.tsx';
import { VoiceLayoutMenu } from './VoiceLayoutMenu.tsx';
import { VoicePreview } from './VoicePreview.tsx';
import { VoiceStage } from './VoiceStage.tsx';

/** The screen of a voice channel: who is there, and once I am too, their stage. */
export const VoiceChannelView = memo(function VoiceChannelView({ channel }: { channel: Channel }) {
  const { id, name } = channel;
  const isHere = useIsInVoice(id);
  const isConnecting = voiceSessionStore(({ status }) => status === 'connecting');
  // True also when nothing is watched, since every holds for an empty list. With two watched
  // streams and one popped out it is false; once both are popped out, the game panel gets wide.
  const isStageFree = voiceSessionStore((session) =>
    watchedStreams(session).every((streamer) => session.popped[streamer]),
  );
  const occupants = useVoiceChannelMembers(channel);
  const isChatOpen = ClientStore((state) => state.voiceChatOpen);
  const hasGames = gameTablesStore(({ open }) => open) && isHere;
  const isRunning = gameTablesStore(({ tables }) => isGameRunning(tables[id]));
  const view = useRef<HTMLElement>(null);
  // Needs the ref on the section below. While the width is 0 only the header is rendered, and the
  // body follows with the first real size.
  const size = useSize(view);
  const layout = layoutOf({
    ...size,
    hasGames,
    isRunning,
    isWatching: !isStageFree,
    hasChat: isChatOpen,
  });

  return (
    <section
      aria-label={translate('{name} ses kanalı', { name })}
      ref={view}
      className="voice-view"
      data-layout={layout}
      data-games={hasGames || undefined}
    >
      <header className="view-head">
        <NavButton />
        <span className={joinClassNames('kind', isHere && 'joined')}>
          <ChannelKindIcon kind="voice" size={20} />
        </span>
        <h1>
          <NameWithEmoji name={name} />
        </h1>
        <ChannelTopic channel={channel} />
        <div className="tools">
          {isHere && <VoiceLayoutMenu channelId={id} />}
          {isHere && <GamePanelButton channelId={id} />}
          <VoiceChatToggle channel={channel} />
        </div>
      </header>
      {/* What lies in it measures itself too. */}
      {size.width > 0 && (
        <div className="voice-body">
          <div className="voice-area">
            {isHere ? (
              <>
                <VoiceStage channel={channel} occupants={occupants} compact={hasGames} />
                <CallControls />
              </>
            ) : (
              <VoicePreview channel={channel} occupants={occupants} connecting={isConnecting} />
            )}
          </div>
          {hasGames && <Slot name="gamePanel" channel={channel} wide={isStageFree} />}
          {isChatOpen && <VoiceChatPanel channel={channel} />}
        </div>
      )}
    </section>
  );
});
