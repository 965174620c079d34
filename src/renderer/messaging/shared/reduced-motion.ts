import { prefsStore } from '../../core/stores/index.ts';

const systemSetting = window.matchMedia('(prefers-reduced-motion: reduce)');

/** Whether the reader or the system asks for still pictures, for scrolling by script. */
export const isReducedMotion = (): boolean => systemSetting.matches || prefsStore.getState().reduceMotion;
