import {
  Bookmark,
  BookmarkX,
  Copy,
  Forward,
  Hash,
  Link,
  MailOpen,
  Pencil,
  Pin,
  PinOff,
  Reply,
  Smile,
  SmilePlus,
  Trash2,
} from 'lucide-react';
import { isBuilt } from '../../core/is-built.ts';
import { ClientStore, displayText } from '../../core/store/index.ts';
import { composerStore, prefsStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { toggleSavedMessage } from '../../shell/inbox/saved-actions.ts';
import { savedStore } from '../../shell/inbox/saved-store.ts';
import { copyWithToast, type MenuItemRecord } from '../../shell/kit/index.ts';
import { messageLink } from '../markdown/message-links.ts';
import { openReactionsDialog } from '../reactions/reaction-dialog-store.ts';
import { openChatDialog } from '../shared/chat-dialog-store.ts';
import { deleteMessageWithConfirm, togglePin } from './message-actions.ts';
import { canEdit } from './message-rights.ts';
import type { MessageContextMenuProps } from './MessageContextMenu.tsx';
import { QuickReactions } from './QuickReactions.tsx';

interface Situation extends MessageContextMenuProps {
  /** The selected text of this message. */
  selection: string;
  quickReactions: readonly string[];
  /** Turns the menu into the emoji picker. */
  react(): void;
}

/** Built when the menu opens, from what is true then. */
export function messageMenuItems(situation: Situation): MenuItemRecord[] {
  const { message, canDelete } = situation;
  const items: MenuItemRecord[] = [
    ...reactionItems(situation),
    ...changeItems(situation),
    { kind: 'separator' },
    ...laterItems(situation),
    ...copyItems(situation),
  ];
  if (canDelete) {
    items.push(
      { kind: 'separator' },
      {
        label: translate('Mesajı sil'),
        icon: <Trash2 size={16} />,
        danger: true,
        onSelect: () => deleteMessageWithConfirm(message),
      },
    );
  }
  return items;
}

const reactionItems = ({ message, quickReactions, react, onClose }: Situation): MenuItemRecord[] => [
  {
    kind: 'custom',
    render: () => (
      <QuickReactions key="quick" message={message} emoji={quickReactions.slice(0, 5)} onClose={onClose} />
    ),
  },
  ...when(isBuilt.emojiPicker, {
    label: translate('Tepki ekle'),
    icon: <SmilePlus size={16} />,
    keepOpen: true,
    onSelect: react,
  }),
  ...when(message.reactions?.length, {
    label: translate('Tepkiler'),
    icon: <Smile size={16} />,
    onSelect: () => openReactionsDialog(message),
  }),
];

function changeItems({ message, mine, canPin }: Situation): MenuItemRecord[] {
  const { id, channel_id, kind, poll, pinned } = message;
  return [
    {
      label: translate('Yanıtla'),
      icon: <Reply size={16} />,
      onSelect: () => composerStore.getState().setReply(channel_id, message),
    },
    ...when(isBuilt.forwarding && kind === 'default' && !poll, {
      label: translate('İlet'),
      icon: <Forward size={16} />,
      onSelect: () => openChatDialog({ kind: 'forward', message }),
    }),
    ...when(canEdit(message, mine), {
      label: translate('Düzenle'),
      icon: <Pencil size={16} />,
      onSelect: () => composerStore.getState().setEditing(id),
    }),
    ...when(canPin, {
      label: pinned ? translate('Sabitlemeyi kaldır') : translate('Sabitle'),
      icon: pinned ? <PinOff size={16} /> : <Pin size={16} />,
      onSelect: () => void togglePin(message),
    }),
  ];
}

function laterItems({ message }: Situation): MenuItemRecord[] {
  const entry = savedStore.getState().saved[message.id];
  return [
    {
      label: entry?.saved ? translate('Kaydedilenlerden kaldır') : translate('Kaydet'),
      icon: entry?.saved ? <BookmarkX size={16} /> : <Bookmark size={16} />,
      onSelect: () => void toggleSavedMessage(message),
    },
    {
      label: translate('Okunmadı olarak işaretle'),
      icon: <MailOpen size={16} />,
      onSelect: () => void ClientStore.getState().markUnread(message),
    },
  ];
}

function copyItems({ message, selection }: Situation): MenuItemRecord[] {
  const { id, channel_id, content } = message;
  const text = displayText(content, channel_id);
  return [
    {
      label: translate('Mesaj bağlantısını kopyala'),
      icon: <Link size={16} />,
      onSelect: () => void copyWithToast(messageLink(channel_id, id), translate('Bağlantı kopyalandı')),
    },
    ...when(selection, {
      label: translate('Seçimi kopyala'),
      icon: <Copy size={16} />,
      onSelect: () => void copyWithToast(selection, translate('Seçim kopyalandı')),
    }),
    ...when(!selection && text, {
      label: translate('Metni kopyala'),
      icon: <Copy size={16} />,
      onSelect: () => void copyWithToast(text, translate('Metin kopyalandı')),
    }),
    ...when(prefsStore.getState().developer, {
      label: translate('Kimliği kopyala'),
      icon: <Hash size={16} />,
      onSelect: () => void copyWithToast(id, translate('Kimlik kopyalandı')),
    }),
  ];
}

const when = (condition: unknown, item: MenuItemRecord): MenuItemRecord[] => (condition ? [item] : []);
