/** For instructions that differ on a Mac, also in its browsers. */
export const isMacBrowser: boolean = navigator.userAgent.includes('Mac');
