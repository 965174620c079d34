/** Texts of `renderer/voice`. */
export const voice = {
  'Bağlantısı koptu': 'Connection lost',
  'Bağlantısı zayıf': 'Weak connection',

  'Ses profili': 'Audio profile',

  'Seçili mikrofon bulunamadı': 'The chosen microphone wasn’t found',
  'Varsayılan mikrofon kullanılıyor. Ayarlar > Ses ve görüntü bölümünden değiştirebilirsin.':
    'The default microphone is used. You can change it in Settings > Voice & video.',
  Standart: 'Standard',
  'Gürültü bastırıcı değiştirildi': 'Noise suppression changed',
  '{name} çalışamadı; gürültü bastırma geçici olarak kapalı.':
    '{name} couldn’t run; noise suppression is off for now.',
  '{from} çalışamadı; {to} kullanılıyor.': '{from} couldn’t run; {to} is used.',

  // The quality in which a stream is watched
  Otomatik: 'Automatic',
  'En yüksek': 'Highest',
  'Veri tasarrufu': 'Data saver',
} as const;
