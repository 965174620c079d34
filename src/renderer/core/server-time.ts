import type { Time } from '../../domain/records.ts';

/** For how long something lasts, in milliseconds: the computer's own clock may be set meanwhile. */
export const steadyNow = (): number => Math.round(performance.timeOrigin + performance.now());

/** How far this page's clock is ahead of the server's. */
let ahead = 0;

/** To be called with the server's time as soon as it has come. */
export function setServerTime(now: Time): void {
  ahead = steadyNow() - Date.parse(now);
}

/** For every time that the server gives or gets, and that other devices read. */
export const serverNow = (): number => steadyNow() - ahead;
