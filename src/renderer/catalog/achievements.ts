/** Texts of `renderer/settings/achievements`; the achievements themselves come from the server. */
export const achievements = {
  // How far one is
  '{done} / {goal} saat': '{done} / {goal} hours',
  '{done} / {goal} dk': '{done} / {goal} min',
  '{done} / {goal} gün': '{done} / {goal} days',
  '{name} ilerlemesi': 'Progress in {name}',

  // On a profile
  'Başarımları göster': 'Show achievements',
  '{points} puan': '{points} points',
  'Başarımlar yükleniyor…': 'Loading achievements…',
  'Başarımlar yüklenemedi.': 'Couldn’t load the achievements.',
  'Kozmik koleksiyon': 'Cosmic collection',
  '{unlocked} / {total} kazanım': '{unlocked} / {total} earned',

  // The showcase
  'Rozet Vitrini': 'Badge showcase',
  'Boş yuva': 'Empty slot',
  'Boş rozet yuvası': 'Empty badge slot',
  '{name} rozetini vitrinden kaldır': 'Remove the {name} badge from the showcase',
  'Aşağıdan kazandığın en fazla 3 rozeti seç. Seçim sıran vitrindeki sıradır.':
    'Choose up to 3 badges that you have earned below. They are shown in the order in which you choose them.',
  'Rozet vitrini güncellendi.': 'Badge showcase updated.',
  'Vitrin kaydedilemedi.': 'Couldn’t save the showcase.',

  // The collection
  'Başarım kategorisi': 'Achievement category',
  'Başarım durumu': 'Achievement status',
  'Tüm durumlar': 'Any status',
  Kazanılanlar: 'Earned',
  'Kilitli olanlar': 'Locked',
  'Bu filtrede henüz bir başarım yok.': 'No achievements match this filter yet.',
  'Keşfedilmeyi bekliyor.': 'Waiting to be discovered.',
  'Hatıra rozeti': 'Souvenir badge',
  Kazanıldı: 'Earned',
  Kilitli: 'Locked',
  '+{n} puan': { one: '+{n} point', other: '+{n} points' },
  'Kazanımlar sunucuda doğrulanır. Gün hesabında Türkiye saati kullanılır. Rozetler oyun avantajı sağlamaz.':
    'Achievements are verified on the server. Days are counted in Turkish time. Badges give no advantage in games.',
  'Başarım detayı': 'Achievement details',
  'Detayı kapat': 'Close details',
  'Puansız hatıra rozeti': 'Souvenir badge without points',

  // News
  '{n} yeni başarım kazandın!': {
    one: 'You earned {n} new achievement!',
    other: 'You earned {n} new achievements!',
  },
  'Koleksiyonunu profilinden inceleyebilirsin.': 'You can look at your collection on your profile.',
  'Başarım kazanıldı!': 'Achievement earned!',
} as const;
