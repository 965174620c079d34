/*
 * Offers two header buttons that open or close a side panel. Each reads an open flag from a store
 * and writes the opposite on a click; the panels themselves are mounted by VoiceChannelView from
 * the same flags. While a panel is closed, its button carries a badge or dot for what waits
 * inside.
 */
import { Dices, MessageSquare } from 'lucide-react';
import type { Channel, Id } from '../../../domain/records.ts';
import { gameTablesStore, useGameTable } from '../../core/games/index.ts';
import { useChannelMuted } from '../../core/notices/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { IconButton, MentionBadge } from '../../shell/kit/index.ts';

/** Opens the channel's chat; while it is closed, tells what is new in it. */
export function VoiceChatToggle({ channel }: { channel: Channel }) {
  const { id } = channel;
  const isOpen = ClientStore((state) => state.voiceChatOpen);
  const mentions = ClientStore((state) => state.mentions[id] ?? 0);
  const isMuted = useChannelMuted(id);
  // Muting the channel silences only this dot; the mention count isn't filtered here and takes the
  // dot's place when above 0.
  const isUnread = ClientStore((state) => Boolean(state.unread[id])) && !isMuted;
  return (
    <IconButton
      label={translate('Sohbeti aç')}
      tip={isOpen && translate('Sohbeti kapat')}
      active={isOpen}
      tooltipSide="bottom"
      onClick={() => ClientStore.getState().setVoiceChatOpen(!isOpen)}
    >
      <MessageSquare size={18} aria-hidden />
      {!isOpen &&
        (mentions > 0 ? (
          <MentionBadge count={mentions} className="corner-badge" />
        ) : (
          isUnread && <span role="img" aria-label={translate('Okunmamış mesajlar')} className="corner-dot" />
        ))}
    </IconButton>
  );
}

export function GamePanelButton({ channelId }: { channelId: Id }) {
  const isOpen = gameTablesStore(({ open }) => open);
  // Turned into a boolean, as only the existence of a table matters for the dot.
  const hasTable = Boolean(useGameTable(channelId));
  return (
    <IconButton
      label={translate('Oyunlar')}
      tip={isOpen && translate('Oyun panelini kapat')}
      active={isOpen}
      tooltipSide="bottom"
      onClick={() => gameTablesStore.getState().setOpen(!isOpen)}
    >
      <Dices size={18} aria-hidden />
      {!isOpen && hasTable && <span className="corner-dot" />}
    </IconButton>
  );
}
