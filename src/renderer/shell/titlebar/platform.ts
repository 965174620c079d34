/** For instructions that differ on a Mac, also in its browsers. */
export const IS_MAC_UA: boolean = navigator.userAgent.includes('Mac');
