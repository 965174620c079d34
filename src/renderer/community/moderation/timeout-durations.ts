import { translate } from '../../core/translate.ts';

/** In seconds. */
export const TIMEOUT_DURATIONS: readonly { value: number; label: string }[] = [
  { value: 60, label: translate('{n} saniye', { n: 60 }) },
  { value: 300, label: translate('{n} dakika', { n: 5 }) },
  { value: 600, label: translate('{n} dakika', { n: 10 }) },
  { value: 3600, label: translate('{n} saat', { n: 1 }) },
  { value: 86_400, label: translate('{n} gün', { n: 1 }) },
  { value: 604_800, label: translate('{n} hafta', { n: 1 }) },
];
