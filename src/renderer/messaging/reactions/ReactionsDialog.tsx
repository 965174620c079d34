/*
 * Shows who reacted to a message, with one tab for each emoji. The selected emoji lives in
 * `reactionDialogStore`, where the right click on a chip put it and where changing tabs writes it,
 * so the dialog opens on the chip that was clicked. The names for the selected tab come from
 * `useReactors`, and the list goes from placeholders to rows, or to an error with a retry button.
 */
import { Tabs } from '@base-ui/react/tabs';
import { UserX } from 'lucide-react';
import type { Message, Reaction, Reactor } from '../../../domain/records.ts';
import { retryReactors, useReactors } from '../../core/caches/index.ts';
import { useIsBlocked } from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Button, EmptyState, Modal, Skeleton } from '../../shell/kit/index.ts';
import { EmojiGlyph, emojiLabel } from '../markdown/emoji.tsx';
import { closeReactionsDialog, reactionDialogStore } from './reaction-dialog-store.ts';

interface ReactionsDialogProps {
  open: boolean;
  message: Message;
  /** At least one. */
  reactions: readonly Reaction[];
}

/**
 * A reaction with 2 people gets 2 placeholders, one with 40 gets 6.
 */
const MOST_PLACEHOLDERS = 6;

/** Everybody who reacted, by emoji. */
export function ReactionsDialog({ open, message, reactions }: ReactionsDialogProps) {
  const wanted = reactionDialogStore(({ emoji }) => emoji);
  // The wanted emoji can lose its last reaction while the dialog is open; then the first tab takes
  // over. The store still holds the wanted one, so its tab is selected again if the reaction
  // returns. With no reactions at all, `active` would be undefined and the next lines would throw.
  const active = reactions.find(({ emoji }) => emoji === wanted) ?? reactions[0]!;
  // The panel is keyed by emoji, so another tab mounts a new panel and carries nothing over from
  // the last. `|| undefined` leaves `data-autofocus` off the tabs that aren't selected.
  return (
    <Modal open={open} onClose={closeReactionsDialog} title={translate('Tepkiler')} width={520}>
      <Tabs.Root
        orientation="vertical"
        value={active.emoji}
        onValueChange={(emoji: string) => reactionDialogStore.setState({ emoji })}
        className="reactors"
      >
        <Tabs.List activateOnFocus aria-label={translate('Emojiler')} className="emoji-tabs">
          {reactions.map(({ emoji, count }) => (
            <Tabs.Tab
              key={emoji}
              value={emoji}
              aria-label={`${emojiLabel(emoji)} ${count}`}
              data-autofocus={emoji === active.emoji || undefined}
            >
              <EmojiGlyph value={emoji} size={18} />
              {count}
            </Tabs.Tab>
          ))}
        </Tabs.List>
        <Tabs.Panel
          key={active.emoji}
          value={active.emoji}
          aria-label={translate('{emoji} tepkisi verenler', { emoji: emojiLabel(active.emoji) })}
          className="reactor-list"
        >
          <ReactorList message={message} reaction={active} />
        </Tabs.Panel>
      </Tabs.Root>
    </Modal>
  );
}

function ReactorList({ message, reaction: { emoji, count } }: { message: Message; reaction: Reaction }) {
  const { list, failed } = useReactors(message.id, emoji);
  // Checked before the missing list, or a failed request could show placeholders for good.
  if (failed) {
    return (
      <EmptyState
        title={translate('Liste alınamadı.')}
        action={
          <Button variant="secondary" size="sm" onClick={() => retryReactors(message.id, emoji)}>
            {translate('Tekrar dene')}
          </Button>
        }
      />
    );
  }
  if (!list) {
    return Array.from({ length: Math.min(count, MOST_PLACEHOLDERS) }, (_, place) => (
      <Skeleton key={place} className="reactor" />
    ));
  }
  // The count can exceed the names that were fetched: 120 reactions with 100 names leave 20 more.
  // If the list is ahead of the count, this is negative and the line is left out.
  const more = count - list.length;
  return (
    <>
      {list.map((reactor) => (
        <ReactorRow key={reactor.user.id} {...reactor} />
      ))}
      {more > 0 && <p className="more">{translate('ve {n} kişi daha', { n: more })}</p>}
    </>
  );
}

function ReactorRow({ user, nick }: Reactor) {
  const isMe = ClientStore((state) => state.me?.id === user.id);
  // The hook runs at each render, as nothing returns before it. Somebody blocked still takes up a
  // row, but without name or picture.
  if (useIsBlocked(user.id)) {
    return (
      <p className="reactor">
        <UserX size={32} className="blocked-picture" aria-hidden />
        {translate('Engellenen kullanıcı')}
      </p>
    );
  }
  return (
    <p className="reactor">
      <Avatar user={user} size={32} />
      <strong className="truncate">{nick || user.display_name}</strong>
      {isMe && <span>{translate('(sen)')}</span>}
      <span className="truncate">@{user.username}</span>
    </p>
  );
}
