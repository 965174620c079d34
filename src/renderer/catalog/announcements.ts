/** Texts of `renderer/community/announcements` and `renderer/messaging/announcements`. */
export const announcements = {
  'duyuru|Yayınla': 'Publish',
  'Takip eden kanallara kopyası gider.': 'Channels that follow this one get a copy.',
  'Duyuru {n} kanala yayınlandı': {
    one: 'Announcement published to {n} channel',
    other: 'Announcement published to {n} channels',
  },
  'Duyuru yayınlandı': 'Announcement published',
  'Henüz takip eden kanal yok; takip edenler bundan sonrakileri alır.':
    'No channels are following yet; those that do will get the next ones.',
  'Yayınlanamadı.': 'Couldn’t publish it.',
  Yayınlandı: 'Published',
  'Takip eden kanallara yayınlandı': 'Published to the channels that follow this one',
  '{server} sunucusundan · #{channel}': 'From {server} · #{channel}',

  // Following
  'Takip et': 'Follow',
  'Duyurular başka bir sunucudaki kanala da düşer.':
    'Announcements also arrive in a channel of another server.',
  'Duyuruları başka bir sunucudaki kanala da düşür':
    'Have the announcements arrive in a channel of another server too',
  'Duyuruları takip et': 'Follow announcements',
  '{channel} kanalında yayınlanan duyurular seçtiğin kanala da düşer. Kanalları yönetebildiğin bir sunucu seç.':
    'What is published in {channel} also arrives in the channel you choose. Choose a server where you can manage channels.',
  'Bu sunucuda kanalları yönetme yetkin yok; başka bir sunucu seç.':
    'You don’t have permission to manage channels in this server; choose another one.',
  'Bu sunucuda yazabildiğin bir metin kanalı yok.':
    'There is no text channel in this server where you can write.',
  '#{name} takip ediliyor': 'Following #{name}',
  'Yayınlanan duyurular {server} › #{channel} kanalına düşecek.':
    'Published announcements will arrive in {server} › #{channel}.',
  Kanal: 'Channel',
  'Takip edilemedi.': 'Couldn’t follow the channel.',

  // In the settings of a channel
  'Takip edenler': 'Followers',
  'Bu kanalda bir mesajı yayınlayınca kopyası buradaki kanallara da düşer (saatte en çok 10 yayın).':
    'When a message is published in this channel, these channels get a copy (at most 10 an hour).',
  'Henüz takip eden kanal yok.': 'No channels are following yet.',
  'Bir kanala bağla': 'Connect a channel',
  'Takip edilen duyurular': 'Followed announcements',
  'Bu kanallarda yayınlanan duyuruların kopyası bu kanala düşer.':
    'This channel gets a copy of what is published in these channels.',
  'Takibi kaldır': 'Stop following',
  '{server} #{channel}: takibi kaldır': '{server} #{channel}: stop following',
} as const;
