/*
 * Puts a header, the message list and the composer of one channel into a side panel. The channel
 * passed in feeds them all, while closing goes to the voiceChatOpen flag in ClientStore, the same
 * one VoiceChannelView reads to mount this panel.
 */
import { MessageSquare, X } from 'lucide-react';
import { PERMISSIONS } from '../../../domain/permissions.ts';
import type { Channel } from '../../../domain/records.ts';
import { ClientStore, useChannelPermissions } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { PinsButton } from '../../messaging/actions/PinsButton.tsx';
import { ComposerGate } from '../../messaging/composer/ComposerGate.tsx';
import { MessageList } from '../../messaging/list/MessageList.tsx';
import { IconButton } from '../../shell/kit/index.ts';

/** The text chat of a voice channel, beside its stage. */
export function VoiceChatPanel({ channel }: { channel: Channel }) {
  // Permissions are bits in one number. The masked value is compared with 0 because a bitwise AND
  // gives a number, not a boolean, and it may be negative for the highest bit.
  const canManage = (useChannelPermissions(channel) & PERMISSIONS.MANAGE_MESSAGES) !== 0;
  return (
    <aside aria-label={translate('{name} sohbeti', { name: channel.name })} className="voice-chat">
      <header>
        <MessageSquare size={18} aria-hidden />
        <h2>{translate('Sohbet')}</h2>
        <PinsButton channelId={channel.id} canPin={canManage} />
        <IconButton
          label={translate('Sohbeti kapat')}
          tooltipSide="bottom"
          onClick={() => ClientStore.getState().setVoiceChatOpen(false)}
        >
          <X size={18} aria-hidden />
        </IconButton>
      </header>
      <MessageList channel={channel} />
      <ComposerGate channel={channel} />
    </aside>
  );
}
