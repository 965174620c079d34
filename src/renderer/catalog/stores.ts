/** Texts of the small stores and services of `renderer/core`. */
export const stores = {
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

  // Keyboard shortcuts
  Ses: 'Voice',
  'Görüntü ve yayın': 'Video and streaming',
  'Ses efektleri': 'Sound effects',
  'Yayın izlerken': 'While watching a stream',
  Gezinme: 'Navigation',
  Sohbet: 'Chat',
  Tanı: 'Diagnostics',
  'Sustur / mikrofonu aç': 'Mute / unmute',
  'Sağırlaştır / kaldır': 'Deafen / undeafen',
  'Bas-konuş': 'Push to talk',
  'Giriş modu bas-konuşken: basılı tuttuğun sürece mikrofon açık.':
    'In push-to-talk mode: your microphone is on while you hold it.',
  'Bas-sustur': 'Push to mute',
  'Basılı tuttuğun sürece mikrofon kapalı: öksürürken, biri seslenirken.':
    'Your microphone is off while you hold it: for a cough, or when somebody calls you.',
  'Ses kanalından ayrıl': 'Leave the voice channel',
  'Kamerayı aç / kapat': 'Camera on / off',
  'Yayın başlat / durdur': 'Start / stop streaming',
  'Yayın kapalıyken ekran seçici açılır.': 'Opens the screen picker when you aren’t streaming.',
  'Oyun içi bindirmeyi göster / gizle': 'Show / hide the in-game overlay',
  '{n}. favori ses efekti': 'Favourite sound effect {n}',
  'Bulunduğun sunucudaki favorilerden; ses efektleri panelinde yıldızla seçilir.':
    'From your favourites in the current server; choose them with the star in the soundboard.',
  'Hızlı geçiş (kanal, sunucu, kişi)': 'Quick switcher (channels, servers, people)',
  'Ayarları aç': 'Open settings',
  'Klavye kısayollarını göster': 'Show keyboard shortcuts',
  'Kanallar arasında gez': 'Move between channels',
  'Pencereyi ya da menüyü kapat': 'Close a dialog or menu',
  'Mesajlarda ara': 'Search messages',
  'Son mesajını düzenle': 'Edit your last message',
  'Yazma kutusu boşken': 'While the message box is empty',
  'Okunmadı olarak işaretle': 'Mark as unread',
  Tık: 'Click',
  'Mesaja Alt ile tıkla': 'Click a message with Alt held',
  'Yeni satır': 'New line',
  'Düzenlemeyi bırak': 'Stop editing',
  'Tam ekran': 'Full screen',
  'Ya da yayına çift tıkla': 'Or double-click the stream',
  'Yayın sesini kapat / aç': 'Mute / unmute the stream',
  'Tanı kaydına işaret koy': 'Put a mark in the diagnostics log',
  'Ses sorunu duyduğun anı işaretler': 'Marks the moment when you heard a problem',
  'Orta tık': 'Middle click',
  'Fare 4': 'Mouse 4',
  'Fare 5': 'Mouse 5',
  Boşluk: 'Space',
  'Sol Shift': 'Left Shift',
  'Sağ Shift': 'Right Shift',
  'Sol Ctrl': 'Left Ctrl',
  'Sağ Ctrl': 'Right Ctrl',
  'Sol Alt': 'Left Alt',
  'Sağ Alt': 'Right Alt',
  'tuş|Geri al': 'Backspace',
  'Oynat/Duraklat': 'Play/Pause',
  Sonraki: 'Next',
  Önceki: 'Previous',
  Durdur: 'Stop',
  'Basılı tutulan kısayolda birleşim olmaz: tek bir tuşa bas':
    'A held shortcut can’t be a combination: press a single key',
  'Ctrl, Alt ya da Shift ile birlikte bas (F tuşları tek başına olur)':
    'Press it together with Ctrl, Alt or Shift (F keys work alone)',
  '“{label}” için kullanılıyor': 'Used for “{label}”',
  'Sabit kısayol: {label}': 'Fixed shortcut: {label}',
  'Kopyala, yapıştır gibi metin kısayollarından biri': 'One of the text shortcuts, like copy and paste',
  'Oyun içi bindirme açık': 'In-game overlay on',
  'Oyun içi bindirme gizlendi': 'In-game overlay hidden',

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
} as const;
