/** Texts of `renderer/voice`. */
export const voice = {
  'Bağlantısı koptu': 'Connection lost',
  'Bağlantısı zayıf': 'Weak connection',

  'Ses profili': 'Audio profile',

  // The quality in which a stream is watched
  Otomatik: 'Automatic',
  'En yüksek': 'Highest',
  'Veri tasarrufu': 'Data saver',
} as const;
