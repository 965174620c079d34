/** What stands in a message text, and the cards of its links. */
export const markdown = {
  // Mentions and hidden text
  'gizli kanal': 'hidden channel',
  'Bu kanalı göremiyorsun': 'You can’t see this channel',
  'Kanala git: {name}': 'Go to channel: {name}',
  'Sürpriz içerik, göstermek için tıkla': 'Spoiler, click to reveal',
  'Sürpriz içerik': 'Spoiler',

  // Links
  'Bu bağlantı açılsın mı?': 'Open this link?',
  'Dikkat: bağlantının metni ({label}) başka bir siteyi gösteriyor.':
    'Careful: the link’s text ({label}) names a different site.',
  'Tarayıcında şu adres açılacak:': 'This address will open in your browser:',
  'Siteye git': 'Go to site',
  'Konuşma açılamadı.': 'Couldn’t open the conversation.',
  'Bu mesaja erişimin yok': 'You don’t have access to this message',

  // Code
  'Kodu kopyala': 'Copy code',
  'Kod kopyalandı': 'Code copied',

  // Cards of pictures, videos and music
  Görsel: 'Image',
  '{name} görselini aç': 'Open the image from {name}',
  'YouTube videosu': 'YouTube video',
  'Oynat: {title}': 'Play: {title}',
  Aç: 'Open',
  "Spotify'da aç": 'Open in Spotify',
  '{name} birlikte dinlemeye çağırıyor': '{name} invites you to listen together',
  "Herkes kendi Spotify'ında aynı listeyi dinler ve şarkı ekleyebilir.":
    'Everyone listens to the same queue in their own Spotify and can add songs.',
  'Spotify uygulamasında açılır.': 'Opens in the Spotify app.',
  "Jam'e katıl": 'Join the Jam',
  Şarkı: 'Song',
  Albüm: 'Album',
  'Çalma listesi': 'Playlist',
  Sanatçı: 'Artist',
  'Podcast bölümü': 'Podcast episode',
};
