/** The names of the rights, and what each of them allows. */
export const rights = {
  'Genel sunucu izinleri': 'General server permissions',
  'Üyelik izinleri': 'Membership permissions',
  'Metin kanalı izinleri': 'Text channel permissions',
  'Ses kanalı izinleri': 'Voice channel permissions',
  'Gelişmiş izinler': 'Advanced permissions',
  'Genel kanal izinleri': 'General channel permissions',
  'Duyuru kanalı izinleri': 'Announcement channel permissions',
  'Forum izinleri': 'Forum permissions',
  'Genel kategori izinleri': 'General category permissions',

  'Kanalları görüntüle': 'View channels',
  'Kanalları görür, mesajları okur ve ses kanallarındakileri görür. Özel kanallar ayrıca izin ister.':
    'Sees channels, reads messages and sees who is in voice channels. Private channels need a permission of their own.',
  'Kanalları yönet': 'Manage channels',
  'Kanal oluşturur, yeniden adlandırır ve siler.': 'Creates, renames and deletes channels.',
  'Rolleri yönet': 'Manage roles',
  'Kendi en üst rolünün altındaki rolleri oluşturur, düzenler, üyelere verir; kanal izinlerini düzenler.':
    'Creates and edits roles below their own highest role and gives them to members; edits channel permissions.',
  'Sunucuyu yönet': 'Manage server',
  'Sunucunun adını değiştirir, tüm davetleri görür ve iptal eder, bot ekler.':
    'Renames the server, sees and revokes all invites, adds bots.',
  'Emojileri yönet': 'Manage emoji',
  'Sunucuya özel emoji ekler, yeniden adlandırır ve siler.':
    'Adds, renames and deletes the server’s own emoji.',
  'Etkinlikleri yönet': 'Manage events',
  'Sunucu etkinliği oluşturur, düzenler, erken başlatır, bitirir ve siler. Herkes "İlgileniyorum" diyebilir.':
    'Creates, edits, starts early, ends and deletes server events. Everyone can say “I’m interested”.',
  'Denetim kaydını görüntüle': 'View audit log',
  'Sunucuda kimin neyi ne zaman değiştirdiğini (atma, yasak, rol, kanal) görür.':
    'Sees who changed what in the server and when (kicks, bans, roles, channels).',
  'Davet oluştur': 'Create invites',
  'Sunucuya arkadaş çağırmak için davet bağlantısı oluşturur.':
    'Creates invite links to bring friends to the server.',
  'Üyeleri at': 'Kick members',
  'Kendi en üst rolünden daha düşük rütbedeki üyeleri ve botları sunucudan çıkarır.':
    'Removes members and bots that rank below their own highest role.',
  'Üyeleri yasakla': 'Ban members',
  'Kendinden düşük rütbedekileri kalıcı olarak çıkarır; davetle geri dönemezler. Yasakları görür ve kaldırır.':
    'Removes lower-ranking members for good; no invite brings them back. Sees and lifts bans.',
  'Takma adları yönet': 'Manage nicknames',
  'Kendinden düşük rütbedekilerin sunucudaki takma adını değiştirir. Herkes kendi takma adını değiştirebilir.':
    'Changes the server nicknames of lower-ranking members. Everyone can change their own.',
  'izin|Zaman aşımı uygula': 'Time out members',
  'Kendinden düşük rütbedekileri 28 güne kadar susturur: yazamaz, tepki veremez, sese katılamazlar.':
    'Silences lower-ranking members for up to 28 days: they can’t write, react or join voice.',
  'izin|Mesaj gönder': 'Send messages',
  'Metin kanallarına yazar.': 'Writes in text channels.',
  'Mesajları yönet': 'Manage messages',
  'Başkalarının mesajlarını siler ve sabitler. Duyuru kanallarına yazar, forum gönderilerini kilitler.':
    'Deletes and pins other people’s messages. Writes in announcement channels, locks forum posts.',
  Bağlan: 'Connect',
  'Ses kanallarına katılır.': 'Joins voice channels.',
  Konuş: 'Speak',
  'Ses kanallarında konuşur. Kapalıysa yalnızca dinler.': 'Speaks in voice channels. When off, only listens.',
  'Yayın aç': 'Stream',
  'Ses kanallarında ekran ya da pencere yayını açar.': 'Streams a screen or window in voice channels.',
  'Üyeleri taşı': 'Move members',
  'Sesteki üyeleri kanallar arasında sürükleyip taşır; kendinden düşük rütbedekileri sesten çıkarır. Sunucuda kalırlar.':
    'Drags members from one voice channel to another and disconnects lower-ranking ones. They stay in the server.',
  'Üyeleri sustur': 'Mute members',
  'Kendinden düşük rütbedekileri bu sunucunun ses kanallarında susturur: konuşamazlar. Kaldırılana dek sürer, çıkıp girseler de.':
    'Mutes lower-ranking members in this server’s voice channels. It lasts until lifted, even if they leave and rejoin.',
  'Üyeleri sağırlaştır': 'Deafen members',
  'Kendinden düşük rütbedekileri bu sunucunun ses kanallarında sağırlaştırır: kimseyi duymazlar. Kaldırılana dek sürer.':
    'Deafens lower-ranking members in this server’s voice channels: they hear nobody. It lasts until lifted.',
  Yönetici: 'Administrator',
  'Her izne sahip olur, özel kanallar dahil hiçbir kısıtlamaya takılmaz. Yalnızca güvendiğin kişilere ver.':
    'Has every permission and no restrictions, private channels included. Give it only to people you trust.',

  'Kanalı görüntüle': 'View channel',
  'Kanalı listede görür ve mesajlarını okur. Kapalıysa kanal gizlenir.':
    'Sees the channel in the list and reads its messages. When off, the channel is hidden.',
  'Bu kanala yazar. Kapalıysa yalnızca okur.': 'Writes in this channel. When off, only reads.',
  'Bu kanalda başkalarının mesajlarını siler.': 'Deletes other people’s messages in this channel.',
  'Duyuruları okur. Kapalıysa kanal gizlenir.': 'Reads the announcements. When off, the channel is hidden.',
  'Duyuru yaz': 'Write announcements',
  'Bu kanala yazar, mesajları yayınlar, siler ve sabitler. Diğerleri yalnızca okur ve tepki verir.':
    'Writes here, and publishes, deletes and pins messages. Others only read and react.',
  'Duyuru yaz izniyle birlikte gerekir; tek başına yazdırmaz.':
    'Needed together with “Write announcements”; not enough by itself.',
  'Forumu ve gönderilerini görür. Kapalıysa forum gizlenir.':
    'Sees the forum and its posts. When off, the forum is hidden.',
  'Gönderi aç ve yanıtla': 'Create posts and reply',
  'Yeni gönderi açar ve gönderilere yazar. Kapalıysa yalnızca okur.':
    'Opens new posts and writes in posts. When off, only reads.',
  'Gönderileri yönet': 'Manage posts',
  'Gönderileri kilitler, kapatır, siler; kilitli gönderiye de yazar.':
    'Locks, closes and deletes posts; also writes in locked ones.',
  'Kategoriyi ve içindeki kanalları görür. Kapalıysa hepsi gizlenir.':
    'Sees the category and its channels. When off, all of them are hidden.',
  'Kategorideki metin kanallarına yazar.': 'Writes in the category’s text channels.',
  'Kategorideki kanallarda başkalarının mesajlarını siler.':
    'Deletes other people’s messages in the category’s channels.',
  'Kategorideki ses kanallarına katılır.': 'Joins the category’s voice channels.',
  'Kategorideki ses kanallarında konuşur.': 'Speaks in the category’s voice channels.',
  'Kategorideki ses kanallarında yayın açar.': 'Streams in the category’s voice channels.',
  'Kanalı ve içindekileri görür. Kapalıysa kanal gizlenir.':
    'Sees the channel and who is in it. When off, the channel is hidden.',
  'Bu ses kanalına katılır.': 'Joins this voice channel.',
  'Bu kanalda konuşur. Kapalıysa yalnızca dinler.': 'Speaks in this channel. When off, only listens.',
  'Bu kanalda ekran ya da pencere yayını açar.': 'Streams a screen or window in this channel.',
} as const;
