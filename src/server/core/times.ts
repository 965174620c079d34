/** Times as they are stored and sent, which sort as texts. */

export const now = (): string => new Date().toISOString();
/** Now, or just after the last time: for lists that times must order strictly. */
export const nextTime = (last: string | null | undefined): string =>
  new Date(Math.max(Date.now(), last ? Date.parse(last) + 1 : 0)).toISOString();
export const inSeconds = (seconds: number): string => new Date(Date.now() + seconds * 1000).toISOString();
/** The day in Turkey, which has had one time all year round since 2016. */
export const turkishDay = (): string => inSeconds(3 * 3600).slice(0, 10);
