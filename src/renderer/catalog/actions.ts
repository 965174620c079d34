/** What can be done with a message: reactions, the toolbar and the menu, editing, pins. */
export const actions = {
  // Reactions
  'Tepki ekle': 'Add reaction',
  'Tepki eklenemedi.': 'Couldn’t add the reaction.',
  '{emoji} ile tepki': 'React with {emoji}',
  Sen: 'You',
  'Sen tepki verdin': 'You reacted',
  'Sen ve {n} kişi daha tepki verdiniz': {
    one: 'You and {n} other reacted',
    other: 'You and {n} others reacted',
  },
  '{n} kişi tepki verdi': { one: '{n} person reacted', other: '{n} people reacted' },
  '{name} tepki verdi': '{name} reacted',
  '{names} ve {last} tepki verdi': '{names} and {last} reacted',
  '{names} ve {last} tepki verdiniz': '{names} and {last} reacted',
  '{names} ve {n} kişi daha tepki verdi': {
    one: '{names} and {n} other reacted',
    other: '{names} and {n} others reacted',
  },
  '{names} ve {n} kişi daha tepki verdiniz': {
    one: '{names} and {n} other reacted',
    other: '{names} and {n} others reacted',
  },
  Tepkiler: 'Reactions',
  Emojiler: 'Emoji',
  '{emoji} tepkisi verenler': 'Who reacted with {emoji}',
  'Liste alınamadı.': 'Couldn’t load the list.',
  'Engellenen kullanıcı': 'Blocked user',
  '(sen)': '(you)',
  've {n} kişi daha': { one: 'and {n} more', other: 'and {n} more' },

  // The toolbar and the menu
  Yanıtla: 'Reply',
  İlet: 'Forward',
  Düzenle: 'Edit',
  Sabitle: 'Pin',
  'Sabitlemeyi kaldır': 'Unpin',
  'Mesajı sil': 'Delete message',
  'Shift: onaysız sil': 'Shift: delete without asking',
  Diğer: 'More',
  'Kaydedilenlerden kaldır': 'Remove from saved',
  'Mesaj bağlantısını kopyala': 'Copy message link',
  'Bağlantı kopyalandı': 'Link copied',
  'Seçimi kopyala': 'Copy selection',
  'Seçim kopyalandı': 'Selection copied',
  'Metni kopyala': 'Copy text',
  'Metin kopyalandı': 'Text copied',

  // Editing
  'Mesajı düzenle': 'Edit the message',
  'Esc ile {cancel} · {key} ile {save}': 'Esc to {cancel} · {key} to {save}',
  vazgeç: 'cancel',
  kaydet: 'save',
  'Mesaj boş olamaz. Silmek için Sil’i kullan.': 'A message can’t be empty. Use Delete to remove it.',
  'Mesaj düzenlenemedi.': 'Couldn’t edit the message.',

  // Pins
  'Sabitlenmiş mesajlar': 'Pinned messages',
  'Sabitlenmiş mesajlar alınamadı.': 'Couldn’t load the pinned messages.',
  'Henüz sabitlenen yok': 'Nothing pinned yet',
  'Önemli mesajları basılı tutup sabitleyebilirsin.': 'Hold an important message to pin it.',
  'Önemli mesajları üzerine gelip raptiye simgesiyle sabitleyebilirsin.':
    'Hover over an important message and pin it with the pin icon.',
  'Kaldırılamadı.': 'Couldn’t remove it.',
};
