/** Texts of the pages for notifications and shared activity, and of the dialog of a server's notifications. */
export const notifications = {
  'Bütün sunucular için geçerli. Bir sunucudan ne kadar haber alacağını sunucu adına tıklayıp “Bildirim ayarları”ndan, bir kanalınkini kanala sağ tıklayarak seçersin.':
    'Applies to all servers. How much you hear from one server is under “Notification settings” in the menu of its name; for one channel, right-click the channel.',
  'Masaüstü bildirimleri': 'Desktop notifications',
  'Ad ve mesaj': 'Name and message',
  'Kim yazdı, ne yazdı.': 'Who wrote, and what.',
  'Mesaj görünmez.': 'The message is hidden.',
  'Yalnızca “Yeni mesaj”.': 'Only “New message”.',
  'Tarayıcı bu sayfanın bildirimlerini kapatmış. Adres çubuğundaki simgeden izin ver.':
    'The browser has turned off this page’s notifications. Allow them with the icon in the address bar.',
  'Windows bu uygulamanın bildirimlerini kapatmış. Sistem ayarlarındaki Bildirimler bölümünden KORVA’ya izin ver.':
    'Windows has turned off this app’s notifications. Allow KORVA under Notifications in the system settings.',
  'KORVA arka plandayken mesajı köşede gösterir; aynı kanaldan art arda gelenler tek bildirimde toplanır. Tıklayınca o mesaja gidilir.':
    'Shows messages in the corner while KORVA is in the background; several from one channel share a notification. Click it to go to the message.',
  'Bildirimde görünen': 'Shown in notifications',
  'Yanında biri varken ya da ekranın görünürken ne kadarının okunacağını seç.':
    'Choose how much can be read when somebody is beside you or sees your screen.',
  'Ekran paylaşırken gizle': 'Hide while sharing the screen',
  'Yayındayken bildirim balonu çıkmaz, görev çubuğu yanıp sönmez; yayına sızmaz. Okunmamış sayıları ve ses sürer.':
    'While you stream, no notification appears and the taskbar doesn’t flash, so nothing leaks into the stream. Unread counts and sounds go on.',
  'Bildirimi dene': 'Try a notification',
  'Bu sunucunun bildirim ayarları': 'Notification settings of this server',
  'Ece: Bildirimler böyle görünecek.': 'Ece: This is how notifications will look.',
  'Ece: yeni mesaj': 'Ece: new message',
  'KORVA › #genel': 'KORVA › #general',
  'Bahsetme ve anahtar kelime': 'Mention and keyword',
  'Bildirim sesleri': 'Notification sounds',
  'Mesaj sesi': 'Message sound',
  'Yeni mesajda kısa bir damla sesi; adın geçince bir nota daha uzun. Baktığın kanalda çalmaz.':
    'A short drip for a new message, a note longer when you are mentioned. Silent in the channel you are looking at.',
  'Arayüz sesleri kapalı (aşağıda).': 'Interface sounds are off (below).',
  'Yalnızca mesaj, bahsetme ve özel mesaj sesleri; arayüz sesleri etkilenmez.':
    'Only for messages, mentions and direct messages; interface sounds stay as they are.',
  'Bildirim ses düzeyi': 'Notification volume',
  'Özel sesler': 'Your own sounds',
  'Kendi sesini seç: en çok 1 MB ve 5 saniye (MP3, OGG, WAV, M4A). Dosya yalnızca bu cihazda saklanır.':
    'Choose a sound of your own: up to 1 MB and 5 seconds (MP3, OGG, WAV, M4A). The file stays on this device.',
  '{title}: sesi dinle': '{title}: play the sound',
  '{title}: varsayılana dön': '{title}: back to the default',
  '{name} · {sec} sn': '{name} · {sec} s',
  'Varsayılan ses': 'Default sound',
  'Dosya seç': 'Choose file',
  'Ses eklenemedi': 'Couldn’t add the sound',
  'Dosya okunamadı.': 'Couldn’t read the file.',
  'Oyunda her şey aynı.': 'Nothing changes in games.',
  'Sesleri kıs': 'Mute sounds',
  'Bildirim sesi çalmaz.': 'No notification sounds.',
  'Rahatsız Etmeyin': 'Do Not Disturb',
  'Ses ve bildirim yok.': 'No sounds, no notifications.',
  Odak: 'Focus',
  'Oyun modu': 'Game mode',
  'Bilinen bir oyun açılınca devreye girer, oyun kapanınca önceki durumun geri gelir. Durumunu kendin seçtiysen ona dokunulmaz.':
    'Starts when a known game opens and ends when it closes; your previous status then comes back. A status you chose yourself is left alone.',
  'Oyun algılama yalnızca masaüstü uygulamasında.': 'Games are only detected by the desktop app.',
  'Oyun algılama açık (paylaşım için).': 'Game detection is on (for sharing).',
  'Kapalıyken programlar taranmaz.': 'While this is off, no programs are scanned.',
  '{game} açık, ama oyun modunu bu oturum için kapattın.':
    '{game} is running, but you turned game mode off for this session.',
  '{game} açık: oyun modu etkin.': '{game} is running: game mode is on.',
  'Şu an algılanan oyun yok.': 'No game detected right now.',
  'Şu an algılanan oyun yok. Oyun yalnızca bu cihazda algılanır, kimseyle paylaşılmaz.':
    'No game detected right now. Detection stays on this device and isn’t shared with anybody.',
  'Sessiz saatler': 'Quiet hours',
  'Bu saatlerde bildirim sesi ve masaüstü bildirimi kapanır; okunmamışlar yine işaretlenir.':
    'No notification sounds or desktop notifications in these hours; unread messages are still marked.',
  'Bütün gün': 'All day',
  'Ertesi gün biter': 'Ends the next day',
  Günler: 'Days',
  'Gün seçmedin: sessiz saatler hiç başlamaz.': 'No day chosen: quiet hours never start.',
  '· şu an sessiz saattesin': '· quiet hours are on now',
  'Varsayılana dön (her gün 23:00–08:00)': 'Back to the default (every day 23:00–08:00)',
  'Durumumu da Rahatsız Etmeyin göster': 'Also show my status as Do Not Disturb',
  'Aralık bitince önceki durumuna döner.': 'Your previous status comes back afterwards.',
  Pzt: 'Mon',
  Sal: 'Tue',
  Çar: 'Wed',
  Per: 'Thu',
  Cum: 'Fri',
  Cmt: 'Sat',
  Paz: 'Sun',
  Pazartesi: 'Monday',
  Salı: 'Tuesday',
  Çarşamba: 'Wednesday',
  Perşembe: 'Thursday',
  Cuma: 'Friday',
  Cumartesi: 'Saturday',
  Pazar: 'Sunday',
  'Her gün': 'Every day',
  'Hafta içi': 'Weekdays',
  'Hafta sonu': 'Weekends',
  'Anahtar kelimeler': 'Keywords',
  'Bu kelimeler geçince adın geçmiş gibi bildirilir ve mesaj vurgulanır. Büyük/küçük harf ve Türkçe karakter fark etmez; yalnızca tam kelime eşleşir. Sessizdeki ya da bildirimi “Hiçbiri” olan sunucu ve kanallarda bildirmez.':
    'These words notify you just as your name does, and the message is highlighted. Letter case and accents don’t matter; only whole words count. Servers and channels that are muted or set to “None” don’t notify you.',
  'Anahtar kelime ekle': 'Add a keyword',
  'ör. ranked, turnuva': 'e.g. ranked, tournament',
  'En çok {n} kelime eklenebilir.': {
    one: 'You can add at most {n} keyword.',
    other: 'You can add at most {n} keywords.',
  },
  '{word} kelimesini kaldır': 'Remove {word}',
  'Henüz kelime yok. Adın, takma adın ya da takip ettiğin bir şey olabilir.':
    'No keywords yet. Your name, a nickname or something you follow, perhaps.',
  'Çevrimdışıyken özet': 'Summary while you are offline',
  'KORVA kapalıyken okunmamış kalan özel mesajların ve bahsetmelerin, en fazla birkaç saatte bir tek e-postada. Sessize aldıkların, engellediklerin, mesaj istekleri ve Rahatsız Etmeyin sırasında gelenler girmez.':
    'Direct messages and mentions left unread while KORVA is closed, in one email every few hours at most. Leaves out what you have muted or blocked, message requests, and what came during Do Not Disturb.',
  'Mesaj önizlemeleri': 'Message previews',
  'Özette ve hatırlatıcılarda mesajın ilk satırları da görünsün. Kapalıyken yalnızca kim ve nerede yazdığı görünür.':
    'Summaries and reminders also show the first lines of a message. Otherwise only who wrote, and where.',
  Hatırlatıcılar: 'Reminders',
  'Bir hatırlatıcının zamanı geldiğinde KORVA açık değilse e-postayla da gelsin.':
    'When a reminder is due and KORVA isn’t open, it comes by email too.',
  'İlgilendiğin etkinlikler başlamadan 30 dakika önce e-posta.':
    'An email 30 minutes before events that interest you.',
  'E-posta bildirimleri': 'Email notifications',
  'Hepsi isteğe bağlı ve kapalı başlar. Her e-postada tek tıkla abonelikten çıkma bağlantısı vardır. Güvenlik uyarıları (yeni giriş, şifre değişikliği) bunlardan bağımsız, her zaman gelir.':
    'All optional, and off at first. Every email has a link that unsubscribes with one click. Security alerts (new sign-in, changed password) always come.',
  'Önce {email} adresini doğrula; e-postandaki bağlantıya tıkla.':
    'Confirm {email} first: click the link in the email you got.',
  'E-posta bildirimleri için önce hesabına bir adres ekleyip doğrula.':
    'To get email notifications, first add an address to your account and confirm it.',
  'Hesabım’a git': 'Go to My account',
  'Katılma ve ayrılma': 'Joining and leaving',
  'Sen ya da biri bulunduğun ses kanalına girip çıkınca.':
    'When you or somebody else joins or leaves your voice channel.',
  'Susturma ve sağırlaştırma': 'Muting and deafening',
  'Mikrofonunu ya da sesini kapatıp açınca.': 'When you turn your microphone or sound off or on.',
  'Kanalda biri yayın açıp kapatınca, yayınını biri izlemeye başlayıp bırakınca.':
    'When somebody in the channel starts or stops streaming, or somebody starts or stops watching you.',
  'Arayüz sesleri': 'Interface sounds',
  'Bütün seslerin ana anahtarı (mesaj sesi dahil).': 'Turns all sounds on or off (the message sound too).',
  'Her yeni mesajda ses ve bildirim.': 'Sound and notification for every new message.',
  'Yalnızca biri adını yazınca (@kullanıcıadı).': 'Only when somebody writes your name (@username).',
  'Ses ve bildirim yok. Okunmamış kanallar yine işaretlenir.':
    'No sound or notification. Unread channels are still marked.',
  'Bildirim gönder': 'Notify me of',
  'Mesaj sesini ve masaüstü bildirimlerini bütün sunucular için {link} açıp kapatabilirsin.':
    'You can turn the message sound and desktop notifications on or off for all servers in your {link}.',
  'bildirim ayarlarından': 'notification settings',
  'Ben açana kadar': 'Until I turn it back on',
  'Bu sunucudan ses ve bildirim gelmez; @bahsetmeler yine sayılır.':
    'No sounds or notifications from this server; mentions are still counted.',
  'Sessize alma süresi': 'How long to mute',
  'Önerilen: {level}.': 'Recommended: {level}.',
  'Öneriye dön': 'Use the recommended setting',
  '{n} kişiden büyük sunucularda varsayılan yalnızca @bahsetmeler; sohbet bildirim yağdırmasın.':
    'In servers of more than {n} people the default is mentions only, so that chats don’t flood you.',
  'Küçük sunucularda ({n} kişiye kadar) varsayılan tüm mesajlar.':
    'In small servers (up to {n} people) the default is all messages.',
  'Kanallara özel': 'By channel',
  'Bir kanal sunucudan farklı bildirsin. Kanala sağ tıklayarak da seçebilirsin.':
    'Let a channel notify differently from its server. You can also right-click the channel.',
  '{name} bildirimleri': 'Notifications for {name}',
  'Kanalın sesini aç': 'Unmute the channel',
  'Sunucu varsayılanına dön': 'Back to the server’s default',
  'Kanal ekle': 'Add a channel',
  'Oyun etkinliği': 'Game activity',
  'Arkadaşların ve sunucudaki üyeler ne oynadığını ve ne kadar süredir oynadığını görür (“VALORANT oynuyor · 42 dk”).':
    'Friends and members of your servers see what you play and for how long (“Playing VALORANT · 42 min”).',
  'Oynadığın oyunu göster': 'Show the game you play',
  'Açıkken KORVA yarım dakikada bir açık programlara bakar ve bilinen bir oyun bulursa yalnızca adını paylaşır. Kapalıyken hiçbir program taranmaz.':
    'While this is on, KORVA looks at the running programs every half minute and, when it finds a known game, shares only its name. While it is off, no program is scanned.',
  'Şu an algılanan': 'Detected now',
  'Yalnızca masaüstü uygulamasında': 'Only in the desktop app',
  'Paylaşım kapalı': 'Sharing is off',
  'Algılanan oyun yok': 'No game detected',
  'Spotify, Apple Music ya da tarayıcıda çalan müzik (Spotify Web, YouTube Music) arkadaşlarına “Spotify dinliyor · Şarkı · Sanatçı” olarak görünür. Bilgi Windows’un “şu an çalan” özelliğinden okunur; hesap bağlamak gerekmez. Tarayıcıdaki sıradan videolar gösterilmez.':
    'Music from Spotify, Apple Music or the browser (Spotify Web, YouTube Music) shows to friends as “Listening to Spotify · Song · Artist”. It is read from Windows’ “now playing”; no account needs linking. Ordinary videos in the browser aren’t shown.',
  'Dinlediğin müziği göster': 'Show the music you listen to',
  'Kapalıyken çalan medya hiç okunmaz.': 'While this is off, KORVA never reads what is playing.',
  'Şimdilik yalnızca Windows’ta.': 'Only on Windows for now.',
  'Şu an çalan': 'Playing now',
  'Yalnızca Windows masaüstü uygulamasında': 'Only in the Windows desktop app',
  'Çalan müzik yok': 'No music playing',
  Oyunlarım: 'My games',
  'Listede olmayan bir oyunu ekleyebilir, algılanan bir oyunu paylaşmamayı seçebilirsin. Bu ayarlar yalnızca bu bilgisayarda.':
    'Add a game that isn’t recognised, or keep a detected one to yourself. These settings stay on this computer.',
  'Şu an {game} paylaşılıyor': 'Sharing {game} now',
  'Bu oyunu paylaşma': 'Don’t share this game',
  'Eklenen oyunlar': 'Added games',
  '{name} oyununu kaldır': 'Remove {name}',
  'Paylaşılmayan oyunlar': 'Games not shared',
  '{name} yeniden paylaşılsın': 'Share {name} again',
  'Yeniden paylaş': 'Share again',
  'Oyun ekle': 'Add a game',
  'Oyunu aç, sonra listeden seç. KORVA bu programı gördüğünde verdiğin adla “oynuyor” gösterir.':
    'Start the game, then choose it from the list. When KORVA sees this program, it shows you playing under the name you give.',
  'Programlarda ara': 'Search programs',
  'Listeyi yenile': 'Refresh the list',
  'Açık programlar': 'Running programs',
  'Penceresi açık program bulunamadı. Oyunu açıp yenile.':
    'No program with an open window found. Start the game and refresh.',
  'Açık programlar okunuyor…': 'Reading the running programs…',
  'Görünecek ad': 'Shown name',
  'oyun modu|Yeniden aç': 'Turn back on',

  'Bu tarayıcı bildirim gösteremiyor. Sesler ve okunmamış sayıları sürer.':
    'This browser can’t show notifications. Sounds and unread counts go on.',
};
