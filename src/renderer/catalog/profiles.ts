/** Texts of `renderer/shell/profile`, and of the profiles drawn with it. */
export const profiles = {
  // The pieces of a profile
  'Profil resmini büyüt': 'Enlarge profile picture',
  'Zamirler:': 'Pronouns:',
  Rozetler: 'Badges',
  'Erken katılan': 'Early member',
  "KORVA'e ilk katılanlardan": 'One of the first on KORVA',
  'Sunucu kurucusu': 'Server founder',
  'En az bir sunucunun sahibi': 'Owns at least one server',
  'Bot geliştiricisi': 'Bot developer',
  'Kendi botunu yapmış': 'Has made a bot of their own',
  'Sunucu profili': 'Server profile',
  '{server} sunucusuna özel profil': 'Profile for {server} only',

  // Links to accounts elsewhere
  Bağlantılar: 'Connections',
  'Kullanıcı tarafından eklendi; KORVA doğrulamaz': 'Added by the user; KORVA does not verify them',
  'Dış bağlantı açılsın mı?': 'Open external link?',
  'Bu bağlantıyı {owner} kendisi ekledi; KORVA hesabın gerçekten ona ait olduğunu doğrulamaz.':
    '{owner} added this link themselves; KORVA does not verify that the account is really theirs.',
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
} as const;
