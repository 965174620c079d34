/** Texts of `renderer/core`, but for shortcuts and rights. */
export const core = {
  // Requests and uploads
  'Sunucuya ulaşılamadı. İnternet bağlantını kontrol et; sunucu güncelleniyorsa birkaç saniye içinde yeniden bağlanılır.':
    'Couldn’t reach the server. Check your internet connection; if the server is updating, you will be reconnected in a few seconds.',
  'Sunucunun yanıtı alınamadı. Bağlantını kontrol edip tekrar dene.':
    'The server’s answer didn’t arrive. Check your connection and try again.',
  'Sunucu şu an yanıt vermiyor. Birazdan tekrar dene.':
    'The server isn’t responding right now. Try again shortly.',
  'Sunucudan beklenmeyen bir yanıt geldi.': 'The server sent an unexpected answer.',
  'Sunucunun önündeki proxy bu kadar büyük dosyaları geçirmiyor.':
    'The proxy before the server doesn’t let files this large through.',
  'Beklenmeyen bir hata oluştu.': 'An unexpected error occurred.',
  'Sunucuya ulaşılamadı.': 'Couldn’t reach the server.',
  'Yükleme iptal edildi.': 'Upload cancelled.',
  'Dosya yüklenemedi.': 'Couldn’t upload the file.',

  // After an update of the server
  'Korva güncellendi': 'Korva was updated',
  'İşin bitince sayfayı yenile.': 'Refresh the page when you’re done.',
  Yenile: 'Refresh',

  // What the store tells
  'Boş grup': 'Empty group',
  'Sunucu yüklenemedi.': 'Couldn’t load the server.',
  'Okunmadı olarak işaretlenemedi.': 'Couldn’t mark it as unread.',
  'Oturumun sona erdi': 'Your session has ended',
  'Yeniden giriş yap.': 'Sign in again.',
  'Seni arıyor': 'Is calling you',
  '{name} aramayı reddetti': '{name} declined the call',
  'Karşı taraf aramayı reddetti': 'The call was declined',
  '{name} sana arkadaşlık isteği gönderdi': '{name} sent you a friend request',
  '{name} arkadaşlık isteğini kabul etti': '{name} accepted your friend request',
  Gör: 'View',
  '{server} sunucusundan çıkarıldın': 'You were removed from {server}',
  '{server} sunucusundan yasaklandın': 'You were banned from {server}',
  '{server} sunucusu silindi': '{server} was deleted',

  // Game tables
  'Bağlantın yokken masa kapandı.': 'The table closed while you were disconnected.',

  // Audio profiles
  Oyun: 'Gaming',
  'Gece (fısıltı)': 'Night (whisper)',
  Profil: 'Profile',
  'Ses profili: {name}': 'Audio profile: {name}',
  '{name} çıkış cihazı olarak seçildi.': '{name} was selected as the output device.',
  '{name} giriş cihazı olarak seçildi.': '{name} was selected as the input device.',

  // Voice
  'Ses kanalına bağlanılamadı': 'Couldn’t connect to the voice channel',

  // Status and achievements
  Görünmez: 'Invisible',
  'Mesaj sesi, masaüstü bildirimi ve arama zili susar.':
    'Message sounds, desktop notifications and ringing calls are silenced.',
  'Başkalarına çevrimdışı görünürsün; her şeyi kullanmaya devam edersin.':
    'You look offline to others, and can go on using everything.',
  '{n} saat': { one: '{n} hour', other: '{n} hours' },
  '{n} dakika': { one: '{n} minute', other: '{n} minutes' },
  Temizleme: 'Don’t clear',
  'Durum değiştirilemedi.': 'Couldn’t change your status.',
  Tümü: 'All',
  Sosyal: 'Social',
  Sadakat: 'Loyalty',
  Gizli: 'Secret',

  // Mail
  'E-posta adresin doğrulandı': 'Your email address is verified',

  // Settings that follow the account
  'Görünüm, erişilebilirlik ve etkinlik gizliliği': 'Appearance, accessibility and activity privacy',
  'Bildirimler ve sessize alınanlar': 'Notifications and mutes',
  'Ses, kişi başı ses düzeyleri ve tuş atamaları': 'Audio, each person’s volume, and keybinds',
  'Ayarlar hesaba kaydedilemedi': 'Couldn’t save your settings to your account',
  'Ayarlar 64 KB sınırını aşıyor; bu cihazda kaldı.': 'They are larger than 64 KB; they stay on this device.',
  'Dosya çok büyük (en çok 256 KB).': 'The file is too large (256 KB at most).',
  'Dosya okunamadı: geçerli bir JSON değil.': 'Couldn’t read the file: it isn’t valid JSON.',
  'Bu bir KORVA ayar dosyası değil.': 'This isn’t a KORVA settings file.',
  'Dosyada bu sürümün tanıdığı bir ayar yok.': 'The file has no setting that this version knows.',

  'Tarayıcın görüşmelere izin vermiyor. Gizlilik ayarlarında ya da eklentilerinde “WebRTC”yi aç, sonra sayfayı yenile.':
    'Your browser doesn’t allow calls. Turn on “WebRTC” in its privacy settings or extensions, then reload the page.',
  'Tarayıcı mikrofonu, kamerayı ve ekranı yalnızca https adreslerine açar: KORVA’ya öyle gir.':
    'Browsers open the microphone, camera and screen only to https addresses: open KORVA from one.',
} as const;
