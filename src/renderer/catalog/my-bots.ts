/** Texts of `renderer/settings/bots`: my own bots, and how to write one. */
export const myBots = {
  'Bot, jetonuyla bağlanan otomatik bir hesaptır: mesajlara yanıt verir, sunucudaki olayları canlı dinler, ses kanalına katılıp ses çalabilir. Oluştur, sunucuna ekle, örnek kodu çalıştır: üç adımda hazır.':
    'A bot is an account that a program signs in with: it answers messages, follows what happens in a server, and can join voice channels and play sound. Create it, add it to your server, run the example: ready in three steps.',
  'Botlar yüklenemedi.': 'Couldn’t load the bots.',
  '{n}/{max} bot': '{n}/{max} bots',
  '{n} sunucuda': { one: 'in {n} server', other: 'in {n} servers' },
  'Ad ver; jetonu hemen alırsın.': 'Give it a name; you get its token at once.',
  'Sunucuna ekle': 'Add it to your server',
  '“Sunucuyu yönet” iznin olan sunuculara.': 'To servers where you have the “Manage server” permission.',
  Çalıştır: 'Run it',
  'Hazır örnek kodu indir, tek komutla başlat.': 'Download the example and start it with one command.',
  'Henüz botun yok': 'You have no bots yet',
  Çalışıyor: 'Running',
  'Önce bota bir ad ver.': 'Give the bot a name first.',
  'Bot oluşturulamadı. Bağlantını kontrol edip yeniden dene.':
    'Couldn’t create the bot. Check your connection and try again.',
  'Yeni bot': 'New bot',
  'Yer açmak için kullanmadığın bir botu sil.': 'Delete a bot that you don’t use to make room.',
  'En çok {n} bot oluşturabilirsin': 'You can create at most {n} bots',
  'Örnek: Zar botu': 'Example: Dice bot',
  'Bot oluşturuluyor…': 'Creating the bot…',
  'Bot oluştur': 'Create bot',
  'Ad en az 2 karakter olmalı.': 'The name needs at least 2 characters.',
  'Sunucular yüklenemedi.': 'Couldn’t load the servers.',
  Dizin: 'Directory',
  'Botun gelen her olayı (ör. {event}) canlı akıştan alır, REST ile yanıt verir.':
    'Your bot gets every event (such as {event}) from the live stream and answers over REST.',
  Jeton: 'Token',
  'Jeton botun şifresidir; KORVA onu yalnızca bir kez gösterir. Kaybettiysen ya da başkası gördüyse yenile: eskisi hemen geçersiz olur, çalışan bot bağlantısı kapanır.':
    'The token is the bot’s password; KORVA shows it only once. If you lost it or somebody else saw it, renew it: the old one stops working at once and a running bot is disconnected.',
  'Jetonu yenile': 'Renew the token',
  'Botu sil': 'Delete the bot',
  'Jeton yenilensin mi?': 'Renew the token?',
  'Eski jeton hemen geçersiz olur ve botun açık bağlantısı kapanır. Botu yeni jetonla yeniden başlatman gerekir.':
    'The old token stops working at once and the bot is disconnected. You have to start it again with the new one.',
  'Yenileniyor…': 'Renewing…',
  'Bot bütün sunuculardan çıkar ve jetonu geçersiz olur. Eski mesajları “Silinmiş bot” adıyla kalır. Bu geri alınamaz.':
    'The bot leaves all servers and its token stops working. Its messages stay under the name “Deleted bot”. This can’t be undone.',
  'Adı değiştir': 'Change the name',
  'Oluşturulma: {date}': 'Created: {date}',
  'Profil resmi kaydedilemedi.': 'Couldn’t save the profile picture.',
  'Profil resmini değiştir': 'Change the profile picture',
  'Profil resmi yükle': 'Upload a profile picture',
  'Profil resmini kaldır': 'Remove the profile picture',
  'Bot adı': 'Bot name',
  '{what} kopyalandı': '{what} copied',
  '{bot} {server} sunucusuna eklendi': '{bot} was added to {server}',
  'Denemek için bir metin kanalına !yardim yaz.': 'To try it, write !yardim in a text channel.',
  'Bot çevrimdışı: yanıt vermesi için programını çalıştır.':
    'The bot is offline: run its program to let it answer.',
  'Bot henüz hiçbir sunucuda değil. Eklemek için o sunucuda “Sunucuyu yönet” iznin olmalı.':
    'The bot isn’t in any server yet. To add it you need the “Manage server” permission there.',
  '{bot}, {server} sunucusundan çıkarılsın mı?': 'Remove {bot} from {server}?',
  'Bot o sunucudaki mesajları artık görmez ve yanıt veremez. Daha sonra yeniden ekleyebilirsin.':
    'The bot no longer sees messages there and can’t answer. You can add it again later.',
  '{bot}, {server} sunucusundan çıkarıldı': '{bot} was removed from {server}',
  'Eklendi: {date}': 'Added: {date}',
  'Jetonu şimdi kopyala; bir daha gösterilmez': 'Copy the token now; it won’t be shown again',
  'Jetonu kimseyle paylaşma, ekran görüntüsünde de gösterme. Kodun içine yazma; aşağıdaki komut onu başlatırken verir.':
    'Don’t share the token with anybody, not even in a screenshot. Don’t write it into the code; the command below passes it when the bot starts.',
  'Herkese açık': 'Public',
  'Açıksa bot “Botları keşfet” dizininde görünür; bir sunucuda “Sunucuyu yönet” izni olan herkes botu oraya ekleyebilir.':
    'While this is on, the bot is listed under “Discover bots”, and anybody with the “Manage server” permission can add it to their server.',
  'Örnek: Zar atar ve seçim yapar. !zar, !seç': 'Example: Rolls dice and makes choices. !roll, !choose',
  'Dizinde görünür. Komutları “!komut” diye yazarsan kartta ayrıca listelenir.':
    'Shown in the directory. Commands written as “!command” are also listed on the card.',
  'Hızlı başlangıç': 'Quick start',
  'Botu bir sunucuya ekle': 'Add the bot to a server',
  'Bot en az bir sunucuda.': 'The bot is in at least one server.',
  'Yukarıdaki “Sunucuya ekle” ile. Bot yalnızca bulunduğu sunucuların mesajlarını görür.':
    'With “Add to server” above. A bot sees only the messages of servers that it is in.',
  'Node.js’i kur (bir kez)': 'Install Node.js (once)',
  'Botu çalıştıran program. LTS sürümünü indirip kur; kurduktan sonra açık terminalleri kapatıp yeniden aç.':
    'The program that runs the bot. Download and install the LTS version, then close open terminals and open them again.',
  'Node.js’i indir': 'Download Node.js',
  'Kurulu mu? Terminalde {cmd} yaz: v22 ya da üstü görünmeli.':
    'Already installed? Type {cmd} in a terminal: it should show v22 or later.',
  'Örnek kodu indir': 'Download the example',
  'Tek dosya, ek paket yok. !ping, !zar, !sec ve !yardim komutlarıyla gelir; yenisini eklemek bir satır.':
    'One file, no packages. It knows !ping, !zar, !sec and !yardim; adding a command takes one line.',
  'bot.mjs indir': 'Download bot.mjs',
  'Terminalde başlat': 'Start it in a terminal',
  'bot.mjs’in olduğu klasörü (genelde İndirilenler) aç, boş bir yere Shift + sağ tık → “Terminalde aç”, sonra bu komutu yapıştır:':
    'Open the folder with bot.mjs (usually Downloads), press Shift and right-click an empty spot → “Open in Terminal”, then paste this command:',
  'bot.mjs’in olduğu klasörde bir terminal aç ve bu komutu yapıştır:':
    'Open a terminal in the folder with bot.mjs and paste this command:',
  'Komutu kopyala': 'Copy the command',
  Komut: 'Command',
  'Bot bağlandı. Bir metin kanalına !yardim yazıp dene.':
    'The bot is connected. Try it: write !yardim in a text channel.',
  'Komut jetonunu içeriyor. Bot bağlanınca burası kendiliğinden güncellenir.':
    'The command contains your token. This updates by itself once the bot connects.',
  '{token} yerine jetonunu yaz. Jetonu kaybettiysen aşağıdan yenile.':
    'Replace {token} with your token. If you lost it, renew it below.',
  '“node tanınmıyor” hatası: Node.js kurulu değil ya da kurduktan sonra terminal yeniden açılmadı. “Cannot find module”: terminal bot.mjs’in klasöründe değil.':
    '“node is not recognized”: Node.js isn’t installed, or the terminal wasn’t opened again afterwards. “Cannot find module”: the terminal isn’t in the folder with bot.mjs.',
  '<jeton>': '<token>',
  '<kanal>': '<channel>',
  '<mesaj>': '<message>',
  '<emoji>': '<emoji>',
  '<sunucu>': '<server>',
  'Kimlik doğrulama': 'Authentication',
  'Canlı olaylar': 'Live events',
  'Mesajları oku': 'Read messages',
  'Sunucu ayrıntısı': 'Server details',
  '{name}: kopyala': '{name}: copy',
  'bot api|Mesaj gönder': 'Send a message',
};
