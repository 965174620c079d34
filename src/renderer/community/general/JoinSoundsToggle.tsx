/*
 * Shows whether entry sounds are allowed and lets a manager switch them. It keeps no copy of the
 * setting: the switch shows what the server prop holds, and a change goes through saveServer,
 * which also reports a failure.
 */
import type { Server } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { useSubmit } from '../../shell/kit/index.ts';
import { SwitchRow } from '../../shell/settings-frame/index.ts';
import { saveServer } from './save-server.ts';

/** Whether members may be greeted by a sound of their own in voice channels. */
export function JoinSoundsToggle({ server: { id, entry_sounds } }: { server: Server }) {
  // Sends the opposite of the stored value, not what the switch reports. While entry_sounds is
  // undefined the switch stands on but is disabled, as !undefined would send true.
  const { isBusy, submit } = useSubmit(() =>
    saveServer(restApi.updateServerExtras(id, { entry_sounds: !entry_sounds })),
  );
  return (
    <section className="settings-card py-2">
      <SwitchRow
        title={translate('Giriş seslerine izin ver')}
        hint={translate(
          'Üyeler ses tablosundan kendi giriş seslerini seçer; ses kanalına girince kanaldakilere çalar. Arayüz seslerini kapatanlar duymaz.',
        )}
        checked={entry_sounds ?? true}
        disabled={isBusy || entry_sounds === undefined}
        onChange={() => submit()}
      />
    </section>
  );
}
