/*
 * Wraps the bot directory as a page of the server settings: a header with a hint, then the list
 * bound to this server, which its cards add bots to.
 */
import { translate } from '../../core/translate.ts';
import { SettingsHeader } from '../../shell/settings-frame/index.ts';
import type { ServerPageProps } from '../server-settings/server-page-props.ts';
import { BotDirectoryList } from './BotDirectoryList.tsx';

export const BotDirectoryTab = ({ server }: ServerPageProps) => (
  <>
    <SettingsHeader
      hint={translate(
        "Müzik, karşılama, hatırlatma ve oyun botları. Ekle'ye basınca bot hemen bu sunucuya katılır.",
      )}
    >
      {translate('Botları keşfet')}
    </SettingsHeader>
    <BotDirectoryList server={server} />
  </>
);
