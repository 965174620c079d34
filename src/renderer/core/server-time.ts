import type { Time } from '../../domain/records.ts';

/** How far the clock of this computer is ahead of the server's. */
let ahead = 0;

/** To be called with the server's time as soon as it has come. */
export function setServerTime(now: Time): void {
  ahead = Date.now() - Date.parse(now);
}

/** What the server's clock shows at a time of this computer's. */
export const serverTime = (time: number): number => time - ahead;

export const serverNow = (): number => serverTime(Date.now());
