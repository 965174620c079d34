/** Texts of `renderer/settings` and of the frame that all settings share. */
export const settings = {
  // The frame
  'Bölümlere dön': 'Back to the sections',
  '{label}: bölümler': '{label}: sections',
  '{label}: kapat': 'Close {label}',
  '{label}: kapat (Esc)': 'Close {label} (Esc)',
  'Ayarlarda ara': 'Search settings',
  Ara: 'Search',
  '“{q}” için sonuç yok.': 'No results for “{q}”.',
  'Kaydedilmemiş değişiklikler var.': 'You have unsaved changes.',
  'Dikkat — kaydedilmemiş değişikliklerin var!': 'Careful — you have unsaved changes!',
  'Değişiklikleri kaydet': 'Save changes',

  // The pages, and the words that find them
  'Uygulama ayarları': 'App settings',
  Geliştirici: 'Developer',
  Destek: 'Support',
  Hesabım: 'My account',
  'şifre parola kullanıcı adı hesap iki adımlı doğrulama 2fa kurtarma kodu özel mesaj istek gizlilik e-posta eposta mail doğrulama':
    'password passcode username account two-step verification 2fa recovery code direct message request privacy email e-mail mail verify',
  Profilim: 'My profile',
  'görünen ad avatar renk profil afiş tema zamir bağlantı steam twitch gif':
    'display name avatar color colour profile banner theme pronouns link connection steam twitch gif',
  Engellenenler: 'Blocked people',
  'engel engelle engellenen gizlilik sustur': 'block blocked unblock privacy silence',
  Emojilerim: 'My emoji',
  'emoji emote özel kişisel gif çıkartma yükle': 'emoji emote custom personal gif sticker upload',
  Görünüm: 'Appearance',
  'dil language english ingilizce türkçe tema koyu grafit oled siyah yumuşak vurgu renk renkleri sunucu rengi kompakt rahat mesaj avatar gizle boşluk grup yazı tipi font onest sistem okunaklı atkinson disleksi satır aralığı yazı boyutu saat 12 24 göreli zaman önce simge boyutu ray ses avatar ölçek yakınlaştırma davet önizleme spotify youtube web site bağlantı':
    'language dil english turkish türkçe theme dark graphite oled black soft accent color colour colors server colour compact cosy cozy message avatar hide gap spacing group font typeface onest system legible atkinson dyslexia line height spacing text size clock time 12 24 hour relative time ago icon size rail voice avatar scale zoom invite preview spotify youtube website link',
  Erişilebilirlik: 'Accessibility',
  'hareket animasyon rol renkleri yüksek kontrast bağlantı alt çizgi doygunluk renk körlüğü konuşma halkası yeşil mavi sarı kalın çift':
    'motion animation role colors colours high contrast link underline saturation color blindness colour speaking ring green blue yellow thick double',
  'gönder enter ctrl satır yazım denetimi imla sözlük hızlı tepki emoji ten rengi fotoğraf resim sıkıştır dosya kalite':
    'send enter ctrl line spell check spelling dictionary quick reaction emoji skin tone photo picture image compress file quality',
  'Ses ve görüntü': 'Voice and video',
  'mikrofon hoparlör kulaklık gürültü yankı bas konuş hassasiyet hi-fi':
    'microphone speaker headphones headset noise echo push to talk sensitivity camera hi-fi',
  'masaüstü bildirim ses bahsetme sessize al oyun modu odak sessiz saatler rahatsız etmeyin anahtar kelime özel ses düzeyi gizlilik yayın e-posta özet hatırlatıcı etkinlik':
    'desktop notification sound mention mute game mode focus quiet hours do not disturb keyword custom volume privacy stream email e-mail digest reminder event',
  'Etkinlik gizliliği': 'Activity privacy',
  'oyun oynuyor etkinlik durum gizlilik arkadaş müzik spotify dinliyor oyun ekle gizle':
    'game playing activity status privacy friend music spotify listening add game hide',
  'Tuş atamaları': 'Keybinds',
  'kısayol klavye': 'shortcut hotkey keyboard',
  'Windows uygulaması': 'Desktop app',
  'başlangıç açılış tepsi kapat küçült simge durumu donanım hızlandırma gpu ekran kartı siyah ekran':
    'start startup tray close minimize minimise hardware acceleration gpu graphics card black screen',
  Gelişmiş: 'Advanced',
  'geliştirici modu kimlik tanı kayıt sürüm güncelleme eşitle senkron dışa aktar içe aktar yedek':
    'developer mode id diagnostics log version update sync export import backup',
  Botlarım: 'My bots',
  'bot jeton api': 'bot token api',
  'hata bildir bug öneri fikir istek geri bildirim destek iletişim':
    'report bug error suggestion idea request feedback support contact',
  oturum: 'session log out logout sign out',
  Tarayıcı: 'Browser',

  // Signing out
  'Çıkış yapılsın mı?': 'Sign out?',
  'Sesten de ayrılırsın. Yeniden girmek için kullanıcı adın ve şifren gerekir.':
    'You will leave voice too. You need your username and password to come back.',
} as const;
