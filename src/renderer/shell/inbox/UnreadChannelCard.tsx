/*
 * Draws one unread channel as a foldable card, with its latest unread messages under a header that
 * leads to the channel or marks it read. A loaded page of messages is narrowed to what came after
 * the stored read time, and that same list serves the rows, the jumps and the marking. Marking
 * hands it to markChannelRead, which moves the read marker in the store; if the card is still
 * mounted then, its changed key starts it over.
 */
import { Check, ChevronDown } from 'lucide-react';
import { useId, useState } from 'react';
import type { Id, Message, Time } from '../../../domain/records.ts';
import { MESSAGE_PAGE_SIZE, restApi } from '../../core/api/index.ts';
import { ClientStore, type KnownChannel, markChannelRead } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { ChannelKindIcon } from '../channels/index.ts';
import { IconButton, MentionBadge, NameWithEmoji, useSubmit } from '../kit/index.ts';
import { kindOf } from './InboxChannelLabel.tsx';
import { ChannelNotifyMenu } from './ChannelNotifyMenu.tsx';
import { useGoTo } from './go-to.ts';
import { InboxMessageRow, InboxRowSkeleton } from './InboxMessageRow.tsx';
import { type Loaded, useLoaded } from '../../core/use-loaded.ts';

/**
 * Rows for the newest unread messages; older ones are only counted.
 */
const SHOWN = 3;

/** One unread channel: what was written there last, and reading it without going there. */
export function UnreadChannelCard({ channelId }: { channelId: Id }) {
  const channel = ClientStore((state) => state.knownChannels[channelId]);
  // What is still unread when the channel was read up to another message is loaded anew.
  const readUpTo = ClientStore((state) => state.readStates[channelId]);
  // A new key also drops the inner card's own state, so a folded card opens again once the read
  // marker moves.
  return channel ? <Card key={readUpTo} channelId={channelId} channel={channel} /> : null;
}

function Card({ channelId, channel }: { channelId: Id; channel: KnownChannel }) {
  // The read time is looked up after the page has arrived, so a marker that moved during the
  // request counts.
  const load = async () =>
    unreadMessages(await restApi.messages(channelId), ClientStore.getState().readAt[channelId]);
  const messages = useLoaded(load);
  const [isOpen, setOpen] = useState(true);
  const bodyId = useId();
  const goTo = useGoTo();

  // Empty while loading and after a failure, and then the header leads to the channel instead of a
  // message.
  const unread = messages.state === 'ready' ? messages.value : [];
  // The server has to be told up to which message.
  const markRead = async () => markChannelRead(channelId, messages.state === 'ready' ? unread : await load());
  // A failed load() makes markRead reject; a failed ack doesn't, since markChannelRead catches
  // that itself.
  const { submit } = useSubmit(markRead, translate('Okundu olarak işaretlenemedi.'));
  // The header passes the first row shown: of five unread messages, slice(-3)[0] is the third.
  const go = (message?: Message) =>
    message ? goTo.message(channelId, message.id) : goTo.channel(channel.server_id, channelId);

  return (
    <article className="inbox-card" aria-label={channel.name}>
      <header>
        <ChannelButton channelId={channelId} channel={channel} onClick={() => go(unread.slice(-SHOWN)[0])} />
        <ChannelNotifyMenu serverId={channel.server_id} channelId={channelId} />
        <IconButton label={translate('Okundu say')} onClick={submit}>
          <Check size={18} aria-hidden />
        </IconButton>
        <IconButton
          label={isOpen ? translate('Mesajları gizle') : translate('Mesajları göster')}
          aria-expanded={isOpen}
          aria-controls={bodyId}
          className="fold"
          onClick={() => setOpen(!isOpen)}
        >
          <ChevronDown size={18} aria-hidden />
        </IconButton>
      </header>
      <div id={bodyId} hidden={!isOpen}>
        <Messages messages={messages} onGo={go} />
      </div>
    </article>
  );
}

interface ChannelButtonProps {
  channelId: Id;
  channel: KnownChannel;
  onClick(): void;
}

function ChannelButton({ channelId, channel, onClick }: ChannelButtonProps) {
  // Undefined outside a forum or when the forum isn't known, and then the second line is left out.
  const forum = ClientStore(({ knownChannels }) => channel.forum && knownChannels[channel.forum]);
  const mentions = ClientStore((state) => state.mentions[channelId] ?? 0);
  return (
    <button type="button" className="place" onClick={onClick}>
      <ChannelKindIcon kind={kindOf(channelId, channel)} />
      <span className="min-w-0">
        <span className="name">
          <NameWithEmoji name={channel.name} />
          {mentions > 0 && <MentionBadge count={mentions} />}
        </span>
        {forum && <small className="block truncate text-meta text-muted">#{forum.name}</small>}
      </span>
    </button>
  );
}

function Messages({ messages, onGo }: { messages: Loaded<Message[]>; onGo(message?: Message): void }) {
  if (messages.state === 'loading') return <InboxRowSkeleton />;
  if (messages.state === 'failed') return <p className="failed">{translate('Mesajlar yüklenemedi.')}</p>;
  const { value: unread } = messages;
  // Five unread messages give three rows and a button that counts 2 more and leads to the first. A
  // list as long as a page may go on before it, so no exact number is given then.
  return (
    <>
      {unread.length > SHOWN && (
        <button type="button" className="more" onClick={() => onGo(unread[0])}>
          {unread.length >= MESSAGE_PAGE_SIZE
            ? translate('50+ yeni mesaj · baştan oku')
            : translate('{n} yeni mesaj daha · baştan oku', { n: unread.length - SHOWN })}
        </button>
      )}
      {unread.slice(-SHOWN).map((message) => (
        <InboxMessageRow key={message.id} message={message} onGo={() => onGo(message)} />
      ))}
    </>
  );
}

/** Of a channel that was marked unread by hand, or whose news were deleted, at least the newest message shows. */
function unreadMessages(page: Message[], readAt: Time | undefined): Message[] {
  // The comparison is strict, so the message on which the marker stands is left out. Without a
  // read time the whole page is unread.
  const unread = readAt ? page.filter(({ created_at }) => created_at > readAt) : page;
  // An empty page stays empty; marking it read clears the marks here but sends no ack for this
  // channel.
  return unread.length ? unread : page.slice(-1);
}
