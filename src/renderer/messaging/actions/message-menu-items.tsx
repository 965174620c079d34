/*
 * Builds the entries of a message's context menu in three groups: acting on the message, keeping
 * or copying it, and deleting it. What the menu shares with the toolbar comes from
 * `messageActions` and is turned into entries by `itemOf`; the rest is put together here. An entry
 * that doesn't apply stands in its group as a falsy value. Stores are read once through
 * `getState`, without subscribing, so a menu already built doesn't follow later changes.
 */
import {
  AlarmClock,
  Bookmark,
  BookmarkX,
  Copy,
  Forward,
  Hash,
  Link,
  MailOpen,
  Megaphone,
  Smile,
} from 'lucide-react';
import { ClientStore, displayText } from '../../core/store/index.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { translate, translateWithContext } from '../../core/translate.ts';
import { reminderLabel } from '../../shell/inbox/reminder-label.ts';
import { toggleSavedMessage } from '../../shell/inbox/saved-actions.ts';
import { savedStore } from '../../shell/inbox/saved-store.ts';
import { copyWithToast, type MaybeItem, type MenuItemRecord, menuOfGroups } from '../../shell/kit/index.ts';
import { canPublish, publishAnnouncement } from '../announcements/publish.ts';
import { messageLink } from '../markdown/message-links.ts';
import { openReactionsDialog } from '../reactions/reaction-dialog-store.ts';
import { openChatDialog } from '../shared/chat-dialog-store.ts';
import { type MessageAction, messageActions } from './message-actions.ts';
import type { MessageContextMenuProps } from './MessageContextMenu.tsx';
import { QuickReactions } from './QuickReactions.tsx';

interface Situation extends MessageContextMenuProps {
  /** The selected text of this message. */
  selection: string;
  /**
   * The menu shows the first five at most.
   */
  quickReactions: readonly string[];
  /** Turn the menu into the emoji picker, and into the menu of reminders. */
  react(): void;
  remind(): void;
}

/** Built when the menu opens, from what is true then. */
export function messageMenuItems(situation: Situation): MenuItemRecord[] {
  // Renamed because `messageActions` returns a `react` as well: that one brings label and icon,
  // this one opens the picker.
  const { message, quickReactions, react: openPicker, onClose } = situation;
  const { kind, poll, reactions } = message;
  // `situation` is passed whole because it also carries the rights that decide on editing, pinning
  // and deleting.
  const { react, reply, edit, pin, remove } = messageActions(message, situation);
  return menuOfGroups(
    [
      {
        kind: 'custom',
        render: () => (
          <QuickReactions
            key="quick"
            message={message}
            emoji={quickReactions.slice(0, 5)}
            onClose={onClose}
          />
        ),
      },
      {
        label: react.label,
        icon: <react.Icon size={16} />,
        keepOpen: true,
        onSelect: openPicker,
      },
      !!reactions?.length && {
        label: translate('Tepkiler'),
        icon: <Smile size={16} />,
        // Offered from one reaction on; `!!` turns a missing list or a length of 0 into `false`.
        onSelect: () => openReactionsDialog(message),
      },
      itemOf(reply),
      kind === 'default' &&
        !poll && {
          label: translate('İlet'),
          icon: <Forward size={16} />,
          // Only ordinary messages without a poll can be forwarded.
          onSelect: () => openChatDialog({ kind: 'forward', message }),
        },
      itemOf(edit),
      itemOf(pin),
      canPublish(message, situation) && {
        label: translateWithContext('duyuru', 'Yayınla'),
        description: translate('Takip eden kanallara kopyası gider.'),
        icon: <Megaphone size={16} />,
        onSelect: () => void publishAnnouncement(message),
      },
    ],
    [...laterItems(situation), ...copyItems(situation)],
    [itemOf(remove)],
  );
}

const itemOf = (action: MessageAction | false): MaybeItem =>
  action && {
    label: action.label,
    icon: <action.Icon size={16} />,
    danger: action.danger,
    // Called without arguments, so nothing the menu hands to `onSelect` can be taken for `isSure`:
    // deleting from here asks first.
    onSelect: () => action.run(),
  };

function laterItems({ message, remind }: Situation): MaybeItem[] {
  // An entry can be there without being saved, for instance with a reminder alone, so the label
  // looks at `saved` and not at the entry's existence.
  const entry = savedStore.getState().saved[message.id];
  return [
    {
      label: entry?.saved ? translate('Kaydedilenlerden kaldır') : translate('Kaydet'),
      icon: entry?.saved ? <BookmarkX size={16} /> : <Bookmark size={16} />,
      onSelect: () => void toggleSavedMessage(message),
    },
    {
      label: translate('Bana hatırlat'),
      description: entry?.remind_at && reminderLabel(entry.remind_at),
      icon: <AlarmClock size={16} />,
      keepOpen: true,
      onSelect: remind,
    },
    {
      label: translate('Okunmadı olarak işaretle'),
      icon: <MailOpen size={16} />,
      onSelect: () => void ClientStore.getState().markUnread(message),
    },
  ];
}

/**
 * Selection and whole text exclude each other: with "elma" selected in "bir elma" only the
 * selection is offered. Without a selection the text is copied as shown, with names for tokens,
 * and a message whose shown text is empty gets neither entry.
 */
function copyItems({ message, selection }: Situation): MaybeItem[] {
  const { id, channel_id, content } = message;
  const text = displayText(content, channel_id);
  return [
    {
      label: translate('Mesaj bağlantısını kopyala'),
      icon: <Link size={16} />,
      onSelect: () => void copyWithToast(messageLink(channel_id, id), translate('Bağlantı kopyalandı')),
    },
    selection !== '' && {
      label: translate('Seçimi kopyala'),
      icon: <Copy size={16} />,
      onSelect: () => void copyWithToast(selection, translate('Seçim kopyalandı')),
    },
    selection === '' &&
      text !== '' && {
        label: translate('Metni kopyala'),
        icon: <Copy size={16} />,
        onSelect: () => void copyWithToast(text, translate('Metin kopyalandı')),
      },
    prefsStore.getState().developer && {
      label: translate('Kimliği kopyala'),
      icon: <Hash size={16} />,
      // Only with the developer preference on.
      onSelect: () => void copyWithToast(id, translate('Kimlik kopyalandı')),
    },
  ];
}
