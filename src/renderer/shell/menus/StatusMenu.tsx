/*
 * Shows my presence as a menu and changes it: the custom status on top, then the status options,
 * then achievements and the profile. Choices go out through `setMyStatus`, each naming only the
 * field it changes, and the ticks follow the presence in the store. Editing the custom status
 * swaps the menu for a dialog within the same component.
 */
import { Smile, Trophy, UserPen, X } from 'lucide-react';
import { useState } from 'react';
import type { CustomStatus } from '../../../domain/records.ts';
import { clearAutoFrom, focusStore } from '../../core/notices/index.ts';
import { setMyStatus, STATUS_OPTIONS } from '../../core/presence/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { openProfile, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { type Anchor, Menu, type MenuItemRecord, menuOfGroups, StatusDot } from '../kit/index.ts';
import { EmojiGlyph } from '../members/EmojiGlyph.tsx';
import { MENU_WIDTH } from './common-items.tsx';
import { CustomStatusDialog } from './CustomStatusDialog.tsx';

/** How others see me. */
export function StatusMenu({ anchor, onClose }: { anchor: Anchor; onClose(): void }) {
  const me = ClientStore((state) => state.me);
  const { status, custom_status: custom } = ClientStore((state) => state.myPresence);
  // Both parts are needed: a remembered earlier status alone doesn't explain a presence that is no
  // longer 'dnd'. Only the 'dnd' row then trades its hint for the explanation.
  const isAutomatic = focusStore(({ autoFrom }) => autoFrom !== null) && status === 'dnd';
  const [isEditing, setEditing] = useState(false);
  // Comes after every hook, so their order stays the same when the dialog takes the menu's place.
  // The dialog gets the same `onClose`, so closing it doesn't lead back to the menu.
  if (isEditing) return <CustomStatusDialog onClose={onClose} />;

  const items = menuOfGroups(
    [
      custom !== null && currentStatus(custom),
      custom !== null && {
        label: translate('Özel durumu temizle'),
        icon: <X size={16} />,
        onSelect: () => void setMyStatus({ custom_status: null }),
      },
      {
        label: custom ? translate('Özel durumu düzenle') : translate('Özel durum ayarla'),
        icon: <Smile size={16} />,
        keepOpen: true,
        // The dialog is rendered by this component, which therefore has to outlive the click;
        // hence `keepOpen`.
        onSelect: () => setEditing(true),
      },
    ],
    STATUS_OPTIONS.map(({ value, label, hint, dot }) => ({
      label,
      lead: <StatusDot status={dot} size={10} ring="transparent" />,
      description:
        value === 'dnd' && isAutomatic
          ? translate('Otomatik açıldı (oyun modu ya da sessiz saatler); bitince önceki durumuna döner.')
          : hint,
      selected: value === status,
      onSelect() {
        // My own choice isn't undone when the reason for quiet ends.
        clearAutoFrom();
        void setMyStatus({ status: value });
      },
    })),
    [
      me !== null &&
        !me.bot && {
          label: translate('Başarımlar'),
          icon: <Trophy size={16} />,
          // Left out for a bot and while `me` is null, so the profile is never opened without a
          // user.
          onSelect: () => openProfile(me, { tab: 'achievements' }),
        },
      {
        label: translate('Profili düzenle'),
        icon: <UserPen size={16} />,
        onSelect: () => uiStore.getState().openSettings('profile'),
      },
    ],
  );
  return <Menu anchor={anchor} width={MENU_WIDTH} onClose={onClose} items={items} />;
}

/**
 * A custom record without `onSelect`: it shows the present status but can't be chosen. The emoji
 * may be missing, and then only the words are drawn.
 */
const currentStatus = ({ emoji, text }: CustomStatus): MenuItemRecord => ({
  kind: 'custom',
  render: () => (
    <p key="status" className="px-(--menu-inset) py-1.5 break-words text-fg-2">
      {emoji && <EmojiGlyph value={emoji} />} {text}
    </p>
  ),
});
