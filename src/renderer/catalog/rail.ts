/** Texts of `renderer/shell/rail`. */
export const rail = {
  Sunucular: 'Servers',
  Arkadaşlar: 'Friends',
  'Sunucu ekle': 'Add a server',
  'Botları keşfet': 'Discover bots',
  'Geri bildirim gönder': 'Send feedback',
  '{n} okunmamış bildirim': { one: '{n} unread notification', other: '{n} unread notifications' },
  'Bu sunucuda sestesin': 'You are in voice in this server',
  '{name}, {n} okunmamış mesaj': { one: '{name}, {n} unread message', other: '{name}, {n} unread messages' },

  // What a server's tooltip tells
  'Ses kanallarında {n} kişi': { one: '{n} person in voice channels', other: '{n} people in voice channels' },
  '{n} kişi yayında': { one: '{n} person is live', other: '{n} people are live' },
  Susturuldu: 'Muted',

  // Folders
  '{name} klasörü': '{name} folder',
  '{n} sunucu': { one: '{n} server', other: '{n} servers' },
  'okunmamış mesajlar var': 'unread messages',
  'içindeki bir sunucuda sestesin': 'you are in voice in one of its servers',
  'Klasörden çıkar': 'Remove from folder',
  'Tümünü okundu işaretle': 'Mark all as read',
  'Okunmamış mesaj yok': 'No unread messages',
  'Okundu olarak işaretlenemedi.': 'Couldn’t mark it as read.',
  'Klasör ayarları': 'Folder settings',
  'Klasörü dağıt': 'Ungroup folder',
  'Klasör adı': 'Folder name',
  'Boş bırakırsan sunucu adları görünür. En fazla {n} karakter.':
    'Leave it empty to show the server names. At most {n} characters.',
  'Klasör rengi': 'Folder colour',
  '{color} (varsayılan)': '{color} (default)',
  Mor: 'Purple',
  Pembe: 'Pink',
  Su: 'Aqua',
  Kum: 'Sand',
  'Sunucu düzeni kaydedilemedi': 'Couldn’t save the server layout',
} as const;
