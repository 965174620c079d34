/** The status that others see of me, and the choices there are. */
import type { CustomStatus, Presence, Status } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../api/index.ts';
import { changeAtOnce } from '../own-changes.ts';
import { ClientStore } from '../store/index.ts';
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';
import { serverNow } from '../server-time.ts';

/**
 * Nobody chooses offline: that is how `invisible` looks to others, hence its dot below.
 */
export type OwnStatus = Exclude<Status, 'offline'>;
/**
 * One field at a time, so that status and custom status are shown, sent and taken back separately.
 */
type StatusPatch = { status: OwnStatus } | { custom_status: CustomStatus | null };

/** In the order of the menu. */
export const STATUS_OPTIONS: readonly {
  value: OwnStatus;
  label: string;
  hint?: string;
  dot: Exclude<Status, 'invisible'>;
}[] = [
  { value: 'online', label: translate('Çevrimiçi'), dot: 'online' },
  { value: 'idle', label: translate('Boşta'), dot: 'idle' },
  {
    value: 'dnd',
    label: translate('Rahatsız etmeyin'),
    hint: translate('Mesaj sesi, masaüstü bildirimi ve arama zili susar.'),
    dot: 'dnd',
  },
  {
    value: 'invisible',
    label: translate('Görünmez'),
    hint: translate('Başkalarına çevrimdışı görünürsün; her şeyi kullanmaya devam edersin.'),
    dot: 'offline',
  },
];

export type StatusExpiry = 'today' | '4h' | '1h' | '30m' | 'never';

/** When a custom status is cleared. */
export const CUSTOM_STATUS_EXPIRY: readonly { value: StatusExpiry; label: string }[] = [
  { value: 'today', label: translate('Bugün') },
  { value: '4h', label: translate('{n} saat', { n: 4 }) },
  { value: '1h', label: translate('{n} saat', { n: 1 }) },
  { value: '30m', label: translate('{n} dakika', { n: 30 }) },
  { value: 'never', label: translate('Temizleme') },
];

/**
 * Counts from the server's time, as the result is read there and on other devices. At 10:00, `4h`
 * gives 240 × 60,000 ms later, 14:00.
 */
export function customStatusExpiresAt(choice: StatusExpiry, now = serverNow()): string | null {
  const minutes = { '4h': 240, '1h': 60, '30m': 30, today: undefined, never: undefined }[choice];
  if (minutes) return new Date(now + minutes * 60_000).toISOString();
  // `setHours` works in the device's time zone: three hours ahead of UTC, today ends at 20:59:59
  // UTC. Only `never` gets null.
  return choice === 'today' ? new Date(new Date(now).setHours(23, 59, 59, 0)).toISOString() : null;
}

/** Shows at once what I chose; a refusal takes it back and says why. Never fails. */
export const setMyStatus = (patch: StatusPatch): Promise<void> =>
  'status' in patch
    ? change('status', patch.status, (status) => ({ status }))
    : change('custom_status', patch.custom_status, (custom_status) => ({ custom_status }));

async function change<Value>(
  field: keyof Presence,
  value: Value,
  patchOf: (value: Value) => StatusPatch,
): Promise<void> {
  // Errors end here because `auto-dnd.ts` goes on in a plain `then`: a rejection would leave it
  // busy, and do-not-disturb would neither begin nor end until sign-out.
  try {
    await changeAtOnce({
      subject: field,
      before: ClientStore.getState().myPresence[field] as Value,
      value,
      // Starts from the presence of that moment, so that the other field keeps what it got while
      // this change was on its way.
      show: (shown) =>
        ClientStore.setState(({ myPresence }) => ({ myPresence: { ...myPresence, ...patchOf(shown) } })),
      send: (sent) => restApi.setStatus(patchOf(sent)),
    });
  } catch (error) {
    toast.error(apiErrorText(error, translate('Durum değiştirilemedi.')));
  }
}
