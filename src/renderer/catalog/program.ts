/** Texts of the settings for the program itself: advanced, the desktop program, feedback. */
export const program = {
  'Geliştirici modu': 'Developer mode',
  'Kullanıcı, kanal ve sunucu menülerine “Kimliği kopyala” ekler. Bot yazarken işine yarar.':
    'Adds “Copy ID” to the menus of users, channels and servers. Useful for writing bots.',
  Kurulum: 'Setup',
  'Kurulum sihirbazı': 'Setup wizard',
  'Mikrofon, kulaklık, giriş modu ve gürültü bastırmayı adım adım yeniden ayarla.':
    'Set up microphone, headphones, input mode and noise suppression again, step by step.',
  'Sihirbazı aç': 'Open the wizard',
  'Görünüm ayarlarını sıfırla': 'Reset the appearance',
  'Tema, vurgu rengi, mesaj görünümü, yazı tipi ve boyutu, saat, ölçek, erişilebilirlik, sohbet (gönderme tuşu, hızlı tepkiler, ten rengi) ve arayüz sesi türleri varsayılana döner. Ses ve bildirim ayarlarına dokunmaz.':
    'Theme, accent colour, message layout, font and text size, time, scale, accessibility, chat (send key, quick reactions, skin tone) and the kinds of interface sounds go back to their defaults. Voice and notification settings stay as they are.',
  'Ayarlar varsayılana döndü': 'The settings are back to their defaults',

  // Sync, export and import
  'Ayar senkronu': 'Settings sync',
  'Ayarlarımı hesabımla eşitle': 'Sync my settings with my account',
  'Görünüm, bildirim, ses ve tuş atamaların her cihazda aynı olur. Ses aygıtları, mikrofon düzeyi ve yakınlaştırma bu cihazda kalır.':
    'Appearance, notifications, voice and keybinds are the same on all your devices. Audio devices, microphone level and zoom stay on this one.',
  'Son eşitleme: {when}.': 'Last synced: {when}.',
  'Bu sunucu ayar senkronunu desteklemiyor; ayarların yalnızca bu cihazda.':
    'This server doesn’t sync settings; yours are on this device only.',
  'Ayarları dışa aktar': 'Export settings',
  'Ayarlarını bir JSON dosyasına kaydeder; başka bir hesapta ya da kurulumda içe aktarabilirsin.':
    'Saves your settings to a JSON file that you can import in another account or installation.',
  'Dışa aktar': 'Export',
  'Ayarları içe aktar': 'Import settings',
  'Dışa aktardığın dosyayı seç; uygulamadan önce neyin değişeceğini gösteririz.':
    'Choose the file you exported; you see what would change before it does.',
  'İçe aktar': 'Import',
  'Ayarlar içe aktarılsın mı?': 'Import the settings?',
  'Bu cihazdaki ayarların dosyadakilerle değişir. Ses aygıtların ve yakınlaştırma olduğu gibi kalır.':
    'The settings in the file take the place of those on this device. Your audio devices and the zoom stay as they are.',
  '{n} değişiklik': { one: '{n} change', other: '{n} changes' },
  Aynı: 'The same',
  'Ayarlar içe aktarıldı': 'Settings imported',
  'Ayarlar içe aktarılamadı': 'Couldn’t import the settings',

  // Version and diagnostics
  'Sürüm ve tanı': 'Version and diagnostics',
  'Sürüm {version}': 'Version {version}',
  'KORVA {version} hazır. Bilgisayar başında değilken kendiliğinden kurulur; istersen şimdi yeniden başlat.':
    'KORVA {version} is ready. It installs itself while you are away from the computer; restart now if you like.',
  'KORVA {version} indiriliyor (%{percent})': 'Downloading KORVA {version} ({percent}%)',
  'KORVA {version} çıktı. İndirme sayfasından kurup eski sürümün üzerine yaz.':
    'KORVA {version} is out. Get it from the download page and install it over the old version.',
  'Güncellemeler arka planda iner ve sen bilgisayar başında değilken kurulur.':
    'Updates download in the background and install while you are away from the computer.',
  'Güncellemeleri denetle': 'Check for updates',
  'Denetleniyor…': 'Checking…',
  'KORVA güncel': 'KORVA is up to date',
  'Bu kurulum kendini güncellemez. Yeni sürümü, bunu indirdiğin yerden al.':
    'This installation doesn’t update itself. Get new versions where you got this one.',
  'Güncellemeler denetlenemedi. İnternet bağlantını kontrol edip tekrar dene.':
    'Couldn’t check for updates. Check your internet connection and try again.',
  'Tanı kayıtları': 'Diagnostic logs',
  'Bağlantı olayları ve ölçümler 7 gün saklanır. Ses, görüntü ya da mesaj içeriği kaydedilmez.':
    'Connection events and measurements are kept for 7 days. No sound, picture or message is recorded.',
  'Klasörü aç': 'Open folder',

  // The desktop program
  'Sistem başlangıcı': 'System startup',
  'Bilgisayar açılınca KORVA’yı aç': 'Open KORVA when the computer starts',
  'Oturum açınca KORVA kendiliğinden başlar; arkadaşların seni çevrimiçi görür.':
    'KORVA starts by itself when you log in, and your friends see you online.',
  'Yalnızca kurulu uygulamada kullanılabilir.': 'Only available in the installed app.',
  'Simge durumunda başlat': 'Start minimised',
  'Açılışta pencere gösterilmez; KORVA sistem tepsisinde bekler.':
    'No window opens at startup; KORVA waits in the system tray.',
  'Son ses kanalına bağlan': 'Join the last voice channel',
  'KORVA açılınca en son bulunduğun ses kanalına kendiliğinden katılırsın. Sesten kendin çıktıysan bağlanmaz.':
    'When KORVA opens, you join the voice channel you were in last. Not if you left it yourself.',
  'Kapat düğmesi': 'Close button',
  'Sistem tepsisine küçült': 'Minimise to the system tray',
  'Açıksa pencereyi kapatınca KORVA tepside çalışmaya devam eder, seste kalırsın. Kapalıysa uygulamadan tamamen çıkılır.':
    'When on, closing the window leaves KORVA running in the tray, and you stay in voice. When off, it quits the app.',
  'Ayar kaydedilemedi': 'Couldn’t save the setting',

  // The overlay over games
  'Oyun içi bindirme': 'In-game overlay',
  'Sesteyken oyun açıksa ekranın köşesinde kimin konuştuğu görünür. Pencereli ve kenarlıksız tam ekran oyunlarda çalışır; özel tam ekran modunda Windows izin vermez.':
    'Shows in a corner of the screen who is speaking while you play and are in voice. Works with games in a window or in borderless full screen; Windows doesn’t allow it in exclusive full screen.',
  'Bindirmeyi göster': 'Show the overlay',
  'Oyun algılanınca kendiliğinden açılır, oyun kapanınca kaybolur.':
    'Appears by itself when a game is detected, and goes when the game closes.',
  'Oyun algılama kapalı: Etkinlik ayarlarında "Oynadığın oyunu göster"i aç.':
    'Game detection is off: turn on “Show the game you play” in the activity settings.',
  'Bindirme ekranı': 'Overlay screen',
  'Birden çok ekran varsa oyunun açık olduğu ekranı seç. Seçilen ekran çıkarılırsa birincil ekran kullanılır.':
    'If you have several screens, choose the one the game is on. If it is unplugged, the primary screen is used.',
  'Birincil ekran': 'Primary screen',
  'Ekran {n}': 'Screen {n}',
  birincil: 'primary',
  'Takılı olmayan ekran (birincil kullanılıyor)': 'Screen not plugged in (using the primary one)',
  Konum: 'Position',
  'Bindirme konumu': 'Overlay position',
  'Sol üst': 'Top left',
  'Sağ üst': 'Top right',
  'Sol alt': 'Bottom left',
  'Sağ alt': 'Bottom right',
  'Yalnızca konuşanlar': 'Speakers only',
  'Sessiz duranlar gizlenir; ekran daha az kalabalık olur.':
    'Hides those who are silent, for a less crowded screen.',
  Boyut: 'Size',
  'Bindirme boyutu': 'Overlay size',
  'Yalnızca ad seçilirse avatarlar gizlenir; konuşan kişi adın parlamasından anlaşılır.':
    'With names only, the avatars are hidden; a bright name shows who is speaking.',
  'Bindirme görünümü': 'Overlay look',
  'Avatar ve ad': 'Avatar and name',
  'Yalnızca ad': 'Name only',
  Opaklık: 'Opacity',
  'Bindirme opaklığı': 'Overlay opacity',

  // Feedback
  'Bir hata mı buldun ya da aklında bir fikir mi var? Yaz, doğrudan KORVA ekibine gelsin. Hesap adın ve uygulama sürümün de iletilir.':
    'Found a bug, or have an idea? Write it here, and it goes straight to the KORVA team, with your account name and app version.',
  Tür: 'Type',
  'Geri bildirim türü': 'Feedback type',
  'Hata bildirimi': 'Bug report',
  'Bir şey çalışmıyor ya da beklendiği gibi değil': 'Something doesn’t work, or not as expected',
  'Geliştirme önerisi': 'Suggestion',
  'Yeni bir özellik ya da iyileştirme fikri': 'An idea for a new feature or an improvement',
  Mesaj: 'Message',
  'Ne yaptığını, ne beklediğini ve ne olduğunu yaz. Hata hangi ekranda oldu?':
    'Say what you did, what you expected and what happened. On which screen was it?',
  'Fikrini ve neden işine yarayacağını anlat.': 'Describe your idea and how it would help you.',
  'En az {n} karakter.': 'At least {n} characters.',
  'Gönderildi. Teşekkürler!': 'Sent. Thank you!',
  'Geri bildirimin gönderildi. Teşekkürler!': 'Your feedback was sent. Thank you!',
  'Gönderilemedi. Bağlantını kontrol edip yeniden dene.':
    'Couldn’t send it. Check your connection and try again.',
} as const;
