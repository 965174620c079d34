/**
 * Milliseconds that only go forward, whatever is done to the computer's clock: everything that lasts in memory is
 * measured with it. Only tests set it.
 */
export const steadyClock = { now: (): number => Math.round(performance.timeOrigin + performance.now()) };
