/** The home view: a file of its own, since most people start in a server. */
import { apiConfig } from '../../core/api/index.ts';
import { lazyWithRetry } from '../../core/lazy.ts';
import { HOME_LOCATION } from '../../core/store/index.ts';
import { readLastLocation } from '../../core/stores/last-location.ts';

const { server = HOME_LOCATION } = readLastLocation();
const options = { soon: apiConfig.token && server === HOME_LOCATION ? 'now' : true } as const;

export const HomeMain = lazyWithRetry(async () => (await import('./HomeMain.tsx')).HomeMain, options);
export const HomeSidebar = lazyWithRetry(
  async () => (await import('./HomeSidebar.tsx')).HomeSidebar,
  options,
);
