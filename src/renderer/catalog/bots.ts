/** Texts of `renderer/community/bots`: the bots of a server, and those that can be added. */
export const bots = {
  "Botlar mesaj gönderir, olayları dinler; Müzik botu gibi olanlar ses kanalına katılıp çalar. Hazır botları dizinden, kendi botunu Kullanıcı ayarları → Botlarım'dan eklersin.":
    'Bots send messages and follow what happens; some, like a music bot, join a voice channel and play. Add ready-made bots from the directory, and your own from User settings → My bots.',
  'Bu sunucudaki botlar': 'Bots in this server',
  'Bu sunucuda henüz bot yok.': 'There are no bots in this server yet.',
  Bağlı: 'Connected',
  'Bağlı değil': 'Not connected',
  '{name} çıkarılsın mı?': 'Remove {name}?',
  'Bot bu sunucudan çıkar; mesajları kalır. Yeniden ekleyebilirsin.':
    'The bot leaves this server; its messages stay. You can add it again.',
  'Kimlikle bot ekle': 'Add a bot by its ID',
  'Bot kimliği': 'Bot ID',
  'Botun sahibinden iste: kendi Botlarım sayfasında “Kimliği kopyala”.':
    'Ask the bot’s owner for it: “Copy ID” on their “My bots” page.',
  'Sahibi: {name}': 'Owner: {name}',
  Sunucuda: 'In the server',
  'Sunucuya ekle': 'Add to server',
  'Bot sunucuya eklendi': 'Bot added to the server',
  'Bot eklenemedi.': 'Couldn’t add the bot.',
  'Botlarımı yönet': 'Manage my bots',

  // The directory
  'Topluluğuna müzik, karşılama, hatırlatma ve oyun botları ekle. Eklemek için o sunucuda “Sunucuyu yönet” iznin olmalı.':
    'Add bots for music, welcomes, reminders and games to your community. You need the “Manage server” permission there.',
  "Müzik, karşılama, hatırlatma ve oyun botları. Ekle'ye basınca bot hemen bu sunucuya katılır.":
    'Bots for music, welcomes, reminders and games. Press Add and the bot joins this server at once.',
  'Bot dizini yüklenemedi.': 'Couldn’t load the bot directory.',
  'Bot ara': 'Search bots',
  'Bot ara: müzik, hatırlatma…': 'Search bots: music, reminders…',
  'Bot türü': 'Bot type',
  Resmi: 'Official',
  '“{q}” ile eşleşen bot yok.': 'No bots match “{q}”.',
  'Bu türde herkese açık bot yok.': 'There are no public bots of this type.',
  'Kendi botunu yazmak için: Kullanıcı ayarları → {page}. Herkese açık yaptığın botlar burada “Topluluk” altında görünür.':
    'To write a bot of your own: User settings → {page}. Bots that you make public appear here under “Community”.',
  'Açıklama eklenmemiş.': 'No description.',
  '{count} sunucuda': { one: 'in {count} server', other: 'in {count} servers' },
  Komutlar: 'Commands',
  'Bu sunucuda': 'In this server',
  'Hangi sunucuya?': 'To which server?',
  'Bot ekleyebileceğin bir sunucu yok': 'There are no servers that you can add bots to',
  Ekli: 'Added',
  '{bot} zaten {server} sunucusunda': '{bot} is already in {server}',
  '{bot}, {server} sunucusuna eklendi': '{bot} was added to {server}',
  'Denemek için bir metin kanalına {cmd} yaz.': 'To try it, write {cmd} in a text channel.',
};
