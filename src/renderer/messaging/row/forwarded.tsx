/** Marks a message that was forwarded, and leads to where it came from. */
import { ArrowUpRight, Forward } from 'lucide-react';
import type { ReactNode } from 'react';
import type { ForwardInfo } from '../../../domain/records.ts';
import { notesStore } from '../../core/people/index.ts';
import { ClientStore, channelNameById, DM_SCOPE, dmDisplayName } from '../../core/store/index.ts';
import { formatTimestamp } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { NameWithEmoji } from '../../shell/kit/index.ts';
import { openMessageLink } from '../markdown/message-links.ts';

export const ForwardedLabel = () => (
  <span className="forwarded-label">
    <Forward size={14} aria-hidden />
    {translate('İletildi')}
  </span>
);

/**
 * Without forward details the children come back unwrapped, so a caller can put any message
 * through this frame.
 */
export const ForwardedFrame = ({ forwarded, children }: { forwarded?: ForwardInfo; children: ReactNode }) =>
  forwarded ? (
    <>
      <ForwardedLabel />
      <div className="forwarded">
        {children}
        <ForwardSource forward={forwarded} />
      </div>
    </>
  ) : (
    children
  );

function ForwardSource({ forward }: { forward: ForwardInfo }) {
  const { server_id, channel_id, message_id, author, created_at } = forward;
  const name = useMessageChannelName(forward);
  // Dropping empty parts before joining avoids a stray separator: with an author the line reads
  // "name · time", without one just the time.
  const rest = [author?.display_name, formatTimestamp(created_at)].filter(Boolean).join(' · ');
  // No name means there is nowhere to lead, so the same details appear as plain text instead of a
  // button.
  if (!name) return <p className="forward-source">{rest}</p>;
  const open = () =>
    openMessageLink({
      serverId: server_id ?? DM_SCOPE,
      channelId: channel_id,
      messageId: message_id,
    });
  return (
    <button
      type="button"
      aria-label={translate('Kaynak mesaja git: {name}', { name })}
      className="forward-source"
      onClick={() => void open()}
    >
      <span className="flex max-w-1/2 flex-none">
        {server_id && '#'}
        <NameWithEmoji name={name} />
      </span>
      <span className="truncate">· {rest}</span>
      <ArrowUpRight size={14} aria-hidden />
    </button>
  );
}

/** Nothing when I can't go there. */
function useMessageChannelName({ server_id, channel_id }: ForwardInfo): string | undefined {
  // A server_id decides which lookup counts: with one, only the channel name is sought, without
  // one, only the direct conversation. The other stays undefined, so the two never compete in the
  // last line.
  const dm = ClientStore(({ dms }) => (server_id ? undefined : dms[channel_id]));
  // Reading the name through notesStore has it worked out again when that store changes, although
  // the selector takes nothing from the state it is handed.
  const conversation = notesStore(() => dm && dmDisplayName(dm));
  const channel = ClientStore(() => (server_id ? channelNameById(channel_id) : undefined));
  return channel ?? conversation;
}
