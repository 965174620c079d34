/** Texts of `renderer/shell/kit` and `renderer/shell/theme`. */
export const kit = {
  Çevrimiçi: 'Online',
  Boşta: 'Idle',
  'Rahatsız etmeyin': 'Do not disturb',
  Çevrimdışı: 'Offline',
  'izin|Yasakla': 'Deny',
  Varsayılan: 'Default',
  'İzin ver': 'Allow',
  'Aramayı temizle': 'Clear search',
  Kapat: 'Close',
  Vazgeç: 'Cancel',
  'Tekrar dene': 'Try again',
  'İşlem yapılamadı.': 'That did not work.',
  'Bu bölüm açılamadı. Diğer bölümleri kullanabilir veya yeniden deneyebilirsin.':
    'This section could not be opened. You can use the others or try again.',
  Kopyalanamadı: 'Could not copy',
  'Kimlik kopyalandı': 'ID copied',
  'Kullanıcı adı kopyalandı': 'Username copied',
} as const;
