/** Texts of the message list and its rows. */
export const messages = {
  // The list
  Mesajlar: 'Messages',
  'Yeni mesajlar': 'New messages',
  YENİ: 'NEW',
  'Bu mesaj artık yok ya da göremiyorsun.': 'This message no longer exists, or you can’t see it.',
  'Okunmamışların başı bulunamadı.': 'Couldn’t find where the unread messages begin.',
  'Mesajlar yüklenemedi': 'Couldn’t load the messages',
  'Bağlantını kontrol edip yeniden dene.': 'Check your connection and try again.',
  '{count}\u00a0yeni mesaj': { one: '{count}\u00a0new message', other: '{count}\u00a0new messages' },
  '{count} yeni mesaj': { one: '{count} new message', other: '{count} new messages' },
  'Okundu işaretle': 'Mark as read',
  'Okunmamışlara atla': 'Jump to unread',
  'daha eski mesajlara bakıyorsun': 'you’re viewing older messages',
  'Daha eski mesajlara bakıyorsun': 'You’re viewing older messages',
  'Geçmişte geziniyorsun': 'You’re looking back',
  'Şimdiye atla': 'Jump to present',
  '{count} engellenen mesaj': { one: '{count} blocked message', other: '{count} blocked messages' },
  Göster: 'Show',
  Gizle: 'Hide',
  'Üye listesini göster': 'Show member list',
  'Üye listesini gizle': 'Hide member list',

  // Where it begins
  '#{name} kanalına hoş geldin': 'Welcome to #{name}',
  '#{name} kanalının başlangıcı burası. İlk mesajı sen yaz.':
    'This is the start of #{name}. Write the first message.',
  '#{name} duyuru kanalının başlangıcı. Burada yalnızca yöneticiler yazar; başka sunucular takip edebilir.':
    'This is the start of the announcement channel #{name}. Only managers write here; other servers can follow it.',
  '{name} sohbeti': '{name} chat',
  'Ses kanalının yazışmaları burada. Kanalı görebilen herkes okuyabilir; sesten çıkınca da kalır.':
    'The voice channel’s messages are here. Everyone who can see the channel can read them; they stay after you leave voice.',
  'Şuna yanıt:': 'In reply to:',
  'Gönderinin başı. Yanıtlar bu gönderinin içinde kalır.':
    'The start of the post. Replies stay inside this post.',
  '{name} ile özel mesajlarının başlangıcı burası.': 'This is the start of your direct messages with {name}.',
  'Grubun başlangıcı burası. Yazdıkların yalnızca bu gruptakilere gider.':
    'This is the start of the group. What you write goes only to the people in it.',

  // Until a poll ends
  'birazdan bitiyor': 'ends soon',
  '{n} dk kaldı': '{n} min left',
  '{n} sa kaldı': '{n} h left',
  '{n} gün kaldı': { one: '{n} day left', other: '{n} days left' },

  // A message
  '(düzenlendi)': '(edited)',
  'Düzenlendi: {date}': 'Edited: {date}',
  İletildi: 'Forwarded',
  'Kaynak mesaja git: {name}': 'Go to the original message: {name}',
  'Orijinal mesaj silindi': 'Original message was deleted',
  'Engellenen bir mesaj': 'A blocked message',
  Gönderilemedi: 'Not sent',
  'sunucuya katıldı. Hoş geldin!': 'joined the server. Welcome!',
  'aramıza katıldı. Selam ver! 👋': 'joined us. Say hi! 👋',
  'geldi. Kahveler benden ☕': 'is here. Coffee’s on me ☕',
  'sunucuya katıldı. İyi eğlenceler!': 'joined the server. Have fun!',

  // What is done with them
  'Mesaj silinemedi.': 'Couldn’t delete the message.',
  'Mesaj silinsin mi?': 'Delete this message?',
  Ek: 'Attachment',
  Sil: 'Delete',
  'Sabitleme kaldırıldı': 'Unpinned',
  'Mesaj sabitlendi': 'Message pinned',
  'Sabitlenemedi.': 'Couldn’t pin it.',
} as const;
