/** Texts of the settings that say how everything looks: appearance, accessibility, chat. */
export const appearance = {
  // Language
  Dil: 'Language',
  'Değiştirince uygulama yeniden yüklenir. Sunucudan gelen bazı iletiler Türkçe kalabilir.':
    'Changing it reloads the app. Some messages from the server may stay in Turkish.',
  'Dil değiştirilsin mi?': 'Change the language?',
  'Uygulama yeniden yüklenir, sonra seni sese geri bağlar.':
    'The app reloads and then brings you back into voice.',
  'Dili değiştir': 'Change language',

  // Theme and accent
  Tema: 'Theme',
  'KORVA gece kullanımı için koyu tasarlandı; üç koyu tondan birini seç.':
    'KORVA is designed for the night; choose one of three dark shades.',
  'Vurgu rengi': 'Accent colour',
  'Seçili öğeler, birincil düğmeler, odak halkası ve anahtarlar bu renkte. Üstündeki yazı rengi okunurluk için kendiliğinden koyu ya da açık seçilir.':
    'Selected items, main buttons, the focus ring and switches have this colour. Text on it turns dark or light by itself, so that it can be read.',
  'Özel renk': 'Custom colour',
  'Özel vurgu rengi seç': 'Choose a custom accent colour',
  "Kor'a dön": 'Back to Ember',
  'Birincil düğme': 'Main button',
  'Kalite çipi': 'Quality chip',
  'Gece kullanımı için üç koyu ton var. Vurgu rengi seçili öğelerde, düğmelerde ve odak halkasında görünür.':
    'There are three dark shades for the night. The accent colour shows on selected items, buttons and the focus ring.',
  'Sunucuya özel vurgu': 'Each server’s accent',
  'Açık sunucunun simgesindeki baskın renk, kanal listesinde seçili kanalda ve başlığın altındaki ince çizgide görünür. Düğmeler ve odak senin vurgunda kalır.':
    'The main colour of the open server’s icon shows on the selected channel and in the thin line below the title. Buttons and focus keep your accent.',

  // Messages
  'Mesaj görünümü': 'Message layout',
  'Bu akşam 21:00’de oyun var mı?': 'Any games tonight at 21:00?',
  'Varım! Ses kanalında buluşalım.': 'I’m in! Let’s meet in the voice channel.',
  Rahat: 'Cosy',
  'Avatarlı, mesajlar gönderene göre gruplu; okuması kolay.':
    'With avatars, and messages grouped by their author; easy to read.',
  Kompakt: 'Compact',
  'Avatarsız, saat ve ad satırın başında; ekrana daha çok mesaj sığar.':
    'Without avatars, time and name at the start of the line; more messages fit on the screen.',
  'Avatarları gizle': 'Hide avatars',
  'Kompakt görünümde avatar zaten yok.': 'The compact layout has no avatars anyway.',
  'Rahat görünümde avatar sütunu kalkar, mesajlar sola yaslanır.':
    'In the cosy layout the column of avatars goes, and messages move to the left.',
  'Mesaj grupları arası boşluk': 'Space between message groups',
  'Farklı kişilerin mesajları arasındaki boşluk.': 'The space between messages of different people.',
  'Sohbet yazısı': 'Chat text',
  'Yazı tipi': 'Font',
  'Okunaklı yazı tipi (Atkinson Hyperlegible) benzer harfleri (I l 1, O 0) belirgin ayırır; disleksi ve az görenler için.':
    'The legible font (Atkinson Hyperlegible) tells similar letters (I l 1, O 0) clearly apart; for people with dyslexia or low vision.',
  'Sohbet yazı tipi': 'Chat font',
  Sistem: 'System',
  Okunaklı: 'Legible',
  'Satır aralığı': 'Line height',
  Sıkı: 'Tight',
  Normal: 'Normal',
  Geniş: 'Loose',
  'Yazı boyutu': 'Text size',
  'Sohbet yazı boyutu': 'Chat text size',
  Saat: 'Time',
  'Saat biçimi': 'Time format',
  'saat biçimi|24 saat': '24-hour',
  '12 saat': '12-hour',
  'Göreli zaman': 'Relative time',
  'Mesajın yanında “{example}” yazar; altı saatten eskisi tarihle. Tam saat üzerine gelince görünür.':
    'Shows “{example}” beside a message, and the date once it is more than six hours old. Hover over it for the exact time.',
  Boyutlar: 'Sizes',
  Küçük: 'Small',
  Orta: 'Medium',
  Büyük: 'Large',
  'Sunucu simgeleri': 'Server icons',
  'Soldaki sunucu rayındaki simgeler.': 'The icons in the server bar on the left.',
  'Sunucu simgesi boyutu': 'Size of server icons',
  'Ses kanalındaki avatarlar': 'Avatars in voice channels',
  'Kanal listesinde, ses kanalının altındaki kişiler.':
    'The people below a voice channel in the channel list.',
  'Ses kanalındaki avatar boyutu': 'Size of avatars in voice channels',
  'Uygulama ölçeği': 'App scale',
  'Bütün arayüzü büyütür ya da küçültür. Yüksek çözünürlüklü ekranlarda okumayı kolaylaştırır. Bu bilgisayara özgüdür.':
    'Makes the whole interface larger or smaller. Helps reading on high-resolution screens. For this computer only.',
  'Okunmamış mesaj sayısı': 'Number of unread messages',
  'Kanal listesinde, yeni mesaj gelen kanalın yanında kaç mesaj olduğunu gösteren sönük bir rozet. Senden bahsedilince kırmızı rozet her zaman çıkar.':
    'A dim badge beside a channel with new messages says how many there are. The red badge for mentions of you always shows.',
  'Bağlantı önizlemeleri': 'Link previews',
  'Sunucu davetleri, Spotify bağlantıları ve web siteleri mesajın altında kart olarak görünür.':
    'Server invites, Spotify links and websites show as cards below the message.',
  'Web sitesi ve YouTube önizlemeleri': 'Website and YouTube previews',
  "Sayfanın başlığı, açıklaması ve görseli KORVA sunucusu üzerinden alınır; IP adresin bağlantıyı paylaşanın sitesine gitmez. YouTube videosu yalnızca oynatınca YouTube'dan yüklenir.":
    'Title, description and picture of the page come through the KORVA server, so your IP address doesn’t reach the linked site. A YouTube video is loaded from YouTube only when you play it.',

  // Accessibility
  Hareket: 'Motion',
  'Hareketi azalt': 'Reduce motion',
  'Menü, pencere ve geçiş animasyonlarını kapatır. Bilgisayarında “animasyonları kapat” açıksa KORVA buna zaten uyar.':
    'Turns off the animations of menus, windows and transitions. If your computer is set to show no animations, KORVA already follows that.',
  Kontrast: 'Contrast',
  'Yüksek kontrast': 'High contrast',
  'Ayraçlar, panel kenarları ve ikincil yazılar belirginleşir; odak halkası kalınlaşır.':
    'Dividers, panel edges and secondary text stand out more, and the focus ring is thicker.',
  'Bağlantıların altını çiz': 'Underline links',
  'Bağlantılar yalnızca renkleriyle değil, alt çizgiyle de ayırt edilir.':
    'Links can be recognised by their underline, not only by their colour.',
  Doygunluk: 'Saturation',
  'Arayüz renklerini (vurgu, durum ve uyarı renkleri) yumuşatır. Rol renkleri, avatarlar ve görseller değişmez.':
    'Softens the colours of the interface (accent, status and warnings). Role colours, avatars and pictures stay as they are.',
  'Konuşma halkası': 'Speaking ring',
  'Konuşan kişinin avatarındaki halka. Renk ayrımı zor olanlar için rengi ve deseni değiştirebilirsin.':
    'The ring around the avatar of the person speaking. Change its colour and pattern if you find colours hard to tell apart.',
  Renk: 'Colour',
  'Konuşma halkası rengi': 'Colour of the speaking ring',
  Desen: 'Pattern',
  'Kalın ve çift halka konuşmayı renge bakmadan da belli eder.':
    'A thick or double ring shows speech without its colour.',
  'Konuşma halkası deseni': 'Pattern of the speaking ring',
  İnce: 'Thin',
  Kalın: 'Thick',
  Çift: 'Double',
  Konuşuyor: 'Speaking',
  Sessiz: 'Silent',
  'Rol renkleri': 'Role colours',
  'Adları rol renginde göster': 'Show names in their role colour',
  'Kapalıysa sohbette ve üye listesinde bütün adlar aynı renkte görünür; renk ayrımı zor olanlar için okunurluğu artırır.':
    'When off, all names in chat and in the member list have the same colour, which is easier to read if you find colours hard to tell apart.',

  // Chat
  Gönderme: 'Sending',
  'Gönderme tuşu': 'Send key',
  'Enter gönderir': 'Enter sends',
  'Shift+Enter yeni satır. Açık kod bloğunda (```) Enter yeni satırdır.':
    'Shift+Enter starts a new line. In an open code block (```), so does Enter.',
  '{key} gönderir': '{key} sends',
  'Enter yeni satır; uzun mesajları rahat yazarsın.': 'Enter starts a new line, which suits long messages.',
  'Yazım denetimi': 'Spell checking',
  'Türkçe ve İngilizce yanlış yazılan sözcüklerin altı çizilir; sağ tıkta öneriler ve “Sözlüğe ekle”. Sözlükler ilk açılışta bir kez indirilir.':
    'Underlines misspelt Turkish and English words; a right click has suggestions and “Add to dictionary”. The dictionaries are downloaded once, when first needed.',
  'Tarayıcıda tarayıcının kendi yazım denetimi geçerli.':
    'In a browser, the browser checks the spelling itself.',
  Dosyalar: 'Files',
  'Fotoğrafları yüklerken sıkıştır': 'Compress photos when uploading',
  "1,5 MB'tan büyük fotoğraflar gönderilmeden önce küçültülür (uzun kenar en çok 2560 px); fark gözle seçilmez, yükleme hızlanır. Konum gibi bilgiler de silinir. Dosya başına 'Orijinal kalite' seçebilirsin. GIF ve videolara dokunulmaz.":
    'Photos over 1.5 MB are made smaller before they are sent (long side at most 2560 px): no visible difference, a faster upload. Details such as the location are removed too. You can choose “Original quality” for each file. GIFs and videos stay as they are.',
  'Hızlı tepkiler': 'Quick reactions',
  'Emoji seçicinin üstünde ve mesajın sağ tık menüsünde tek tıkla eklenen tepkiler.':
    'Reactions one click away, at the top of the emoji picker and in a message’s right-click menu.',
  'Kendi seçtiklerim': 'My own choice',
  'Bir kutuya tıklayıp emojisini değiştir.': 'Click a box to change its emoji.',
  'Son kullandıklarımdan': 'Recently used',
  'Emoji seçicide son seçtiğin emojilerle kendiliğinden dolar.':
    'Fills itself with the emoji you last chose in the picker.',
  'Hızlı tepki {i}: {emoji}': 'Quick reaction {i}: {emoji}',
  'Hızlı tepki {i}: {emoji}, değiştir': 'Quick reaction {i}: {emoji}, change',
  'Son kullandıklarından': 'From your recently used',
  'Varsayılana dön': 'Back to the defaults',
  'Emoji ten rengi': 'Emoji skin tone',
  'Eller ve kişiler gibi ten rengi olan emojiler bu tonda eklenir.':
    'Emoji with a skin tone, such as hands and people, are added in this one.',
  'Ten rengi': 'Skin tone',
  'ten|Açık': 'Light',
  'Orta açık': 'Medium light',
  'Orta koyu': 'Medium dark',
  Koyu: 'Dark',

  // Of the desktop program
  Performans: 'Performance',
  'Donanım hızlandırma': 'Hardware acceleration',
  'Çizimi ekran kartı yapar; arayüz akıcı, işlemci rahat olur. Siyah ekran ya da titreme görürsen kapat. Değişiklik yeniden başlatınca geçerli.':
    'The graphics card does the drawing, which keeps the interface smooth and the processor free. Turn it off if the screen is black or flickers. Takes effect after a restart.',
  'Değişiklik KORVA yeniden başlayınca geçerli olur. Sesteysen bağlantın kısa süre kopar.':
    'The change takes effect when KORVA restarts. If you are in voice, you drop out for a moment.',
  'Yeniden başlat': 'Restart',
  'KORVA’yı kapatıp yeniden aç': 'Close KORVA and open it again',
  'Küçültünce tepsiye gizle': 'Hide in the tray when minimised',
  'Simge durumuna küçültünce KORVA görev çubuğundan kalkar, sistem tepsisinden açılır.':
    'When minimised, KORVA leaves the taskbar and is opened from the system tray.',
} as const;
