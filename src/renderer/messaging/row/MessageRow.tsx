import { memo, type MouseEvent, type SyntheticEvent, useState } from 'react';
import type { Message } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { TEXT_FIELD } from '../../core/hands.ts';
import { authorName } from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { composerStore } from '../../core/stores/index.ts';
import type { Anchor } from '../../shell/kit/index.ts';
import type { MessageRights } from '../actions/message-rights.ts';
import type { PendingMessage } from '../outbox/outbox-store.ts';
import type { AuthorLook } from '../list/authors.ts';
import { MessageContextMenu, MessageToolbarHost } from '../late.ts';
import { CompactMessage } from './CompactMessage.tsx';
import { CozyMessage } from './CozyMessage.tsx';
import { JoinMessageRow } from './JoinMessageRow.tsx';
import './row.css';

export interface MessageRowProps extends MessageRights, AuthorLook {
  message: Message;
  /** It continues the row above: no header. */
  isGrouped: boolean;
  compact: boolean;
  /** Cards of invites and music show. */
  embeds: boolean;
  /** It calls me. */
  mention: boolean;
  /** While it is on its way. */
  pending?: PendingMessage;
}

/** One message of a list. Its props are plain values, so that only what changed is drawn again. */
export const MessageRow = memo(function MessageRow(props: MessageRowProps) {
  const { message, isGrouped, compact, mention, pending, mine, canPin, canDelete, name, color } = props;
  const isEditing = composerStore(({ editing }) => editing === message.id);
  const [menuAt, setMenuAt] = useState<Anchor | null>(null);
  // The toolbar comes with the first visit of pointer or focus.
  const [visit, setVisit] = useState<{ row: HTMLElement; isTouched: boolean } | null>(null);

  const author = name ?? authorName(message.author);
  if (message.kind === 'join') return <JoinMessageRow message={message} name={author} color={color} />;

  const onVisit = ({ currentTarget: row, nativeEvent }: SyntheticEvent<HTMLElement>) => {
    const isTouched = nativeEvent instanceof PointerEvent && nativeEvent.pointerType === 'touch';
    setVisit((first) => first ?? { row, isTouched });
  };
  const openMenu = (event: MouseEvent) => {
    if (!isOnRow(event)) return;
    event.preventDefault();
    setMenuAt({ x: event.clientX, y: event.clientY });
  };
  const closeMenu = () => {
    setMenuAt(null);
    // It had all the tools; those that a finger brought with it would stay.
    if (visit?.isTouched) setVisit(null);
  };
  const markUnread = (event: MouseEvent) => {
    if (!event.altKey || !isOnRow(event)) return;
    event.preventDefault();
    event.stopPropagation();
    void ClientStore.getState().markUnread(message);
  };
  const actions = { message, mine, canPin, canDelete };
  const Layout = compact ? CompactMessage : CozyMessage;
  return (
    <article
      data-mid={message.id}
      // What is read when the arrow keys come to it
      aria-labelledby={`reply-${message.id} message-${message.id}`}
      // Its tools are there when it has the focus.
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
      tabIndex={-1}
      className={joinClassNames('message', compact && 'compact', {
        first: !isGrouped,
        call: mention,
        sending: pending?.status === 'sending',
      })}
      {...(!pending && {
        // React tells nobody of entering when the row takes the place of one under the pointer: my message has arrived.
        onPointerOver: onVisit,
        onFocus: onVisit,
        onContextMenu: openMenu,
        onClickCapture: markUnread,
      })}
    >
      {visit && !isEditing && !pending && (
        <MessageToolbarHost
          {...actions}
          {...visit}
          hold={menuAt !== null}
          onMore={(button) => setMenuAt(menuAt ? null : button)}
        />
      )}
      {menuAt && <MessageContextMenu {...actions} at={menuAt} onClose={closeMenu} />}
      <Layout {...props} author={author} isEditing={isEditing} />
    </article>
  );
});

/** Not in a text field, nor in a dialog or menu that was opened from the row: React hands on their clicks too. */
const isOnRow = ({ currentTarget, target }: MouseEvent): boolean =>
  target instanceof Element && currentTarget.contains(target) && !target.closest(TEXT_FIELD);
