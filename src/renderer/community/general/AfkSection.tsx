/*
 * Lets one choose the voice channel for idle people and the time after which they are moved there.
 * There is no draft and no save button: a choice is sent at once, and both fields show what the
 * server record holds. A failed save therefore leaves the former values on display. Both fields
 * share one action, so while either is being saved the whole grid is dimmed and takes no clicks.
 */
import { type AFK_TIMEOUTS, DEFAULT_AFK_TIMEOUT } from '../../../domain/limits.ts';
import type { Server } from '../../../domain/records.ts';
import { restApi, type ServerSettings } from '../../core/api/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { Field, Select, useAction } from '../../shell/kit/index.ts';
import { SettingsSectionCard } from '../../shell/settings-frame/index.ts';
import { ChannelSelect } from './ChannelSelect.tsx';
import { saveServer } from './save-server.ts';

/** In seconds. */
const TIMEOUT_OPTIONS: readonly { value: (typeof AFK_TIMEOUTS)[number]; label: string }[] = [
  { value: 60, label: translate('{n} dakika', { n: 1 }) },
  { value: 300, label: translate('{n} dakika', { n: 5 }) },
  { value: DEFAULT_AFK_TIMEOUT, label: translate('{n} dakika', { n: 15 }) },
  { value: 1800, label: translate('{n} dakika', { n: 30 }) },
  { value: 3600, label: translate('{n} saat', { n: 1 }) },
];

/** Where people go who sit in a voice channel and do nothing. */
export function AfkSection({ server }: { server: Server }) {
  // The select knows no null, so a server without such a channel is shown as the empty value. On
  // saving, `id || null` turns it back.
  const channel = server.afk_channel_id ?? '';
  // With `||` a timeout of 0 also falls back to the default, so the select gets a value that is
  // among its options.
  const timeout = server.afk_timeout || DEFAULT_AFK_TIMEOUT;
  // Takes a part of the settings, and the fields below pass just the one that was changed, so
  // saving the channel doesn't send the timeout along.
  const { isBusy, run: save } = useAction((fields: Partial<ServerSettings>) =>
    saveServer(restApi.updateServerSettings(server.id, fields), { done: translate('AFK ayarı kaydedildi') }),
  );

  // Choosing the value that is already shown sends no request. Without a channel the timeout is
  // dimmed, yet it can still be set in advance.
  return (
    <SettingsSectionCard
      title="AFK"
      hint={translate(
        'Ses kanalında bu süre boyunca etkin olmayanlar AFK kanalına taşınır. Konuşmak, yayın açmak, kamera, yayın izlemek ya da klavye, fare veya oyun kolu kullanmak etkinlik sayılır.',
      )}
    >
      <div
        aria-busy={isBusy}
        className={joinClassNames(
          'mt-4 grid items-start gap-4 md:grid-cols-2',
          isBusy && 'pointer-events-none opacity-60',
        )}
      >
        <Field label={translate('AFK kanalı')} hint={translate('Yalnızca ses kanalları seçilebilir.')}>
          {() => (
            <ChannelSelect
              serverId={server.id}
              kind="voice"
              label={translate('AFK kanalı')}
              value={channel}
              onChange={(id) => id !== channel && void save({ afk_channel_id: id || null })}
            />
          )}
        </Field>
        <div className={channel ? undefined : 'opacity-60'}>
          <Field label={translate('Hareketsizlik süresi')}>
            {() => (
              <Select
                label={translate('Hareketsizlik süresi')}
                value={timeout}
                options={TIMEOUT_OPTIONS}
                onChange={(seconds) => seconds !== timeout && void save({ afk_timeout: seconds })}
              />
            )}
          </Field>
        </div>
      </div>
    </SettingsSectionCard>
  );
}
