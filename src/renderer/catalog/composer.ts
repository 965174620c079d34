/** Writing messages: the composer, what is on its way, uploads and attachments. */
export const composer = {
  'Yazdığın kanal artık yok': 'The channel you were writing in is gone',
  // Where nobody may write
  'Engellediğin kişiye mesaj gönderemezsin.': 'You can’t message someone you blocked.',
  'Zaman aşımındasın.': 'You are timed out.',
  'Kanalları okuyabilirsin ama yazamaz, tepki veremez ve sese katılamazsın.':
    'You can read channels, but not write, react or join voice.',
  'Bu kanalda mesaj gönderme iznin yok.': 'You don’t have permission to send messages in this channel.',
  'Bu sunucuda yazmak için önce kuralları kabul etmelisin.':
    'To write in this server you have to accept its rules first.',
  'Kuralları oku': 'Read the rules',
  'Bu duyuru kanalına yalnızca yöneticiler yazar. Okuyabilir ve tepki verebilirsin.':
    'Only managers write in this announcement channel. You can read and react.',

  // The text field and what stands around it
  '{name} ile mesaj': 'Message {name}',
  '{name} sohbetine mesaj': 'Message {name}’s chat',
  '#{name} kanalına mesaj': 'Message #{name}',
  '{name} için mesaj yaz': 'Write to {name}',
  '{name} sohbetine yaz': 'Write in {name}’s chat',
  '{name} gönderisine yanıt yaz': 'Reply to {name}',
  '#{name} kanalına mesaj gönder': 'Send a message to #{name}',
  '{name} kişisine yanıt veriyorsun': 'Replying to {name}',
  'Yanıtı iptal et (Esc)': 'Cancel reply (Esc)',
  Ekle: 'Add',
  'Ekle: dosya ya da anket': 'Add a file or a poll',
  'Dosya yükle': 'Upload a file',
  'Anket oluştur': 'Create a poll',
  'Emoji ekle': 'Add an emoji',
  Gönder: 'Send',
  'Dosyaları bırak': 'Drop the files',
  '{name} sohbetine eklenir': 'They will be added to {name}’s chat',
  '#{name} kanalına eklenir': 'They will be added to #{name}',

  // Suggestions
  '{title} önerileri': 'Suggestions: {title}',
  Bahset: 'Mention',
  Emoji: 'Emoji',
  Rol: 'Role',
  Emojilerim: 'My emoji',

  // Who is typing
  Biri: 'Someone',
  '{name} yazıyor': '{name} is typing',
  '{names} ve {last} yazıyor': '{names} and {last} are typing',
  'Birkaç kişi yazıyor': 'Several people are typing',

  // Why a message doesn't go yet
  'Dosyalar yükleniyor, bitince gönderebilirsin.': 'Files are uploading; you can send when they are done.',
  'Yüklenemeyen dosyaları kaldır.': 'Remove the files that couldn’t be uploaded.',
  'Mesaj en fazla {n} karakter olabilir.': {
    one: 'A message can have at most {n} character.',
    other: 'A message can have at most {n} characters.',
  },
  'Yavaş mod açık: {time} sonra yazabilirsin.': 'Slow mode is on: you can write in {time}.',
  'Mesaj gönderilemedi': 'Couldn’t send the message',
  'Bağlantı kurulamadı.': 'Couldn’t connect.',

  // Slow mode
  Kapalı: 'Off',
  '{n} saniye': { one: '{n} second', other: '{n} seconds' },
  'Herkes istediği sıklıkta yazabilir.': 'Everyone can write as often as they like.',
  'Herkes {n} saniyede bir mesaj gönderebilir.': {
    one: 'Everyone can send one message every second.',
    other: 'Everyone can send one message every {n} seconds.',
  },
  'Herkes {n} dakikada bir mesaj gönderebilir.': {
    one: 'Everyone can send one message every minute.',
    other: 'Everyone can send one message every {n} minutes.',
  },
  'Herkes {n} saatte bir mesaj gönderebilir.': {
    one: 'Everyone can send one message every hour.',
    other: 'Everyone can send one message every {n} hours.',
  },
  'Kanalı ya da mesajları yönetebilenler etkilenmez.':
    'Those who can manage the channel or messages are exempt.',
  'Yavaş mod: {label}': 'Slow mode: {label}',
  'Yavaş mod: {n} saniye sonra yazabilirsin': {
    one: 'Slow mode: you can write in {n} second',
    other: 'Slow mode: you can write in {n} seconds',
  },

  // Files that wait
  'Eklenecek dosyalar': 'Files to be added',
  'Bir mesajda en çok {n} dosya olabilir.': {
    one: 'A message can have at most {n} file.',
    other: 'A message can have at most {n} files.',
  },
  'Yalnızca ilk {n} dosya eklendi (en çok {max}).': {
    one: 'Only the first file was added (at most {max}).',
    other: 'Only the first {n} files were added (at most {max}).',
  },
  Yüklenemedi: 'Upload failed',
  'Dosya okunamadı. Klasörler gönderilemez.': 'Couldn’t read the file. Folders can’t be sent.',
  'Hazırlanıyor…': 'Preparing…',
  '%{v}': '{v}%',
  '{name} dosyasını kaldır': 'Remove {name}',
  '{name}: orijinal kalitede gönder': '{name}: send in original quality',
  'Orijinal kalite': 'Original quality',
  'Orijinal dosya gönderilecek': 'The original file will be sent',
  'Sıkıştırılmış hali gönderilecek (gözle fark edilmez, daha küçük)':
    'A compressed copy will be sent (looks the same, smaller)',

  // Files in messages
  '{name} resmini büyüt': 'Enlarge {name}',
  '{name} indir': 'Download {name}',
  İndir: 'Download',
  'Kapat (Esc)': 'Close (Esc)',
  Önceki: 'Previous',
  Sonraki: 'Next',
  'Bu dosya saklama süresi dolduğu için silindi': 'This file was deleted because its storage time ran out',
};
