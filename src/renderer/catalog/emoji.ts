/** Texts of the emoji picker. */
export const emoji = {
  Seçici: 'Picker',
  'Emoji ara': 'Search emoji',
  'Ten rengi: {tone}': 'Skin tone: {tone}',
  'Emoji kategorileri': 'Emoji categories',
  'Son kullanılanlar': 'Recently used',
  Yüzler: 'Faces',
  Eller: 'Hands',
  Kalpler: 'Hearts',
  'Oyun ve etkinlik': 'Games and activities',
  Yiyecek: 'Food',
  Doğa: 'Nature',
  Nesneler: 'Objects',
  Semboller: 'Symbols',
  'Bir emojinin üzerine gel': 'Point at an emoji',
  'Bu adda emoji yok.': 'There is no emoji of that name.',
  'Kendi emojilerini yükle; her sunucuda ve özel mesajlarda kullan.':
    'Upload emoji of your own and use them in every server and in direct messages.',

  // GIFs
  'GIF ara': 'Search GIFs',
  Trendler: 'Trending',
  'GIF gönder': 'Send GIF',
  'GIF gönder: {title}': 'Send GIF: {title}',
  'GIF’ler alınamadı.': 'Could not get any GIFs.',
  'Bu aramada GIF yok.': 'No GIFs for this search.',
  'Şu an gösterilecek GIF yok.': 'There are no GIFs to show right now.',
  'GIPHY ile': 'Powered by GIPHY',
  'KLIPY ile': 'Powered by KLIPY',
} as const;
