/** Texts of `renderer/shell/layout` and the title bar. */
export const shell = {
  'Sunucular ve kanallar': 'Servers and channels',
  'Sunucular ve kanallar, {n} okunmamış': 'Servers and channels, {n} unread',

  'Tarayıcın resimleri küçültmeye izin vermiyor': 'Your browser doesn’t allow pictures to be resized',
  'Adres çubuğundaki simgeden izin verip yeniden dene.':
    'Allow it from the icon in the address bar and try again.',
} as const;
