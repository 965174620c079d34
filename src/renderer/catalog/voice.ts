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

  'Mikrofon izni verilmedi. Sistem ayarlarından KORVA’e mikrofon izni ver.':
    'Microphone access was denied. Allow KORVA to use the microphone in your system settings.',
  'Ses sunucusuna ulaşılamadı. LiveKit sunucusunun çalıştığından emin ol.':
    'The voice server couldn’t be reached. Make sure that the LiveKit server is running.',
  'Seçili kulaklık bulunamadı': 'The chosen headphones weren’t found',
  'Varsayılan ses çıkışı kullanılıyor. Ayarlar > Ses ve görüntü bölümünden değiştirebilirsin.':
    'The default output is used. You can change it in Settings > Voice & video.',
  'Ses cihazı hatası': 'Audio device error',

  'Ses bağlantısı koptu': 'Voice connection lost',
  'Tekrar katılmak için kanala tıkla.': 'Click the channel to join again.',
  'Başka bir cihazdan bu kanala bağlandın': 'You joined this channel from another device',
  'Arama sona erdi': 'The call has ended',
  'Ses kanalından çıkarıldın': 'You were removed from the voice channel',
  '{name} seni {channel} kanalına taşıdı': '{name} moved you to {channel}',

  'Bağlantın dalgalı: diğerlerinin sesi sana gecikmeli geliyor':
    'Your connection is unsteady: others’ voices reach you late',
  'Kablolu bağlantı kullanmayı ya da indirme, yedekleme ve yayın gibi internetini kullanan programları durdurmayı dene.':
    'Try a cable, or stop programs that use your connection, such as downloads, backups and streams.',
  İşaretlendi: 'Marked',
  'Bu an tanı kaydına not edildi.': 'This moment was noted in the diagnostics log.',

  'Aynı anda en çok {n} yayın izlenebilir': 'You can watch at most {n} streams at once',
  // The quality in which a stream is watched
  Otomatik: 'Automatic',
  'En yüksek': 'Highest',
  'Veri tasarrufu': 'Data saver',
} as const;
