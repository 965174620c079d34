/** Texts of `renderer/community/server-settings`: the list of its pages, and what several of them say. */
export const serverSettings = {
  '{name} ayarları': '{name} settings',
  Genel: 'General',
  Depolama: 'Storage',
  Botlar: 'Bots',
  'Kullanıcı yönetimi': 'People',
  Davetler: 'Invites',
  Yasaklar: 'Bans',
  'Denetim kaydı': 'Audit log',

  // What only the owner may do
  'Tehlikeli bölge': 'Danger zone',
  'Sahipliği devret': 'Transfer ownership',
  'Sunucu başka bir üyenin olur. Sende yalnızca rollerinin verdiği yetkiler kalır.':
    'Another member becomes the server’s owner. You keep only what your roles allow.',
  Devret: 'Transfer',
  '{name} sunucusunun sahibi seçtiğin üye olur. Geri almak için onun sana devretmesi gerekir.':
    'The member you choose becomes the owner of {name}. To get it back, they have to transfer it to you.',
  'Yeni sahip': 'New owner',
  'Bir üye seç': 'Choose a member',
  'Sunucuda devredebileceğin başka üye yok.': 'There is no other member to transfer the server to.',
  'Sahiplik devredildi': 'Ownership transferred',
  'Yeni sahip: {name}': 'New owner: {name}',
  'Devredilemedi.': 'Couldn’t transfer the server.',
  'Sunucuyu sil': 'Delete server',
  'Tüm kanallar, mesajlar ve roller kalıcı olarak silinir. Geri alınamaz.':
    'All channels, messages and roles are deleted for good. This can’t be undone.',
  'Tüm kanallar, mesajlar, roller ve davetler kalıcı olarak silinir; üyeler sunucudan çıkar. Bu işlem geri alınamaz.':
    'All channels, messages, roles and invites are deleted for good, and the members leave the server. This can’t be undone.',
  'Onaylamak için sunucunun adını yaz': 'Type the server’s name to confirm',
  '{name} silindi': '{name} was deleted',
  'Sunucu silinemedi.': 'Couldn’t delete the server.',
};
