import { lazyWithRetry, useLatched } from '../core/lazy.ts';
import { uiStore } from '../core/stores/index.ts';
import { popoutStore } from '../core/voice/index.ts';

const LazySharePicker = lazyWithRetry(async () => (await import('./share/SharePicker.tsx')).SharePicker);

const LazyStreamPopoutHost = lazyWithRetry(
  async () => (await import('./popouts/StreamPopoutHost.tsx')).StreamPopoutHost,
);

/** What voice opens over the page and outside of it. The app root mounts it once. */
export const VoiceMounts = () => (
  <>
    <SharePickerMount />
    <StreamPopoutMount />
  </>
);

/** It stays, closed: what was chosen in it holds for the next share. */
const SharePickerMount = () =>
  useLatched(uiStore(({ sharePicker }) => sharePicker)) ? <LazySharePicker /> : null;

/** Without any window it has nothing to fill. */
const StreamPopoutMount = () =>
  useLatched(popoutStore(({ windows }) => Object.keys(windows).length > 0)) ? <LazyStreamPopoutHost /> : null;
