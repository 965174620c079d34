/*
 * Lays out the view of one channel from top to bottom: a header with its icon, name, topic and
 * tools, then the messages, then the composer gate. It holds no state of its own and hands its
 * children the channel or single fields of it. The follow button appears just for the announcement
 * kind.
 */
import { PERMISSIONS } from '../../../domain/permissions.ts';
import type { Channel } from '../../../domain/records.ts';
import { useChannelPermissions } from '../../core/store/index.ts';
import { ChannelKindIcon } from '../../shell/channels/ChannelKindIcon.tsx';
import { ChannelTopic } from '../../shell/channels/ChannelTopic.tsx';
import { NameWithEmoji } from '../../shell/kit/index.ts';
import { NavButton } from '../../shell/layout/index.ts';
import { PinsButton } from '../actions/PinsButton.tsx';
import { FollowButton } from '../announcements/FollowButton.tsx';
import { ComposerGate } from '../composer/ComposerGate.tsx';
import { ServerSearchBox } from '../search/SearchBox.tsx';
import { MembersToggle } from './MembersToggle.tsx';
import { MessageList } from './MessageList.tsx';

/** The screen of a server's text or announcement channel. */
export function TextChannelView({ channel }: { channel: Channel }) {
  // The permissions are a bit mask: `&` keeps the one bit and `!== 0` turns it into the boolean
  // that the pins button takes. The inner parentheses must stay, since `!==` binds tighter than
  // `&`.
  const canManage = (useChannelPermissions(channel) & PERMISSIONS.MANAGE_MESSAGES) !== 0;
  return (
    <section aria-label={`#${channel.name}`} className="chat-view">
      <header className="view-head">
        <NavButton />
        <span className="kind">
          <ChannelKindIcon kind={channel.kind} size={20} />
        </span>
        <h1>
          <NameWithEmoji name={channel.name} />
        </h1>
        <ChannelTopic channel={channel} />
        <div className="tools">
          {channel.kind === 'announcement' && <FollowButton channel={channel} />}
          <PinsButton channelId={channel.id} canPin={canManage} />
          <ServerSearchBox serverId={channel.server_id} />
          <MembersToggle serverId={channel.server_id} />
        </div>
      </header>
      <MessageList channel={channel} />
      <ComposerGate channel={channel} />
    </section>
  );
}
