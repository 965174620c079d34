/** Where a Korva server on this computer listens, unless told otherwise. */
export const LOCAL_PORT = 4780;

/**
 * What people wrote, for an address: every letter as a code. Ad blockers refuse addresses that read like an
 * advertisement's, such as "banner-300x250.png".
 */
export const inCodes = (text: string): string =>
  Array.from(new TextEncoder().encode(text), (byte) => `%${byte.toString(16).padStart(2, '0')}`).join('');
