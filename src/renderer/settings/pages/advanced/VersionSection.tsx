/*
 * Shows the desktop program's version, its update state and a button that opens the folder of
 * diagnostic records. The version is asked for over the bridge and kept in local state, while the
 * update state comes from useUpdateStatus and decides both the hint and the button of the row. A
 * check started by hand reports back by toast, but only when it ends in 'idle' or 'error'.
 */
import { useEffect, useState } from 'react';
import type { KorvaBridge, UpdateStatus } from '../../../../bridge/korva.ts';
import { translate } from '../../../core/translate.ts';
import { Button, toast, useSubmit } from '../../../shell/kit/index.ts';
import { SettingRow, SettingsGroup } from '../../../shell/settings-frame/index.ts';
import { useUpdateStatus } from '../../../shell/titlebar/index.ts';

/** Of the desktop program: which one runs, whether there is a newer one, and what it has noted. */
export const VersionSection = ({ korva }: { korva: KorvaBridge }) => (
  <SettingsGroup title={translate('Sürüm ve tanı')}>
    <UpdaterRow korva={korva} />
    <SettingRow
      title={translate('Tanı kayıtları')}
      hint={translate(
        'Bağlantı olayları ve ölçümler 7 gün saklanır. Ses, görüntü ya da mesaj içeriği kaydedilmez.',
      )}
      control={
        <Button variant="secondary" size="sm" onClick={() => void korva.openDiagFolder()}>
          {translate('Klasörü aç')}
        </Button>
      }
    />
  </SettingsGroup>
);

function UpdaterRow({ korva }: { korva: KorvaBridge }) {
  const status = useUpdateStatus();
  const [version, setVersion] = useState('…');
  // void keeps the promise from being returned, since React takes what an effect returns for its
  // cleanup function. If the call fails, the empty handler swallows it and the row goes on showing
  // “…”.
  useEffect(() => void korva.appVersion().then(setVersion, () => {}), [korva]);
  const { isBusy, submit: check } = useSubmit(async () => {
    // A rejected call is turned into the state 'error', so it ends in the same toast as a failure
    // that the bridge reports itself.
    const { state } = await korva.checkForUpdate().catch(() => ({ state: 'error' }));
    if (state === 'idle') toast(translate('KORVA güncel'));
    if (state === 'error') {
      toast.error(translate('Güncellemeler denetlenemedi. İnternet bağlantını kontrol edip tekrar dene.'));
    }
  });
  // Both states lead to installUpdate, labelled as a restart for 'ready' and as a download for
  // 'manual'. In other states the button checks for updates; it is disabled while downloading and
  // left out for 'never'.
  const hasNews = status.state === 'ready' || status.state === 'manual';
  return (
    <SettingRow
      title={translate('Sürüm {version}', { version })}
      hint={updateText(status)}
      control={
        hasNews ? (
          <Button size="sm" onClick={() => korva.installUpdate()}>
            {status.state === 'ready' ? translate('Yeniden başlat') : translate('İndir')}
          </Button>
        ) : status.state === 'never' ? undefined : (
          <Button
            variant="secondary"
            size="sm"
            disabled={status.state === 'downloading'}
            busy={isBusy && translate('Denetleniyor…')}
            onClick={check}
          >
            {translate('Güncellemeleri denetle')}
          </Button>
        )
      }
    />
  );
}

function updateText(status: UpdateStatus): string {
  switch (status.state) {
    case 'ready':
      return translate(
        'KORVA {version} hazır. Bilgisayar başında değilken kendiliğinden kurulur; istersen şimdi yeniden başlat.',
        { version: status.version },
      );
    // The % in front is plain text and {percent} the placeholder, so 40 reads “%40”, as Turkish
    // writes it.
    case 'downloading':
      return translate('KORVA {version} indiriliyor (%{percent})', {
        version: status.version,
        percent: status.percent,
      });
    case 'manual':
      return translate('KORVA {version} çıktı. İndirme sayfasından kurup eski sürümün üzerine yaz.', {
        version: status.version,
      });
    case 'never':
      return translate('Bu kurulum kendini güncellemez. Yeni sürümü, bunu indirdiğin yerden al.');
    default:
      return translate('Güncellemeler arka planda iner ve sen bilgisayar başında değilken kurulur.');
  }
}
