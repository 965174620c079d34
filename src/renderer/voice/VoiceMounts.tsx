import { lazyWithRetry, useLatched } from '../core/lazy.ts';
import { uiStore } from '../core/stores/index.ts';

const LazySharePicker = lazyWithRetry(async () => (await import('./share/SharePicker.tsx')).SharePicker);

/** What voice opens over the page. The app root mounts it once. */
export const VoiceMounts = () => <SharePickerMount />;

/** It stays, closed: what was chosen in it holds for the next share. */
const SharePickerMount = () =>
  useLatched(uiStore(({ sharePicker }) => sharePicker)) ? <LazySharePicker /> : null;
