import { useSyncExternalStore } from 'react';
import { currentPrefs, prefsStore } from '../../core/stores/prefs-store.ts';

/** True while the reader or the system asks for still pictures. */
export function useReducedMotion(): boolean {
  const isAskedFor = prefsStore((prefs) => prefs.reduceMotion);
  return useSyncExternalStore(subscribe, () => systemSetting.matches) || isAskedFor;
}

/** Whether movements are unwanted, for code that starts one: asked at that moment. */
export const prefersReducedMotion = (): boolean => systemSetting.matches || currentPrefs().reduceMotion;

const systemSetting = window.matchMedia('(prefers-reduced-motion: reduce)');
const listeners = new Set<() => void>();

const tellAll = () => {
  for (const listener of listeners) listener();
};

/** Every avatar asks, so all of them share one listener. */
function subscribe(listener: () => void): () => void {
  if (!listeners.size) systemSetting.addEventListener('change', tellAll);
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
    if (!listeners.size) systemSetting.removeEventListener('change', tellAll);
  };
}
