/** Texts of `renderer/voice`. */
export const voice = {
  '{name} sese katıldı': '{name} joined voice',
  '{name} sesten ayrıldı': '{name} left voice',
  '{name} yayın açtı': '{name} started streaming',
  '{name} yayını kapattı': '{name} stopped streaming',

  'Geri gidersen KORVA kapanır ve ses kanalından çıkarsın.':
    'Going back closes KORVA and takes you out of the voice channel.',
  'Görüşmeden ayrılınsın mı?': 'Leave the conversation?',
  'Bağlantısı koptu': 'Connection lost',
  'Bağlantısı zayıf': 'Weak connection',

  'Ses profili': 'Audio profile',

  'Seçili mikrofon bulunamadı': 'The chosen microphone wasn’t found',
  'Varsayılan mikrofon kullanılıyor. Ayarlar > Ses ve görüntü bölümünden değiştirebilirsin.':
    'The default microphone is used. You can change it in Settings > Voice and video.',
  Standart: 'Standard',
  'Gürültü bastırıcı değiştirildi': 'Noise suppression changed',
  '{name} çalışamadı; gürültü bastırma geçici olarak kapalı.':
    '{name} couldn’t run; noise suppression is off for now.',
  '{from} çalışamadı; {to} kullanılıyor.': '{from} couldn’t run; {to} is used.',

  'Mikrofon izni verilmedi. Sistem ayarlarından KORVA’ya mikrofon izni ver.':
    'Microphone access was denied. Allow KORVA to use the microphone in your system settings.',
  'Ağın ya da sunucunun güvenlik duvarı sesi (UDP) geçirmiyor. Başka bir ağda, örneğin telefonunun internetiyle dene.':
    'Your network or the server’s firewall lets no sound through (UDP). Try another network, such as your phone’s.',
  'Ses sunucusuna ulaşılamadı. Nedenini, Korva sunucusunu çalıştıran kişi görebilir.':
    'Couldn’t reach the voice server. Whoever runs the Korva server can see why.',
  'Seçili kulaklık bulunamadı': 'The chosen headphones weren’t found',
  'Varsayılan ses çıkışı kullanılıyor. Ayarlar > Ses ve görüntü bölümünden değiştirebilirsin.':
    'The default output is used. You can change it in Settings > Voice and video.',
  'Ses cihazı hatası': 'Audio device error',

  'Ses bağlantısı koptu': 'Voice connection lost',
  'Tekrar katıl': 'Join again',
  'Kameran kapandı': 'Your camera is off',
  'Tekrar katılmak için kanala tıkla.': 'Click the channel to join again.',
  'Başka bir cihazdan bu kanala bağlandın': 'You joined this channel from another device',
  'Başka bir cihazdan sese bağlandın': 'You joined voice from another device',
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

  'Mikrofon seviyesi': 'Microphone level',
  'Ses algılandı': 'Voice detected',
  'Eşiğin altında': 'Below the threshold',

  'İzleyenler · {n}': 'Viewers · {n}',
  '{name} (sen)': '{name} (you)',
  'Henüz izleyen yok': 'Nobody is watching yet',
  '{n} kişi izliyor: {names}': {
    one: '{n} person watching: {names}',
    other: '{n} people watching: {names}',
  },
  '{name} izliyor': '{name} is watching',

  'AFK kanalında konuşamazsın': 'You can’t speak in the AFK channel',
  'Sunucuda susturuldun': 'You’re muted in this server',
  'Bu kanalda konuşma iznin yok': 'You don’t have permission to speak in this channel',
  'Mikrofonu aç': 'Unmute',
  Sustur: 'Mute',
  'AFK kanalında ses kapalı': 'There is no sound in the AFK channel',
  'Sunucuda sağırlaştırıldın': 'You’re deafened in this server',
  'Sağırlığı kaldır': 'Undeafen',

  'Oyun modu: Rahatsız Etmeyin': 'Game mode: Do Not Disturb',
  'Oyun modu: bildirim sesleri kısık': 'Game mode: notification sounds are off',
  'Bu oturum için kapat': 'Turn off for this session',
  '{game} · Tıkla: bu oturum için kapat': '{game} · Click to turn it off for this session',
  'Oyun modu bu oturum için kapandı': 'Game mode is off for this session',
  'Uygulamayı yeniden açınca ya da ayarlardan geri gelir.':
    'It comes back when you restart the app, or from the settings.',

  'Oynuyor · {time}': 'Playing · {time}',
  'Yayınlamak için bir ses kanalına katıl': 'Join a voice channel to stream',
  'Yayındasın · ayarlar': 'You’re live · settings',
  '{game} oyununu yayınla': 'Stream {game}',
  'Bu kanalda yayın açma iznin yok': 'You don’t have permission to stream in this channel',
  '{game} penceresi bulunamadı': 'No {game} window was found',
  'Yayınlanacak pencereyi seç.': 'Choose the window to stream.',

  'Ses bağlantısı': 'Voice connection',
  'Yeniden bağlanıyor…': 'Reconnecting…',
  'Bağlanıyor…': 'Connecting…',
  'Bağlantı koptu': 'Connection lost',
  'Bağlantı dalgalı': 'Unsteady connection',
  'Ses bağlandı': 'Voice connected',
  'AFK kanalındasın': 'You’re in the AFK channel',
  'Oyun sırasında mikrofon kapalı': 'Your microphone is off during the game',
  'Mikrofonun kapalı': 'Your microphone is off',
  Konuşuyorsun: 'You’re speaking',
  'Konuşmak için {key}': '{key} to talk',
  'Bağlantı ayrıntıları': 'Connection details',
  'Özel arama': 'Private call',
  'Grup araması': 'Group call',
  'Bağlantıyı kes': 'Disconnect',
  'Ekranını yayınla': 'Share your screen',
  Yayınla: 'Share',
  'Yayın: pencere değiştir, ayarlar veya durdur': 'Stream: change the window, settings or stop',
  Yayında: 'Live',
  'Yayın kesilmeden': 'Without interrupting the stream',
  'Yayın ayarları': 'Stream settings',
  'Gürültü bastırma: {mode}': 'Noise suppression: {mode}',
  'Hi-Fi modunda kapalı': 'Off in Hi-Fi mode',
  Gürültü: 'Noise',
  'Gürültü bastırma': 'Noise suppression',
  'Gürültü bastırma (Hi-Fi modunda kapalı)': 'Noise suppression (off in Hi-Fi mode)',

  'Sesin diğerlerine düzensiz gidiyor; seni gecikmeli duyabilirler.':
    'Your voice reaches the others unsteadily; they may hear you late.',
  'Diğerlerinin sesi sana düzensiz geliyor; gecikmeli duyabilirsin.':
    'The others’ voices reach you unsteadily; you may hear them late.',
  'Kablolu bağlantı ya da internetini kullanan programları durdurmak yardımcı olur.':
    'A cable helps, or stopping programs that use your connection.',
  Gecikme: 'Latency',
  'Giden paket kaybı': 'Outgoing packet loss',
  'Tahminle doldurulan ses': 'Sound filled in by guessing',
  'Giden ses jitter’ı': 'Outgoing jitter',
  'Gelen ses jitter’ı': 'Incoming jitter',
  'Ses tamponu beklemesi': 'Audio buffer delay',
  'İlgili yönde ses akışı yokken jitter ölçülmez (—). Tampon değeri gerçek beklemedir; toplam gecikme değildir.':
    'Jitter isn’t measured (—) while no sound flows in that direction. The buffer value is the real wait, not the total latency.',
  'Uygulanan ses hedefi': 'Audio target in use',
  'Ses verisi (RTP)': 'Audio data (RTP)',
  'RED kayıp koruması ek veri gönderir; RTP hızı ses hedefini aşabilir. Ağ başlıkları bu ölçüme dahil değildir.':
    'RED loss protection sends extra data, so the RTP rate can exceed the audio target. Network headers aren’t counted.',

  '{name} ses kanalı': '{name} voice channel',
  'Sohbeti kapat': 'Close chat',
  'Okunmamış mesajlar': 'Unread messages',
  'Oyun panelini kapat': 'Close the game panel',
  Oyunlar: 'Games',
  Sohbet: 'Chat',

  'Görünüm ve ses seçenekleri': 'View and sound options',
  Düzen: 'Layout',
  Izgara: 'Grid',
  'Herkes eşit boyda': 'Everybody the same size',
  'Konuşanı öne al': 'Speaker in front',
  'Konuşan kişi büyük, diğerleri altta': 'The speaker is large, everybody else below',
  'Gelen ses': 'Incoming sound',
  'Konuşmacı seviyelerini dengele': 'Balance the speakers’ levels',
  'Kısık konuşanı yükseltir, bağıranı yumuşatır': 'Raises quiet speakers and softens loud ones',
  'Herkesin sesini sıfırla': 'Reset everybody’s volume',
  'Kişi başı ses düzeyleri %100’e döner': 'The volume of each person goes back to 100%',
  'Herkes zaten %100': 'Everybody is already at 100%',

  'Şu an kimse yok. Katıl, arkadaşların seni görsün.':
    'Nobody is here right now. Join, so that your friends see you.',
  '{names} ve {n} kişi daha burada.': {
    one: '{names} and {n} more are here.',
    other: '{names} and {n} more are here.',
  },
  '{names} burada.': 'Here now: {names}.',
  '{names} yayında': 'Live: {names}',
  'Sese katıl': 'Join voice',
  'Bu ses kanalına bağlanma iznin yok.': 'You don’t have permission to join this voice channel.',

  'Yan yana izle': 'Watch side by side',
  'Burada tek başınasın.': 'You’re alone here.',
  'Arkadaşlarını davet et': 'Invite your friends',

  'Ayrı pencerede izleniyor': 'Watching in a separate window',
  'Buraya al': 'Bring it here',
  Önizle: 'Preview',
  Sabitle: 'Pin',
  '{name}: sabitle': '{name}: pin',

  'Katılımcıları göster · {count}': 'Show participants · {count}',
  'Katılımcıları gizle': 'Hide participants',
  '{name}: büyük göster': '{name}: show large',
  '{name} yayınını yan yana izle': 'Watch {name}’s stream side by side',

  'Yayına bağlanılıyor…': 'Connecting to the stream…',
  'Bu yayını kapat': 'Close this stream',
  'Izgaraya dön': 'Back to the grid',
  'Arama denetimleri': 'Call controls',
  'AFK kanalında görüntü açılamaz': 'No camera in the AFK channel',
  'Bu sunucuda görüntü açma iznin yok': 'You don’t have permission to use your camera in this server',
  'Kamerayı aç': 'Turn on camera',

  'AFK kanalında yayın açılamaz': 'No streams in the AFK channel',
  'Yayın ayarları ({preset})': 'Stream settings ({preset})',
  'Yayını kapatmadan başka pencere ya da ekran seç':
    'Choose another window or screen without ending the stream',

  'Yayın ayarları uygulandı': 'Stream settings applied',
  'Ayarlar uygulanamadı': 'Couldn’t apply the settings',
  'Değişiklikler yayını kapatmadan uygulanır; izleyenler izlemeye devam eder.':
    'Changes take effect while the stream goes on; viewers keep watching.',
  Uygula: 'Apply',
  'Bu yayında sistem sesi yakalanmadı; eklemek için yayını yeniden başlat.':
    'This stream has no system sound; start it again to add it.',
  'Yayın kaynağını değiştir': 'Change what you stream',
  'Yayın kesilmez; izleyenler yeni kaynağı hemen görür.':
    'The stream isn’t interrupted; viewers see the new source at once.',
  'Bir kaynak seç': 'Choose a source',
  'Seçtiğin pencere ya da ekran artık yok. Başka birini seç.':
    'The window or screen that you chose is gone. Choose another one.',
  'Tarayıcı seçicisi açılacak': 'Your browser will ask what to share',
  'Ayarları gizle': 'Hide settings',
  'Kalite ve ses ayarları': 'Quality and sound',
  'Değiştiriliyor…': 'Changing…',
  'Başlatılıyor…': 'Starting…',
  'Kaynağı değiştir': 'Change source',
  'Yayına başla': 'Start streaming',
  'Yayının durdu': 'Your stream has stopped',
  'Sayfa yeniden açıldı.': 'The page was reloaded.',
  'Kaynak türü': 'Source type',
  Uygulamalar: 'Apps',
  'Tüm ekran': 'Entire screen',
  'Paylaşılabilir pencere bulunamadı.': 'No window to share was found.',
  'Paylaşılabilir ekran bulunamadı.': 'No screen to share was found.',
  'Şu an yayında': 'Live now',
  'Oyun / video': 'Game / video',
  'Kod / sunum': 'Code / slides',
  'Sistem sesi açık': 'System sound on',
  'Sistem sesi kapalı': 'System sound off',
  'Yayın kalitesi': 'Stream quality',
  'En fazla {v} Mbps.': 'Up to {v} Mbps.',
  'Ekranın bundan büyük: küçük yazılar yumuşak görünür.':
    'Your screen is larger than that: small text will look soft.',
  '4K için en az 25–30 Mbps yükleme hızı önerilir.': '4K needs at least 25–30 Mbps of upload speed.',
  'Tek kalite gönderilir; izleyici için düşük kalite seçeneği kapalıdır.':
    'Only one quality is sent; viewers can’t choose a lower one.',
  'Yayın modu': 'Stream mode',
  'Akıcılık öncelikli: bağlantı zorlanırsa önce çözünürlük düşer':
    'Smoothness first: on a weak connection the resolution drops first',
  'Netlik öncelikli: yazılar keskin kalır, gerekirse kare hızı düşer':
    'Sharpness first: text stays crisp, the frame rate drops if needed',
  'Sistem sesini de paylaş': 'Share system sound too',
  'Oyun ve video sesi yayına eklenir (stereo, 128 kbps).':
    'Adds the sound of games and videos to the stream (stereo, 128 kbps).',
  'Sistem sesi paylaşımı şimdilik yalnızca Windows’ta.':
    'Sharing system sound works only on Windows for now.',
  'Zayıf bağlantılar için düşük kalite katmanı': 'Low-quality layer for weak connections',
  'İnterneti yavaş olan izleyici yayını takılmadan, düşük kalitede izler. Kodlamayı ekran kartından işlemciye taşıyabilir; yüksek kalitelerde oyunu yavaşlatabilir.':
    'Viewers with slow internet watch without stutter, in lower quality. It can move encoding from the graphics card to the processor, and slow down games at high qualities.',
  'Oyun başlayınca yayın oyuna geçsin': 'Switch to the game when it starts',
  'LoL gibi istemcisi olan oyunlarda ya da Steam, Epic, Battle.net gibi bir başlatıcıyı yayınlarken: oyun açılınca yayın oyun penceresine, oyun bitince istemciye kesintisiz geçer.':
    'For games with a client, such as LoL, or while you stream a launcher such as Steam, Epic or Battle.net: the stream moves to the game’s window when it opens, and back to the client when it ends, without a break.',

  'Giriş cihazı': 'Input device',
  'Çıkış cihazı': 'Output device',
  'Bilinmeyen cihaz': 'Unknown device',
  'Giriş sesi': 'Input volume',
  'Çıkış sesi': 'Output volume',
  'Sağ tık: giriş cihazı': 'Right click: input device',
  'Sağ tık: çıkış cihazı': 'Right click: output device',
  'Sağ tık: kamera seç': 'Right click: choose a camera',
  'Kamera {n}': 'Camera {n}',
  'Kamera bulunamadı.': 'No camera found.',
  'Arka plan bulanıklığı': 'Background blur',
  Hafif: 'Light',
  Güçlü: 'Strong',
  'Daha çok işlemci kullanır': 'Uses more of the processor',

  'Tam ekran (F)': 'Full screen (F)',
  'Tam ekrandan çık (F)': 'Leave full screen (F)',
  'Kamera düzeni': 'Camera layout',
  'Kamerayı büyüt': 'Enlarge the camera',
  'Yayını büyüt': 'Enlarge the stream',
  'Köşede küçük pencere': 'Small, in the corner',
  'Yan yana': 'Side by side',
  'Kamera büyük, yayın küçük': 'Large camera, small stream',
  'Kalite: {quality}': 'Quality: {quality}',
  'Bağlantın daralınca kalite kendiliğinden düşer, takılmaz.':
    'Drops by itself when your connection gets weak, without stutter.',
  'Her zaman yayıncının gönderdiği en yüksek kalite.': 'Always the best quality that the streamer sends.',
  'En düşük katman (360p): mobil veri ya da zayıf internet için.':
    'The lowest layer (360p): for mobile data or weak internet.',
  'Bu yayında tek kalite var. Yayıncı "Zayıf bağlantılar için düşük kalite katmanı"nı açarsa seçim etkili olur.':
    'This stream has only one quality. You can choose when the streamer turns on “Low-quality layer for weak connections”.',
  'Ayrı pencerede izle': 'Watch in a separate window',
  'Ayrı pencere': 'Separate window',
  'Büyük, taşınabilir pencere; istersen üstte sabitle. Ses ve kalite denetimiyle':
    'Large and movable, on top if you like. With volume and quality controls',
  'Görüntü içinde görüntü': 'Picture in picture',
  'Sistemin kendi penceresi; yalnızca görüntü': 'The system’s own window; only the picture',
  'Bu sürümde kullanılamıyor': 'Not available in this version',
  'Engellediğin için yayın sesi kapalı': 'Stream muted because you blocked them',
  'Yayın sesini aç (M)': 'Unmute stream (M)',
  'Yayın sesini kapat (M)': 'Mute stream (M)',
  'Beklemede: ekran durgun ya da izleyen yok': 'Waiting: nothing is moving, or nobody is watching',
  'Ekran durgun, değişiklik olunca akar': 'Nothing is moving; it goes on with the next change',
  'bağlantı sınırlıyor': 'limited by the connection',
  'işlemci sınırlıyor': 'limited by the processor',
  sınırlı: 'limited',

  'Görüntü içinde görüntü açılamadı': 'Couldn’t open picture in picture',
  'Yayın henüz yüklenmedi; birazdan tekrar dene.': 'The stream hasn’t loaded yet; try again in a moment.',
  'Ayrı pencere açılamadı': 'Couldn’t open the separate window',
  'Açılır pencereler engellenmiş olabilir.': 'Pop-up windows may be blocked.',
  'KORVA · yayın': 'KORVA · stream',
  Yayın: 'Stream',
  'Ana pencerede izle': 'Watch in the main window',
  'Üstte sabitlemeyi bırak': 'Stop keeping on top',
  'Her zaman üstte tut': 'Always keep on top',
  Tasarruf: 'Data saver',
  'Kalite: {q} (tıkla: {next})': 'Quality: {q} (click for {next})',
  'Bu yayında tek kalite var.': 'This stream has only one quality.',
  'Yayın kalitesi: {q}': 'Stream quality: {q}',
  'Birlikte dinle (Spotify Jam)': 'Listen together (Spotify Jam)',
  'Birlikte dinle': 'Listen together',
  'Spotify Jam ile herkes kendi Spotify’ında aynı listeyi aynı anda dinler, şarkı ekleyebilir. Jam başlatmak Spotify Premium ister.':
    'With a Spotify Jam everybody listens to the same queue at the same time in their own Spotify, and can add songs. Starting a Jam needs Spotify Premium.',
  'Spotify’da bir şarkı çalmaya başla.': 'Start playing a song in Spotify.',
  'Alttaki “Bağlan” (hoparlör) simgesine tıkla, “Jam başlat”ı seç.':
    'Click the “Connect” icon (a speaker) at the bottom, and choose “Start a Jam”.',
  '“Davet et” → “Bağlantıyı kopyala”, sonra aşağıya yapıştır.':
    '“Invite” → “Copy link”, then paste it below.',
  'Spotify’ı aç': 'Open Spotify',
  'Jam bağlantısı': 'Jam link',
  'Bu bir Spotify bağlantısı değil': 'This isn’t a Spotify link',
  'Bu bir Jam değil; şarkı ya da liste olarak paylaşılır.':
    'This isn’t a Jam; it is shared as a song or playlist.',
  'Gönderilecek kanal': 'Channel to send to',
  'Bu sunucuda yazabileceğin bir metin kanalı yok.':
    'There is no text channel in this server where you can write.',
  'Daveti gönder': 'Send invitation',
  'Kanala gönder': 'Send to the channel',
  "🎧 Spotify Jam'e gelin, birlikte dinleyelim: {link}":
    '🎧 Join the Spotify Jam, let’s listen together: {link}',
  'Jam daveti #{name} kanalına gönderildi': 'Jam invitation sent to #{name}',
  '#{name} kanalına gönderildi': 'Sent to #{name}',

  'AFK kanalına taşındın': 'You were moved to the AFK channel',
  'Bir süredir sessizdin; {name} kanalındasın.': 'You have been quiet for a while; you’re in {name} now.',

  'Sistem ayarlarından KORVA’ya izin ver.': 'Allow KORVA in your system settings.',
  'Başka bir uygulama kullanıyor olabilir; onu kapatıp tekrar dene.':
    'Another program may be using it; close that and try again.',
  'Biraz sonra tekrar dene.': 'Try again in a moment.',
} as const;
