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
  '{n} bahsetme': { one: '{n} mention', other: '{n} mentions' },
  Kopyalanamadı: 'Could not copy',
  'Kimlik kopyalandı': 'ID copied',
  'Kullanıcı adı kopyalandı': 'Username copied',

  Grafit: 'Graphite',
  'Varsayılan; soğuk koyu gri katmanlar.': 'The default: layers of cool dark grey.',
  'OLED siyah': 'OLED black',
  'Saf siyah zemin; OLED ekranda pil ve göz dostu.':
    'Pure black; easy on eyes and battery with an OLED screen.',
  'Yumuşak koyu': 'Soft dark',
  'Daha açık, düşük kontrastlı gri; uzun oturumda yormaz.':
    'A lighter grey with less contrast, for long evenings.',
  Kor: 'Ember',
  Gül: 'Rose',
  Lavanta: 'Lavender',
  Çivit: 'Indigo',
  Gök: 'Sky',
  Camgöbeği: 'Cyan',
  Bal: 'Honey',
  Gümüş: 'Silver',
  Yeşil: 'Green',
  Mavi: 'Blue',
  Sarı: 'Yellow',
  'Konuşma yeşiline çok yakın: konuşma halkası ve “seste” işaretleriyle karışabilir.':
    'Very close to the green of speech: easily confused with the speaking ring and the “in voice” marks.',
  'Tehlike kırmızısına çok yakın: Sil, Ayrıl gibi tehlikeli düğmelerle karışabilir.':
    'Very close to the red of danger: easily confused with buttons such as Delete or Leave.',
  'Çok koyu: okunsun diye biraz açılır.': 'Very dark: it is lightened a little so that it can be read.',
} as const;
