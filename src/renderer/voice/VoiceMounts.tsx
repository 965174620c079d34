import { useLatched } from '../core/lazy.ts';
import { ClientStore } from '../core/store/index.ts';
import { openEntrySound, serverExtrasStore, uiStore } from '../core/stores/index.ts';
import { popoutStore } from '../core/voice/index.ts';
import { latePopup, Requested } from '../shell/kit/index.ts';

const LazySharePicker = latePopup(async () => (await import('./share/SharePicker.tsx')).SharePicker);

const LazyStreamPopoutHost = latePopup(
  async () => (await import('./popouts/StreamPopoutHost.tsx')).StreamPopoutHost,
);

const LazyEntrySoundPicker = latePopup(
  async () => (await import('./soundboard/EntrySoundPicker.tsx')).EntrySoundPicker,
);

/** What voice opens over the page and outside of it. The app root mounts it once. */
export const VoiceMounts = () => (
  <>
    <SharePickerMount />
    <StreamPopoutMount />
    <EntrySoundMount />
  </>
);

/** It stays, closed: what was chosen in it holds for the next share. */
const SharePickerMount = () =>
  useLatched(uiStore(({ sharePicker }) => sharePicker)) ? <LazySharePicker /> : null;

function EntrySoundMount() {
  const wanted = serverExtrasStore(({ entrySoundOpen }) => entrySoundOpen);
  const isMember = ClientStore(({ servers }) => servers.some(({ id }) => id === wanted));
  return (
    <Requested request={isMember ? wanted : null}>
      {(serverId, open) => (
        <LazyEntrySoundPicker serverId={serverId} open={open} onClose={() => openEntrySound(null)} />
      )}
    </Requested>
  );
}

/** Without any window it has nothing to fill. */
const StreamPopoutMount = () =>
  useLatched(popoutStore(({ windows }) => Object.keys(windows).length > 0)) ? <LazyStreamPopoutHost /> : null;
