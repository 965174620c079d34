/*
 * Shows the choice of who may start a direct message and saves it as soon as it is picked. The
 * value is fetched when the section mounts and again at each gateway 'ready' frame. A new choice
 * is shown before the server has answered and goes back if it is refused. Loading and saving use
 * the same 'dm_privacy' subject, so that a fetched answer can be reconciled with a change of one's
 * own.
 */
import { useEffect, useState } from 'react';
import type { DmPrivacy } from '../../../../domain/records.ts';
import { apiErrorText, isAnswerLost, restApi } from '../../../core/api/index.ts';
import { gateway } from '../../../core/gateway/index.ts';
import { changeAtOnce, withOwnChange } from '../../../core/own-changes.ts';
import { translate } from '../../../core/translate.ts';
import { toast } from '../../../shell/kit/index.ts';
import { RadioList, SettingsGroup } from '../../../shell/settings-frame/index.ts';

/** Who may begin a conversation with me. */
export function DmPrivacySection() {
  // Undefined means not known: before the first answer, and again after a failed load. The whole
  // section is then hidden, until a later load succeeds.
  const [value, setValue] = useState<DmPrivacy>();
  // What isn't known isn't shown.
  const load = () =>
    restApi.me().then(
      ({ dm_privacy }) => setValue(withOwnChange('dm_privacy', dm_privacy)),
      () => setValue(undefined),
    );
  // The frame handler covers what was missed while the connection was away. What onFrame returns
  // is handed to React as the cleanup, so the handler ends with the section.
  useEffect(() => {
    void load();
    return gateway.onFrame('ready', load);
  }, []);
  if (!value) return null;

  const choose = async (next: DmPrivacy) => {
    try {
      // The present value goes along as before, which is what the radio list returns to on a
      // refusal. setValue is passed as show, so the new choice appears without waiting for send.
      await changeAtOnce({
        subject: 'dm_privacy',
        before: value,
        value: next,
        show: setValue,
        send: (dm_privacy) => restApi.updateMe({ dm_privacy }),
      });
      // Reached only when changeAtOnce resolves; a refusal goes to the catch below.
      toast(translate('Özel mesaj ayarı kaydedildi'));
    } catch (error) {
      // It may be changed all the same.
      if (isAnswerLost(error)) void load();
      // Shown for a lost answer too. The reload above it is not awaited, so the message doesn't
      // wait for it.
      toast.error(apiErrorText(error, translate('Kaydedilemedi.')));
    }
  };
  return (
    <SettingsGroup
      title={translate('Özel mesajlar')}
      hint={translate(
        'Arkadaşın olmayanlardan gelen yeni mesajlar Ana sayfada “Mesaj istekleri”ne düşer; kabul edene kadar bildirim almazsın.',
      )}
    >
      <RadioList
        label={translate('Bana kimler özel mesaj atabilir')}
        value={value}
        onChange={choose}
        options={[
          {
            value: 'everyone',
            label: translate('Herkes'),
            hint: translate('Arkadaşların, ortak sunucudakiler ve daha önce konuştuğun herkes.'),
          },
          {
            value: 'servers',
            label: translate('Ortak sunucudakiler'),
            hint: translate('Yalnızca arkadaşların ve şu an ortak bir sunucuda olduğun kişiler.'),
          },
          {
            value: 'friends',
            label: translate('Yalnızca arkadaşlar'),
            hint: translate(
              'Diğerleri sana yeni mesaj gönderemez; senin başlattığın konuşmalara yanıt verebilirler.',
            ),
          },
        ]}
      />
    </SettingsGroup>
  );
}
