/** Texts of `renderer/community/general`, `rules` and `storage`: a server's name, greeting, rules and files. */
export const serverGeneral = {
  'Sunucu adı güncellendi': 'Server name changed',
  'Sunucunun adını yalnızca “Sunucuyu yönet” izni olanlar değiştirebilir.':
    'Only members with the “Manage server” permission can change the server’s name.',
  'Simge yükle': 'Upload icon',
  'Simge kaydedilemedi.': 'Couldn’t save the icon.',
  'Sunucu simgesi kaldırıldı': 'Server icon removed',
  'Sunucu simgesi güncellendi': 'Server icon changed',

  'Afiş ve tanıtım': 'Banner and description',
  'Afiş sunucu menüsünün üstünde, afiş ve açıklama davet kartında görünür.':
    'The banner appears above the server menu; the invite card shows both banner and description.',
  'Afiş yok': 'No banner',
  'Önerilen {size}': 'Recommended: {size}',
  "Geniş görsel önerilir · sunucu en çok 960×384'e küçültür":
    'A wide picture looks best · the server shrinks it to 960×384 at most',
  'Sunucu afişi güncellendi': 'Server banner changed',
  'Sunucu afişi kaldırıldı': 'Server banner removed',
  'Afiş kaldırılamadı.': 'Couldn’t remove the banner.',
  'Örn. Akşamları oyun oynayan, hafta sonu film izleyen bir arkadaş grubu.':
    'E.g. A group of friends who play in the evening and watch films at the weekend.',
  'Davet kartında sunucu adının altında görünür.': 'Shown under the server’s name on the invite card.',
  'Açıklama kaydedildi': 'Description saved',

  'Hoş geldin mesajları': 'Welcome messages',
  'Biri sunucuya katıldığında seçtiğin kanala bir karşılama satırı düşer.':
    'When somebody joins the server, the channel you choose gets a welcome line.',
  'Sistem kanalı': 'System channel',
  'Göremediğin bir kanal': 'A channel you can’t see',
  'Hoş geldin yazısı': 'Welcome text',
  'Örn. Hoş geldin {kullanıcı}! {sunucu} artık {üye_sayısı} kişi. Önce kurallara bir göz at.':
    'E.g. Welcome {user}! There are {members} of us in {server} now. Have a look at the rules first.',
  'Önce bir sistem kanalı seç.': 'Choose a system channel first.',
  'Ekle:': 'Insert:',
  'Katılanın adı': 'Who joined',
  'Sunucunun adı': 'The server’s name',
  'Üye sayısı': 'Number of members',
  'İsteğe bağlı. Katılma satırının altında görünür; bağlantılar tıklanabilir. Değişkenler katılan kişiye göre doldurulur.':
    'Optional. Shown under the line that says who joined; links can be clicked. Variables are filled in for each new member.',
  'Hoş geldin ayarları kaydedildi': 'Welcome settings saved',

  'Ses kanalında bu süre boyunca etkin olmayanlar AFK kanalına taşınır. Konuşmak, yayın açmak, kamera, yayın izlemek ya da klavye, fare veya oyun kolu kullanmak etkinlik sayılır.':
    'Members who are inactive in a voice channel for this long are moved to the AFK channel. Talking, streaming, the camera, watching a stream and using keyboard, mouse or gamepad count as activity.',
  'AFK kanalı': 'AFK channel',
  'Yalnızca ses kanalları seçilebilir.': 'Only voice channels can be chosen.',
  'Hareketsizlik süresi': 'Inactive for',
  'AFK ayarı kaydedildi': 'AFK setting saved',

  'Giriş seslerine izin ver': 'Allow entry sounds',
  'Üyeler ses tablosundan kendi giriş seslerini seçer; ses kanalına girince kanaldakilere çalar. Arayüz seslerini kapatanlar duymaz.':
    'Members choose an entry sound of their own from the soundboard; it plays to a voice channel when they enter it. People who turned off interface sounds don’t hear it.',

  // Rules
  'Yeni üyeler sunucuya ilk girdiklerinde karşılama metnini ve kuralları görür, “Okudum, kabul ediyorum” der. Kurallar kanal listesinden sonradan da açılabilir.':
    'New members see the welcome text and the rules when they first enter the server, and say “I have read and accept them”. The rules can also be opened later from the channel list.',
  'Kurallar yüklenemedi.': 'Couldn’t load the rules.',
  'Karşılama metni': 'Welcome text',
  'İsteğe bağlı; markdown ve bağlantılar kullanılabilir.': 'Optional; markdown and links are fine.',
  'Örn. Hoş geldin! Burada her akşam oyun oynuyoruz. Kendini #tanışma kanalında tanıtabilirsin.':
    'E.g. Welcome! We play here every evening. You can introduce yourself in #introductions.',
  'Kural {n}': 'Rule {n}',
  'Örn. Birbirimize saygılı olalım.': 'E.g. Let’s respect each other.',
  'Yeni kural': 'New rule',
  'Kuralı sil': 'Delete rule',
  'Kural ekle': 'Add rule',
  'Kuralları kabul etmeden yazamaz': 'Members must accept the rules before writing',
  'Açıksa kuralları kabul etmeyen üye mesaj gönderemez. Kanalları ya da mesajları yönetebilenler etkilenmez.':
    'While this is on, members who haven’t accepted the rules can’t send messages. Members who can manage channels or messages are exempt.',
  'Kurallar kaydedildi': 'Rules saved',
  'Kurallar kaldırıldı': 'Rules removed',
  'Kurallar kaydedilemedi.': 'Couldn’t save the rules.',

  // Files
  'Bu sunucunun kanallarına gönderilen dosyalar. Aynı dosya birden çok kez gönderilse de bir kez sayılır.':
    'Files sent to this server’s channels. A file that was sent several times counts once.',
  'Depolama bilgisi alınamadı.': 'Couldn’t load the storage details.',
  'Kullanılan alan': 'Space in use',
  'kullanılıyor · kota yok': 'in use · no quota',
  '{count} dosya': { one: '{count} file', other: '{count} files' },
  'Kota doluluğu': 'Quota in use',
  '%{n} dolu': '{n}% full',
  'Dolu sayılır: yeni dosya gönderilemeyebilir.': 'Counts as full: new files may be refused.',
  'Dolmak üzere.': 'Nearly full.',
  'Saklama süresi': 'Keep files for',
  'silme|Aç': 'Turn on',
  'Açıkken bu süreden eski eklerin dosyaları her saat silinir; mesajların metni kalır ve dosyanın yerinde kısa bir not görünür. Sabitlenmiş mesajların ekleri silinmez.':
    'While this is on, attached files older than this are deleted every hour; the text of messages stays, with a short note in the file’s place. Files of pinned messages aren’t deleted.',
  'Dosyalar kendiliğinden silinmez.': 'Files aren’t deleted automatically.',
  '3 aydan eski eklerin dosyaları silinir.': 'Attached files older than 3 months are deleted.',
  '6 aydan eski eklerin dosyaları silinir.': 'Attached files older than 6 months are deleted.',
  '1 yıldan eski eklerin dosyaları silinir.': 'Attached files older than a year are deleted.',
  '1 yıl': '1 year',
  'Eski ekler {period} sonra silinsin mi?': 'Delete attached files after {period}?',
  'Bu süreden eski mesajların ekleri bir saat içinde silinmeye başlar ve geri getirilemez. Mesajların metni kalır; sabitlenmiş mesajların eklerine dokunulmaz.':
    'Files in messages older than this start to be deleted within an hour and can’t be brought back. The text of messages stays, and so do files of pinned messages.',
  'En büyük dosyalar': 'Largest files',
  'Görebildiğin kanallardan, büyükten küçüğe en çok 50 dosya.':
    'From channels you can see, the largest first, 50 files at most.',
  'Henüz dosya yok': 'No files yet',
  'Kanallara gönderilen dosyalar burada boyutlarıyla listelenir.':
    'Files sent to channels are listed here with their sizes.',
  'Dosya silinsin mi?': 'Delete the file?',
  '{file} ({size}) #{channel} kanalındaki mesajdan kaldırılır ve geri getirilemez. Mesajda başka bir şey kalmazsa mesaj da silinir. Denetim kaydına yazılır.':
    '{file} ({size}) is removed from its message in #{channel} and can’t be brought back. If nothing else is left in the message, that is deleted too. The audit log records it.',
  'Dosya silindi.': 'File deleted.',
};
