/** Texts of `renderer/shell/layout` and the title bar. */
export const shell = {
  'Sunucular ve kanallar': 'Servers and channels',
  'Sunucular ve kanallar, {n} okunmamış': 'Servers and channels, {n} unread',
} as const;
