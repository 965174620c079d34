/** Texts of `renderer/shell/inbox`, `renderer/shell/switcher` and `renderer/shell/cropper`. */
export const inbox = {
  // Inbox
  Okunmamışlar: 'Unread',
  Bahsedilmeler: 'Mentions',
  İşaretler: 'Saved',
  Hatırlatmalar: 'Reminders',
  'Arkadaşlık isteklerini görüntüle': 'View friend requests',
  'Arkadaşlık isteklerini görüntüle ({n})': 'View friend requests ({n})',
  'Tümünü okundu say': 'Mark all as read',
  'Bazı kanallar okundu sayılamadı.': 'Couldn’t mark some channels as read.',
  'Hepsini okudun': 'You’re all caught up',
  'Yeni mesaj gelen kanallar burada toplanır; her birini buradan okuyup okundu sayabilirsin.':
    'Channels with new messages gather here; read them and mark them as read without leaving.',
  'Okundu say': 'Mark as read',
  'Mesajları gizle': 'Hide messages',
  'Mesajları göster': 'Show messages',
  'Mesajlar yüklenemedi.': 'Couldn’t load the messages.',
  '50+ yeni mesaj · baştan oku': '50+ new messages · read from the start',
  '{n} yeni mesaj daha · baştan oku': {
    one: '{n} more new message · read from the start',
    other: '{n} more new messages · read from the start',
  },
  'Mesaja git: {name}': 'Go to message: {name}',
  '{n} ek': { one: '{n} attachment', other: '{n} attachments' },
  kanal: 'channel',
  'Sunucu güncellenince bahsedilmeler burada görünecek.':
    'Mentions will appear here once the server is updated.',
  'Bahsedilmeler yüklenemedi.': 'Couldn’t load the mentions.',
  'Yeniden dene': 'Retry',
  'Daha eskileri göster': 'Show older ones',
  'Senden bahseden yok': 'Nobody has mentioned you',
  'Biri @adınla ya da rolünle yazınca mesaj burada görünür; bildirimi kaçırsan da kaybolmaz.':
    'When somebody writes your @name or your role, the message shows up here, even if you missed the notification.',
  'Gelen kutusundan kaldır': 'Remove from inbox',
  'Zamanı geldi': 'Due',
  Hatırlatılacak: 'Upcoming',
  Git: 'Go',
  Tamamlandı: 'Done',
  'Hatırlatıcıyı kaldır': 'Remove reminder',
  'İşaretlerden kaldır': 'Remove from saved',
  'Hatırlatıcı yok': 'No reminders',
  'Bir mesajın menüsünden (sağ tık ya da ⋯) “Bana hatırlat”ı seç; zamanı gelince bildirim gelir.':
    'Choose “Remind me” in a message’s menu (right click or ⋯); you are notified when the time comes.',
  'İşaretlenmiş mesaj yok': 'No saved messages',
  'Sonra dönmek istediğin mesajları menüden “Kaydet” ile burada topla. Her cihazında görünür.':
    'Collect messages to come back to with “Save” in their menu. They show on all your devices.',

  // Saved messages and reminders
  'Yarın {time}': 'Tomorrow at {time}',
  'Kaydedilenler alınamadı.': 'Couldn’t load the saved messages.',
  'Mesaj kaydedildi': 'Message saved',
  'Başlık çubuğundaki Kaydedilenler’de.': 'It is in the inbox in the title bar.',
  'Kaydedilenlerden kaldırıldı': 'Removed from saved messages',
  'Hatırlatıcı kaldırılamadı.': 'Couldn’t remove the reminder.',

  // Quick switcher
  'Hızlı geçiş': 'Quick switcher',
  'Nereye gitmek istiyorsun?': 'Where do you want to go?',
  'Son gidilenler ve okunmamışlar': 'Recent and unread',
  Sonuçlar: 'Results',
  Grup: 'Group',
  Okunmamış: 'Unread',
  'Eşleşen bir yer yok.': 'No places match.',
  'Yazmaya başla: kanal, sunucu ya da kişi adı.': 'Start typing: the name of a channel, server or person.',
  'metin kanalı': 'text channel',
  'ses kanalı': 'voice channel',
  kişi: 'person',
  sunucu: 'server',
  gez: 'move',

  // Image cropper
  'Resmi düzenle': 'Edit image',
  'Bu resim açılamadı.': 'Couldn’t open this image.',
  'Resim yüklenemedi.': 'Couldn’t upload the image.',
  'kırpma alanı': 'crop area',
  'Profil resmi kırpma alanı': 'Avatar crop area',
  'Sunucu simgesi kırpma alanı': 'Server icon crop area',
  'Sunucu afişi kırpma alanı': 'Server banner crop area',
  'Profil afişi kırpma alanı': 'Profile banner crop area',
  Uzaklaştır: 'Zoom out',
  Yakınlaştırma: 'Zoom',
  Yakınlaştır: 'Zoom in',
  '90° döndür': 'Rotate 90°',
  'Sürükleyerek kaydır, tekerlekle ya da kaydırıcıyla yakınlaştır. Klavyede oklar kaydırır, + ve − yakınlaştırır.':
    'Drag to move, zoom with the wheel or the slider. On the keyboard the arrows move and + and − zoom.',
  'Hareketli resim kırpılınca da hareketli kalır; önizlemede ilk karesi görünür.':
    'An animated image stays animated after cropping; the preview shows its first frame.',
  Hareketli: 'Animated',
  Önizleme: 'Preview',
  bugün: 'today',
  'Yeni resmim nasıl?': 'How do you like my new picture?',
  'Sunucu rayı': 'Server bar',
  'Sunucu menüsünün üstünde ve davet kartında görünür.':
    'Shown above the server menu and on the invite card.',
  Sıfırla: 'Reset',
  Uygula: 'Apply',
} as const;
