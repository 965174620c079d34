/** Texts of `renderer/shell/profile`, and of the profiles drawn with it. */
export const profiles = {
  // The pieces of a profile
  'Profil resmini büyüt': 'Enlarge profile picture',
  'Zamirler:': 'Pronouns:',
  Rozetler: 'Badges',
  'Erken katılan': 'Early member',
  "KORVA'ya ilk katılanlardan": 'One of the first on KORVA',
  'Sunucu kurucusu': 'Server founder',
  'En az bir sunucunun sahibi': 'Owns at least one server',
  'Bot geliştiricisi': 'Bot developer',
  'Kendi botunu yapmış': 'Has made a bot of their own',
  'Sunucu profili': 'Server profile',
  '{server} sunucusuna özel profil': 'Profile for {server} only',

  // Links to accounts elsewhere
  Bağlantılar: 'Connections',
  'Kullanıcı tarafından eklendi; KORVA doğrulamaz': 'Added by the user; KORVA doesn’t verify them',
  'Dış bağlantı açılsın mı?': 'Open external link?',
  'Bu bağlantıyı {owner} kendisi ekledi; KORVA hesabın gerçekten ona ait olduğunu doğrulamaz.':
    '{owner} added this link themselves; KORVA doesn’t verify that the account is really theirs.',
  'Bağlantıyı aç': 'Open link',
  'Kişisel site': 'Personal site',
  'steamcommunity.com/id/adın': 'steamcommunity.com/id/yourname',
  'twitch.tv/adın': 'twitch.tv/yourname',
  '@kanalın': '@yourchannel',
  '@adın': '@yourname',
  'github.com/adın': 'github.com/yourname',
  'siten.example': 'yoursite.example',

  // What somebody is doing
  Oynuyor: 'Playing',
  Buradasın: 'You are here',
  '{channel} kanalına git': 'Go to {channel}',
  '{channel} kanalına katıl': 'Join {channel}',

  // My note, the name I give a friend, roles
  Not: 'Note',
  '· yalnızca sen görürsün': '· only you can see it',
  'Not eklemek için tıkla': 'Click to add a note',
  'Not kaydedilemedi.': 'Couldn’t save the note.',
  '{name} senin listende bu adla görünür. Yalnızca sen görürsün.':
    '{name} appears under this name in your list. Only you can see it.',
  'Takma ad: {name}': 'Nickname: {name}',
  'Takma ad kaldırıldı': 'Nickname removed',
  'Takma ad kaydedilemedi.': 'Couldn’t save the nickname.',
  'Rolü yok': 'No roles',
  'Rol ver': 'Give a role',
  '{name} rolünü kaldır': 'Remove the role {name}',
  'Rol verilemedi': 'Couldn’t give the role',
  'Rol alınamadı': 'Couldn’t remove the role',

  // The small card
  '{name} profili': '{name}’s profile',
  'Tam profili gör': 'View full profile',
  '{n} ortak arkadaş': { one: '{n} mutual friend', other: '{n} mutual friends' },
  '{n} ortak sunucu': { one: '{n} mutual server', other: '{n} mutual servers' },
  'Bu kişiyi engelledin': 'You blocked this person',
  '{name} kullanıcısına mesaj': 'Message to {name}',
  '@{name} kullanıcısına mesaj gönder': 'Message @{name}',
  'Mesaj gönderilemedi.': 'Couldn’t send the message.',

  // The whole profile
  'Bu kişiyi engelledin. Hakkımda ve etkinliği gösterilmez.':
    'You blocked this person. Their “About me” and activity aren’t shown.',
  Hakkımda: 'About me',
  'Şu tarihten beri üye': 'Member since',
  'KORVA hesabı': 'KORVA account',
  'İsteği kabul et': 'Accept request',
  'İstek gönderildi': 'Request sent',
  'Profil bölümleri': 'Profile sections',
  Etkinlik: 'Activity',
  'Ortak arkadaş': 'Mutual friends',
  'Ortak sunucu': 'Mutual servers',
  'Şu an bir etkinlik yok': 'No activity right now',
  'Etkinlik gösterilmiyor': 'Activity isn’t shown',
  'Engellediğin kişinin ne oynadığı ve dinlediği gösterilmez.':
    'What a blocked person plays and listens to isn’t shown.',
  'Oyun oynarken, müzik dinlerken ya da seste olduğunda burada görünür.':
    'Appears here while you play, listen to music or are in voice.',
  '{name} oyun oynarken, müzik dinlerken ya da seste olduğunda burada görünür.':
    'Appears here while {name} plays, listens to music or is in voice.',
  'Ortak arkadaşınız yok': 'No mutual friends',
  'İkinizin de arkadaşı olan biri olunca burada görünür.': 'Friends that you have in common appear here.',
  'Ortak sunucunuz yok': 'No mutual servers',
  'Aynı sunucuda olduğunuzda burada görünür.': 'Servers that you are both in appear here.',
  '{name} profilini aç': 'Open {name}’s profile',
  '{name} sunucusuna git': 'Go to {name}',
  'Takma adı: {nick}': 'Nickname: {nick}',

  // The picture alone
  '{name} profil resmi': '{name}’s profile picture',
  'Tarayıcıda aç': 'Open in browser',
  '{name}-profil': '{name}-profile',
  'Resim indirilemedi': 'Couldn’t download the picture',
} as const;
