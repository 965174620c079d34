import { translate } from '../../../core/translate.ts';
import { SettingsHeader } from '../../../shell/settings-frame/index.ts';
import { DesktopNotificationSettings } from './DesktopNotificationSettings.tsx';
import { EmailNotificationSettings } from './EmailNotificationSettings.tsx';
import { GameModeSettings } from './GameModeSettings.tsx';
import { MentionKeywordSettings } from './MentionKeywordSettings.tsx';
import { NotificationSoundSettings } from './NotificationSoundSettings.tsx';
import { VoiceEventSoundSettings } from './VoiceEventSoundSettings.tsx';

/** How I hear of things, in all servers alike. */
export const NotificationSettings = () => (
  <>
    <SettingsHeader
      hint={translate(
        'Bütün sunucular için geçerli. Bir sunucudan ne kadar haber alacağını sunucu adına tıklayıp “Bildirim ayarları”ndan, bir kanalınkini kanala sağ tıklayarak seçersin.',
      )}
    >
      {translate('Bildirimler')}
    </SettingsHeader>
    <DesktopNotificationSettings />
    <NotificationSoundSettings />
    <GameModeSettings />
    <MentionKeywordSettings />
    <EmailNotificationSettings />
    <VoiceEventSoundSettings />
  </>
);
