import { createContext, useContext, useMemo, useState } from 'react';

interface SettingsDirty {
  /** Runs an action, unless that would lose what isn't saved: then the bars that say so are nudged, and it's false. */
  guard(action: () => void): boolean;
  /** Each bar has a key of its own. */
  setDirty(key: object, dirty: boolean): void;
  /** How many steps were refused so far. */
  nudge: number;
}

/** What the frame gives to its pages; null outside of one. */
export const SettingsDirtyContext = createContext<SettingsDirty | null>(null);

const runAtOnce = (action: () => void) => {
  action();
  return true;
};

/** For a step within a page that would throw away what was typed there, such as choosing another role. */
export const useSettingsGuard = (): SettingsDirty['guard'] =>
  useContext(SettingsDirtyContext)?.guard ?? runAtOnce;

/** The frame's own part: knows which bars have something to save. */
export function useUnsaved(): SettingsDirty {
  const [nudge, setNudge] = useState(0);
  const [steps] = useState(() => {
    const dirtyKeys = new Set<object>();
    return {
      guard(action: () => void) {
        if (dirtyKeys.size) setNudge((count) => count + 1);
        else action();
        return !dirtyKeys.size;
      },
      setDirty(key: object, dirty: boolean) {
        if (dirty) dirtyKeys.add(key);
        else dirtyKeys.delete(key);
      },
    };
  });
  return useMemo(() => ({ ...steps, nudge }), [steps, nudge]);
}
