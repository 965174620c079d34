/*
 * Lets the person turn desktop notices on, choose how much they reveal, and try one out. The
 * settings live in `notifyStore`, while the system's permission is held in component state,
 * because granting it is up to the browser or Windows. That state is read once on mount and
 * refreshed from the results of `askForNotices` and `testNotice`; when it is denied, the switch's
 * hint changes to a way out. A second button leaves the settings for the notification options of
 * one server.
 */
import { useState } from 'react';
import {
  askForNotices,
  type NotifySettings,
  notifyStore,
  playNotificationSound,
} from '../../../core/notices/index.ts';
import { ClientStore } from '../../../core/store/index.ts';
import { uiStore } from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';
import { Button, SegmentedControl } from '../../../shell/kit/index.ts';
import { SettingRow, SettingsGroup, SwitchRow } from '../../../shell/settings-frame/index.ts';

type Content = NotifySettings['content'];

/**
 * Translated once, when the module loads, not on each render.
 */
const NOTIFY_PREVIEW_OPTIONS: readonly { value: Content; label: string; hint: string }[] = [
  { value: 'full', label: translate('Ad ve mesaj'), hint: translate('Kim yazdı, ne yazdı.') },
  { value: 'name', label: translate('Yalnızca ad'), hint: translate('Mesaj görünmez.') },
  { value: 'none', label: translate('Hiçbiri'), hint: translate('Yalnızca “Yeni mesaj”.') },
];

export function DesktopNotificationSettings() {
  const { desktop, content, hideWhileSharing, messageSound, set } = notifyStore();
  // The function itself is passed, so React calls it for the first render only. A permission
  // changed elsewhere while this is open isn't noticed until one of the buttons asks again.
  const [permission, setPermission] = useState(systemPermission);
  // Selects a boolean, so the component needn't render again for other changes to the servers.
  const isInServer = ClientStore(({ servers }) => servers.length > 0);
  return (
    <SettingsGroup title={translate('Masaüstü bildirimleri')}>
      <SwitchRow
        title={translate('Masaüstü bildirimleri')}
        hint={
          permission === 'denied'
            ? refusalText()
            : translate(
                'KORVA arka plandayken mesajı köşede gösterir; aynı kanaldan art arda gelenler tek bildirimde toplanır. Tıklayınca o mesaja gidilir.',
              )
        }
        checked={desktop}
        onChange={async (next) => {
          // Stored before asking, so the switch moves at once and stays on after a refusal; the
          // hint then explains why nothing appears.
          set({ desktop: next });
          // Turning notices off never brings up the system's question.
          if (next) setPermission(await askForNotices());
        }}
      />
      <SettingRow
        title={translate('Bildirimde görünen')}
        hint={translate('Yanında biri varken ya da ekranın görünürken ne kadarının okunacağını seç.')}
        disabled={!desktop}
        control={
          <SegmentedControl
            label={translate('Bildirimde görünen')}
            options={NOTIFY_PREVIEW_OPTIONS}
            value={content}
            onChange={(next) => set({ content: next })}
          />
        }
      />
      <SwitchRow
        title={translate('Ekran paylaşırken gizle')}
        hint={translate(
          'Yayındayken bildirim balonu çıkmaz, görev çubuğu yanıp sönmez; yayına sızmaz. Okunmamış sayıları ve ses sürer.',
        )}
        disabled={!desktop}
        checked={hideWhileSharing}
        onChange={(next) => set({ hideWhileSharing: next })}
      />
      <div className="flex flex-wrap gap-2 pt-3">
        <Button
          variant="secondary"
          size="sm"
          disabled={!messageSound && !desktop}
          onClick={async () => setPermission(await testNotice())}
        >
          {translate('Bildirimi dene')}
        </Button>
        {isInServer && (
          <Button variant="ghost" size="sm" onClick={openServerNotify}>
            {translate('Bu sunucunun bildirim ayarları')}
          </Button>
        )}
      </div>
    </SettingsGroup>
  );
}

/** Who shows no notices, and the way out. */
function refusalText(): string {
  // In the desktop program the way out lies in the Windows settings, not in an address bar.
  if (window.korva) {
    return translate(
      'Windows bu uygulamanın bildirimlerini kapatmış. Sistem ayarlarındaki Bildirimler bölümünden KORVA’ya izin ver.',
    );
  }
  // `systemPermission` reports a browser without notices as denied too, so the two cases are told
  // apart here: one can be allowed again, the other can't.
  return 'Notification' in window
    ? translate('Tarayıcı bu sayfanın bildirimlerini kapatmış. Adres çubuğundaki simgeden izin ver.')
    : translate('Bu tarayıcı bildirim gösteremiyor. Sesler ve okunmamış sayıları sürer.');
}

/**
 * Checks for the API first, since reading `Notification.permission` where it doesn't exist would
 * throw.
 */
const systemPermission = (): NotificationPermission =>
  'Notification' in window ? Notification.permission : 'denied';

/** Sounds and shows a notice as a message would, and returns whether the system lets it. */
async function testNotice(): Promise<NotificationPermission> {
  // Reads the store directly, because this runs from a click and not during a render.
  const { messageSound, desktop, content } = notifyStore.getState();
  // Comes before the permission question, so the sound doesn't wait for an answer.
  if (messageSound) playNotificationSound('message');
  // With desktop notices off, only the sound is tried and the person isn't asked for permission.
  if (!desktop) return systemPermission();
  const permission = await askForNotices();
  if (permission === 'granted') {
    // The chosen `content` picks one of the three: 'name' gives the sender without the text,
    // 'none' gives neither.
    const body = {
      full: translate('Ece: Bildirimler böyle görünecek.'),
      name: translate('Ece: yeni mesaj'),
      none: translate('Yeni mesaj'),
    }[content];
    try {
      // With 'none' the title leaves out the channel as well. `silent` keeps the system from
      // adding its own sound to the one played above.
      new Notification(content === 'none' ? 'KORVA' : translate('KORVA › #genel'), { body, silent: true });
    } catch {
      // Some systems offer notices and then refuse them.
    }
  }
  // Still 'granted' when the constructor threw, so the hint doesn't turn into a refusal.
  return permission;
}

/**
 * Needs at least one server, which holds because its button is drawn only then. With no current
 * server, the first in the list is opened.
 */
function openServerNotify(): void {
  const { currentServerId, servers } = ClientStore.getState();
  const { closeSettings, openNotify } = uiStore.getState();
  closeSettings();
  openNotify(currentServerId ?? servers[0]!.id);
}
