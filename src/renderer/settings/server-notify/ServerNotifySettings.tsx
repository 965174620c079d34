/*
 * Sets how one server notifies: its mute, its level and the exceptions of its channels. The
 * handlers write straight to the stores and the hooks redraw from them, so there is no draft to
 * save or discard. The level shown is the one in effect, worked out from the member count and the
 * stored choice, while the stored choice alone decides whether a way back to the recommended level
 * is offered. A mute dims the level section but leaves it usable, so a level can be chosen for
 * later.
 */
import { Info } from 'lucide-react';
import type { Id } from '../../../domain/records.ts';
import {
  BIG_SERVER_MEMBERS,
  defaultNotifyLevel,
  MUTE_FOREVER,
  mutedUntilText,
  type NotifyLevel,
  notifyStore,
  serverNotifyLevel,
  useServerMuted,
} from '../../core/notices/index.ts';
import { ClientStore, serverMemberCount } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate, translateRich } from '../../core/translate.ts';
import { NOTIFY_LEVEL_LABELS } from '../../shell/channels/index.ts';
import { Select } from '../../shell/kit/index.ts';
import { RadioList, SettingRow, SwitchRow } from '../../shell/settings-frame/index.ts';
import { ChannelNotifyOverrides } from './ChannelNotifyOverrides.tsx';

/**
 * Written out because each level needs its own hint. A new NotifyLevel must be added here by hand,
 * while the select of the channels takes its entries from NOTIFY_LEVEL_LABELS.
 */
const NOTIFY_LEVEL_OPTIONS: readonly { value: NotifyLevel; label: string; hint: string }[] = [
  { value: 'all', label: NOTIFY_LEVEL_LABELS.all, hint: translate('Her yeni mesajda ses ve bildirim.') },
  {
    value: 'mentions',
    label: NOTIFY_LEVEL_LABELS.mentions,
    hint: translate('Yalnızca biri adını yazınca (@kullanıcıadı).'),
  },
  {
    value: 'none',
    label: NOTIFY_LEVEL_LABELS.none,
    hint: translate('Ses ve bildirim yok. Okunmamış kanallar yine işaretlenir.'),
  },
];

export function ServerNotifySettings({ serverId }: { serverId: Id }) {
  // The subscribed servers are also handed to serverNotifyLevel below, so the level is worked out
  // from the same state that this draw uses.
  const { servers, setLevel } = notifyStore();
  const isMuted = useServerMuted(serverId);
  // The selector ignores its argument; running it inside the hook is what lets a new member count
  // redraw the default level.
  const memberCount = ClientStore(() => serverMemberCount(serverId));
  return (
    <>
      <MuteRows serverId={serverId} />
      <section className={isMuted ? 'py-4 opacity-60' : 'py-4'}>
        <h3 className="mb-1 font-semibold">{translate('Bildirim gönder')}</h3>
        <RadioList
          label={translate('Bildirim gönder')}
          options={NOTIFY_LEVEL_OPTIONS}
          value={serverNotifyLevel(serverId, memberCount, servers)}
          onChange={(level) => setLevel(serverId, level)}
        />
        <p className="kit-hint">
          <Recommendation
            chosen={servers[serverId]?.level}
            recommended={defaultNotifyLevel(memberCount)}
            onTake={(level) => setLevel(serverId, level)}
          />
        </p>
      </section>
      <ChannelNotifyOverrides serverId={serverId} />
      <p className="mt-4 flex gap-2 text-small text-muted">
        <Info size={16} aria-hidden className="mt-px shrink-0" />
        <span>
          {translateRich(
            'Mesaj sesini ve masaüstü bildirimlerini bütün sunucular için {link} açıp kapatabilirsin.',
            {
              link: (
                <button type="button" className="text-link hover:underline" onClick={openNotificationPage}>
                  {translate('bildirim ayarlarından')}
                </button>
              ),
            },
          )}
        </span>
      </p>
    </>
  );
}

/**
 * Clearing the request closes this dialog, which would otherwise stay open along with the
 * settings. The name passed on is the id of a page in settings-pages.tsx.
 */
function openNotificationPage(): void {
  const { openNotify, openSettings } = uiStore.getState();
  openNotify(null);
  openSettings('notifications');
}

/**
 * The values are strings for the Select, the minutes go to muteServer. Null is a mute without an
 * end, the same that the switch in MuteRows sets; 0 is what ends a mute.
 */
const MUTE_DURATIONS: readonly { value: string; label: string; minutes: number | null }[] = [
  { value: '15', label: translate('{n} dakika', { n: 15 }), minutes: 15 },
  { value: '60', label: translate('{n} saat', { n: 1 }), minutes: 60 },
  { value: '480', label: translate('{n} saat', { n: 8 }), minutes: 480 },
  { value: '1440', label: translate('{n} saat', { n: 24 }), minutes: 1440 },
  { value: 'forever', label: translate('Ben açana kadar'), minutes: null },
];

function MuteRows({ serverId }: { serverId: Id }) {
  const isMuted = useServerMuted(serverId);
  const end = notifyStore(({ servers }) => servers[serverId]?.mutedUntil);
  // Only the action is needed here, so it is taken without subscribing to the store.
  const { muteServer } = notifyStore.getState();
  // The stored end alone doesn't prove a mute, so it is put into words only while the server is
  // muted.
  const endText = isMuted && end ? mutedUntilText(end) : undefined;
  // "Sessizde · bitiş 14:30": here only the end.
  const running = { value: '', label: endText?.replace(/^[^·]*·\s*/, '') ?? '' };
  // A mute without an end is one of the durations and can be shown as chosen. A timed one is known
  // only by its end, so an extra first entry such as "bitiş 14:30" stands for it.
  const isForever = end === MUTE_FOREVER;
  return (
    <>
      <SwitchRow
        title={translate('Sunucuyu sessize al')}
        hint={endText ?? translate('Bu sunucudan ses ve bildirim gelmez; @bahsetmeler yine sayılır.')}
        checked={isMuted}
        onChange={(next) => muteServer(serverId, next ? null : 0)}
      />
      {isMuted && (
        <SettingRow
          title={translate('Süre')}
          control={
            <Select
              className="w-48"
              label={translate('Sessize alma süresi')}
              value={isForever ? 'forever' : ''}
              options={isForever ? MUTE_DURATIONS : [running, ...MUTE_DURATIONS]}
              onChange={(value) => {
                // The entry for the running mute isn't among the durations, so picking it finds
                // nothing and leaves the mute alone. Picking '480' mutes for 480 minutes.
                const chosen = MUTE_DURATIONS.find((duration) => duration.value === value);
                if (chosen) muteServer(serverId, chosen.minutes);
              }}
            />
          }
        />
      )}
    </>
  );
}

interface RecommendationProps {
  /**
   * Undefined while no level is stored for this server, so that the default applies.
   */
  chosen: NotifyLevel | undefined;
  recommended: NotifyLevel;
  onTake(level: NotifyLevel): void;
}

/**
 * A stored level that differs from the recommended one gets a button to return: with 'all' chosen
 * and 'mentions' recommended, it passes 'mentions' to onTake. That stores the recommended level as
 * the choice, the two become equal, and the explanation of the default takes the button's place.
 */
function Recommendation({ chosen, recommended, onTake }: RecommendationProps) {
  if (chosen !== undefined && chosen !== recommended) {
    return (
      <>
        {translate('Önerilen: {level}.', { level: NOTIFY_LEVEL_LABELS[recommended] })}{' '}
        <button type="button" className="text-link hover:underline" onClick={() => onTake(recommended)}>
          {translate('Öneriye dön')}
        </button>
      </>
    );
  }
  return recommended === 'mentions'
    ? translate(
        '{n} kişiden büyük sunucularda varsayılan yalnızca @bahsetmeler; sohbet bildirim yağdırmasın.',
        { n: BIG_SERVER_MEMBERS },
      )
    : translate('Küçük sunucularda ({n} kişiye kadar) varsayılan tüm mesajlar.', { n: BIG_SERVER_MEMBERS });
}
