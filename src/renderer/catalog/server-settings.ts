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
};
