import { useLatched } from '../../core/lazy.ts';
import { uiStore } from '../../core/stores/index.ts';
import { latePopup } from '../../shell/kit/index.ts';

const LazyShortcutsDialog = latePopup(async () => (await import('./ShortcutsDialog.tsx')).ShortcutsDialog);

/** Shows the keys whenever they are asked for; the app root mounts it once. */
export function ShortcutsDialogHost() {
  const open = uiStore((state) => state.shortcuts);
  return useLatched(open) ? (
    <LazyShortcutsDialog open={open} onClose={() => uiStore.getState().openShortcuts(false)} />
  ) : null;
}
