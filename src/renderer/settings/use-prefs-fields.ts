import { useShallow } from 'zustand/react/shallow';
import { type Prefs, prefsStore, type PrefsState } from '../core/stores/prefs-store.ts';

/** Some preferences and the way to change them. Redraws only when one of these changes. */
export const usePrefsFields = <Name extends keyof Prefs>(
  ...names: readonly Name[]
): Pick<PrefsState, Name | 'set'> =>
  prefsStore(
    useShallow(
      (prefs) =>
        Object.fromEntries([...names, 'set' as const].map((name) => [name, prefs[name]])) as Pick<
          PrefsState,
          Name | 'set'
        >,
    ),
  );
