/** The status that others see of me, and the choices there are. */
import { toast } from 'sonner';
import type { CustomStatus, Presence, Status } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../api/index.ts';
import { thisSession } from '../store/account-session.ts';
import { ClientStore } from '../store/index.ts';
import { translate } from '../translate.ts';

export type OwnStatus = Exclude<Status, 'offline'>;
export type StatusPatch = { status: OwnStatus } | { custom_status: CustomStatus | null };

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

export function customStatusExpiresAt(choice: StatusExpiry, now = Date.now()): string | null {
  const minutes = { '4h': 240, '1h': 60, '30m': 30, today: undefined, never: undefined }[choice];
  if (minutes) return new Date(now + minutes * 60_000).toISOString();
  return choice === 'today' ? new Date(new Date(now).setHours(23, 59, 59, 0)).toISOString() : null;
}

/** Numbers the changes: only the last one decides what is shown. */
let lastChange = 0;
/** What is shown until the server has answered. Anything else in its place is the server's newer word. */
let shown: Presence | undefined;
/** What the server last had, to return to when it refuses. */
let settled: Presence;

/** Shows at once what I chose; a refusal takes it back and says why. Never fails. */
export async function setMyStatus(patch: StatusPatch): Promise<void> {
  const isCurrent = thisSession();
  const change = ++lastChange;
  const { myPresence } = ClientStore.getState();
  if (myPresence !== shown) settled = myPresence;
  shown = { ...myPresence, ...patch };
  ClientStore.setState({ myPresence: shown });
  try {
    const answer = await restApi.setStatus(patch);
    if (isCurrent()) settled = answer;
  } catch (error) {
    if (isCurrent()) toast.error(apiErrorText(error, translate('Durum değiştirilemedi.')));
  }
  const isShown = change === lastChange && ClientStore.getState().myPresence === shown;
  if (isShown && isCurrent()) ClientStore.setState({ myPresence: settled });
}
