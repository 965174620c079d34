import { AppWindow, MonitorOff, Settings } from 'lucide-react';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import { Menu, menuOfGroups } from '../kit/index.ts';
import { MENU_WIDTH, profileItem, useCopyItems } from './common-items.tsx';
import { useModeration } from './use-moderation.tsx';
import type { UserMenuProps } from './UserMenu.tsx';

export function SelfContextMenu({ user, hideProfile, ...menu }: UserMenuProps) {
  const muted = voiceSessionStore((session) => session.muted);
  const deafened = voiceSessionStore((session) => session.deafened);
  // The flag counts only while the session isn't idle; otherwise both switches would stay locked
  // outside a call.
  const isAfk = voiceSessionStore((session) => session.afk && session.status !== 'idle');
  const isSharing = voiceSessionStore((session) => session.sharing !== null);
  const moderation = useModeration(user);
  const copying = useCopyItems(user);
  // False outside the AFK channel, which lets the microphone's hint fall through to the one about
  // being deafened.
  const afkHint = isAfk && translate('AFK kanalında');

  // The microphone is ticked as off when any of three things holds: deafened with `muted` false
  // still shows a tick. In the AFK channel both switches are ticked and disabled, whatever was
  // chosen before.
  const items = menuOfGroups(
    [profileItem(user, hideProfile)],
    [
      {
        label: translate('Mikrofonu kapat'),
        hint: afkHint || (deafened && translate('sağırken kapalı')),
        checked: muted || deafened || isAfk,
        disabled: isAfk,
        keepOpen: true,
        onSelect: voiceFacade.toggleMute,
      },
      {
        label: translate('Sağırlaştır'),
        hint: afkHint,
        checked: deafened || isAfk,
        disabled: isAfk,
        keepOpen: true,
        onSelect: voiceFacade.toggleDeafen,
      },
      isSharing && {
        label: translate('Pencere değiştir'),
        icon: <AppWindow size={16} />,
        onSelect: () => uiStore.getState().openSharePicker('switch'),
      },
      isSharing && {
        label: translate('Yayını durdur'),
        icon: <MonitorOff size={16} />,
        danger: true,
        onSelect: () => void voiceFacade.stopShare(),
      },
    ],
    ...moderation,
    [
      {
        label: translate('Ses ayarları'),
        icon: <Settings size={16} />,
        onSelect: () => uiStore.getState().openSettings('voice'),
      },
      ...copying,
    ],
  );
  return <Menu {...menu} width={MENU_WIDTH} items={items} />;
}
