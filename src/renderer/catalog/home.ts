/** Texts of the home view (`renderer/messaging/home` and `friends`) and of calls (`renderer/voice/calls`). */
export const home = {
  'Ana sayfa': 'Home',
  'Sohbet bul ya da başlat': 'Find a conversation',
  '{n} gelen arkadaşlık isteği': { one: '{n} friend request', other: '{n} friend requests' },
  'Özel mesajlar': 'Direct messages',
  'Özel mesaj başlat': 'Start a direct message',
  'Sohbet listesinin genişliği': 'Width of the conversation list',
  'Bir arkadaşına yaz ya da grup kur: sağdaki artı.':
    'Write to a friend or make a group with the plus on the right.',
  'Henüz bir sunucun yok': 'You have no servers yet',
  'Arkadaşlarınla konuşmak için bir sunucu kur ya da davet bağlantısıyla katıl.':
    'Create a server to talk with your friends, or join one with an invite link.',
  'Sunucu kur ya da katıl': 'Create or join a server',

  // A conversation
  Aramada: 'In a call',
  'Özel mesajı kapat': 'Close conversation',
  'Aramaya katıl': 'Join the call',
  'Sesli arama başlat': 'Start a voice call',
  Engellendi: 'Blocked',
  'Kullanıcı profilini gizle': 'Hide profile',
  'Kullanıcı profilini göster': 'Show profile',
  'Profilin tamamını görüntüle': 'View full profile',

  // Groups
  'Grubu yeniden adlandır': 'Rename group',
  'Grup adı': 'Group name',
  'Grup adı değiştirilemedi.': 'Couldn’t change the group’s name.',
  'Gruba kişi ekle': 'Add people to the group',
  'Grup üyeleri': 'Group members',
  'Üyeler — {n}': 'Members — {n}',
  'Grup sahibi': 'Group owner',
  'Gruptan çıkar': 'Remove from group',
  'Çıkarılamadı.': 'Couldn’t remove them.',
  'Kişi ekle': 'Add people',
  'Gruptan ayrıl': 'Leave group',
  '{name} grubundan ayrılsın mı?': 'Leave {name}?',
  'Yeniden katılmak için gruptan biri seni eklemeli.': 'To come back, somebody in the group has to add you.',

  // Choosing friends
  'Özel mesaj': 'Direct message',
  'En çok {n} kişi daha eklenebilir.': {
    one: 'At most {n} more person can be added.',
    other: 'At most {n} more people can be added.',
  },
  'Bir arkadaş seç ya da birden çok seçip grup kur (en çok 10 kişi, sen dahil).':
    'Choose a friend, or several to make a group (at most 10 people, you included).',
  'Gruba ekle': 'Add to group',
  'Grup oluştur': 'Create group',
  'Olmadı, tekrar dene.': 'That didn’t work, try again.',
  'Arkadaşlarında ara': 'Search your friends',
  'Bu adla arkadaşın yok.': 'You have no friends with this name.',
  'Önce arkadaş eklemen gerekiyor.': 'Add a friend first.',

  // Strangers who write
  'Mesaj istekleri': 'Message requests',
  'Mesaj isteği': 'Message request',
  'Kabul et': 'Accept',
  'Yok say': 'Ignore',
  '{name} sana mesaj göndermek istiyor': '{name} wants to send you a message',
  'Arkadaşın değil. Kabul edene kadar bildirim almazsın; yanıt yazmak da isteği kabul eder.':
    'Not a friend of yours. You get no notifications until you accept; answering accepts too.',

  // Friends
  'Arkadaş listesi': 'Friend list',
  'Tüm arkadaşlar': 'All friends',
  Beklemede: 'Pending',
  'Bekleyen istekler': 'Pending requests',
  Engellenen: 'Blocked',
  'Arkadaşlarda ara': 'Search friends',
  'Engellenenlerde ara': 'Search blocked people',
  'Gelen arkadaşlık isteği': 'Incoming friend request',
  'Giden arkadaşlık isteği': 'Outgoing friend request',
  'Ekranını paylaşıyor': 'Sharing their screen',
  'Sesli sohbette': 'In voice chat',
  Reddet: 'Decline',
  'Daha fazla': 'More',
  'Bu adla kimse yok': 'Nobody with this name',
  'Yazımı kontrol et ya da başka bir ad dene.': 'Check the spelling or try another name.',
  'Arkadaşların uygulamayı açınca burada görünür.': 'Your friends appear here when they open the app.',
  'Bekleyen istek yok': 'No pending requests',
  'Gelen ve gönderdiğin arkadaşlık istekleri burada bekler.':
    'Friend requests that you have received or sent wait here.',
  'Henüz arkadaşın yok': 'You have no friends here yet',
  'Kullanıcı adı ve etiketiyle arkadaş ekleyebilirsin.': 'Add friends by their username and tag.',

  // Adding a friend
  'Kullanıcı adı ve etiketiyle ekleyebilirsin. Örneğin: oyuncu#4821':
    'Add them by their username and tag. For example: player#4821',
  'kullanıcıadı#1234': 'username#1234',
  'Kullanıcı adı ve etiket': 'Username and tag',
  'Arkadaşlık isteği gönder': 'Send friend request',
  '{name} ile artık arkadaşsınız.': 'You and {name} are friends now.',
  '{name} adlı kişiye istek gönderildi. Kabul edince arkadaş listende görünür.':
    'Request sent to {name}. Once they accept, they appear in your friend list.',
  'Seni eklemeleri için': 'So that others can add you',
  '{handle} panoya kopyalandı.': '{handle} was copied.',

  // What friends are doing
  'Şu an aktif': 'Active now',
  'Şu an sessiz': 'Quiet right now',
  'Bir arkadaşın oyuna, bir ses kanalına girince ya da müzik açınca burada görünür.':
    'When a friend plays a game, joins a voice channel or listens to music, you see it here.',
  '{name} yayınını izle': 'Watch {name}’s stream',
  'Bu kanaldasın': 'You are here',
  'Kanala katıl': 'Join channel',
  'Bu sunucuda değilsin.': 'You aren’t in this server.',

  // Blocked people
  'Engellendi · {date}': 'Blocked · {date}',
  '{name} engelini kaldır': 'Unblock {name}',
  'Kaldırılıyor…': 'Unblocking…',
  'Engellediğin kimse yok': 'You haven’t blocked anybody',
  'Bir kişiye sağ tıklayıp “Engelle” dersen burada görünür. Engeli buradan kaldırabilirsin.':
    'Right-click somebody and choose “Block”, and they appear here. You can unblock them here.',
  'Engellediğin kişi sana özel mesaj ve arkadaşlık isteği gönderemez; sunucudaki mesajları katlanır, bahsetmeleri bildirim göndermez. Engellendiği kendisine söylenmez.':
    'People you block can’t send you direct messages or friend requests; their messages in servers are collapsed, and their mentions don’t notify you. They won’t be notified.',
  'Engellediklerimi seste sustur': 'In voice, mute people I have blocked',
  'Aynı ses kanalındaysanız sesi ve ses efektleri yalnızca sende kapalı olur. Kişi kanalda görünmeye devam eder.':
    'When you are in the same voice channel, their voice and sound effects are off for you alone. You still see them in the channel.',
  'Engellenen kişiler': 'Blocked people',
  'Engellenen kişiler — {n}': 'Blocked people — {n}',

  // Calls
  'arama|Arama': 'Call',
  'arama|Aranıyor…': 'Ringing…',
  'arama|Aç': 'Answer',
  'Seni arıyor…': 'Is calling you…',
  Aramadasın: 'You are in the call',
  'Arama sürüyor': 'The call is in progress',
  '{name} arıyor': '{name} is calling',
  '{name} grubunda arıyor': 'Is calling in {name}',
  '{name}: yayını kapat': '{name}: stop watching',
  'Kendi yayınını önizle': 'Preview your own stream',
  'Kamerayı kapat': 'Turn camera off',
  Kamera: 'Camera',
  'Paylaşımı durdur': 'Stop sharing',
  Ekran: 'Screen',
} as const;
