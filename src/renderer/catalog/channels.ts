/** Texts of `renderer/shell/channels`. */
export const channels = {
  Kanallar: 'Channels',
  Kaydet: 'Save',
  Üyeler: 'Members',
  '{online} çevrimiçi, {n} üye': {
    one: '{online} online, {n} member',
    other: '{online} online, {n} members',
  },
  Kurallar: 'Rules',
  Favoriler: 'Favourites',
  '{n} okunmamış mesaj': { one: '{n} unread message', other: '{n} unread messages' },
  'Kanal konusunun tamamı': 'The whole channel topic',
  'Kanal konusu:': 'Channel topic:',
  'Durumunu değiştir': 'Change your status',
  'Kullanıcı ayarları': 'User settings',

  // The server's menu
  'Sunucu sessizde': 'Server is muted',
  'Sunucu kuralları': 'Server rules',
  'Kanal oluştur': 'Create channel',
  'Kategori oluştur': 'Create category',
  'Etkinlik oluştur': 'Create event',

  // Filters
  'Sessizdeki kanalları gizle': 'Hide muted channels',
  'Yalnızca okunmamışlar': 'Unread only',
  '{n} kanal gizli': { one: '{n} channel hidden', other: '{n} channels hidden' },
  'Süzgeç açık': 'Filter on',
  'Hepsini göster': 'Show all',
  'Kanal listesi: favoriler ve süzgeçler': 'Channel list: favourites and filters',

  // Categories
  'Özel kategori': 'Private category',
  '{name}: kanal oluştur': '{name}: create channel',
  Genişlet: 'Expand',
  Daralt: 'Collapse',
  'Bütün kategorileri daralt': 'Collapse all categories',
  'Kategoriyi düzenle': 'Edit category',
  'Kategori izinleri': 'Category permissions',
  'Kategoriyi sil': 'Delete category',
  '{name} kategorisi silinsin mi?': 'Delete the category {name}?',
  'İçindeki kanallar silinmez; kategorisiz olarak listenin başına geçer.':
    'Its channels aren’t deleted; they move to the top of the list without a category.',

  // Channels
  'Özel kanal': 'Private channel',
  'Kanal sessizde': 'Channel is muted',
  'Sohbeti aç': 'Open chat',
  '{name}: sohbeti aç': '{name}: open chat',
  'Kanal durumunu ayarla': 'Set channel status',
  'Favorilere ekle': 'Add to favourites',
  'Favorilerden çıkar': 'Remove from favourites',
  'En çok {n} favori kanal olabilir': 'You can have at most {n} favourite channels',
  'Kanalı sessize al': 'Mute channel',
  'Kanal ayarları': 'Channel settings',
  '{name}: kanal ayarları': '{name}: channel settings',
  'İzinleri düzenle': 'Edit permissions',
  'Yukarı taşı': 'Move up',
  'Aşağı taşı': 'Move down',
  'Kanalı sil': 'Delete channel',
  '{name} silinsin mi?': 'Delete {name}?',
  'Kanaldaki herkesin bağlantısı kesilir, sohbetindeki mesajlar da silinir. Bu geri alınamaz.':
    'Everyone in the channel is disconnected, and the messages of its chat are deleted too. This can’t be undone.',
  'Bütün gönderiler ve yanıtları da silinir. Bu geri alınamaz.':
    'All posts and their replies are deleted too. This can’t be undone.',
  'Kanaldaki bütün mesajlar da silinir. Bu geri alınamaz.':
    'All messages in the channel are deleted too. This can’t be undone.',
  'Kanal kimliğini kopyala': 'Copy channel ID',
  Bildirimler: 'Notifications',
  'Sunucu varsayılanı': 'Server default',
  'Tüm mesajlar': 'All messages',
  'Yalnızca @bahsetmeler': 'Only @mentions',
  Hiçbiri: 'None',

  // Dragging
  'Buraya taşı': 'Move here',
  'Bu kategoriye bırak': 'Drop into this category',
  'Kategorisiz bırak': 'Drop without a category',
  'Sıralama kaydedilemedi.': 'Couldn’t save the order.',
  '{name} artık özel': '{name} is private now',
  'Kategorinin izinlerini aldı: onu artık yalnızca kategoriye erişimi olanlar görür.':
    'It took the category’s permissions: only those with access to the category see it now.',
  '{name} kendi izinlerini korudu': '{name} kept its own permissions',
  'Şu an görebilenler: {list}': 'Who can see it now: {list}',
  herkes: 'everyone',
  'yalnızca sunucu sahibi ve yöneticiler': 'only the server’s owner and administrators',
  Taşınamadı: 'Couldn’t move them',
  '{name} taşınamadı': 'Couldn’t move {name}',
  'Uygulaması güncel olmayabilir. KORVA’yı güncelleyince taşınabilir.':
    'Their app may be out of date. They can be moved once KORVA is updated.',
  'Kanal listesinin genişliği': 'Width of the channel list',
  '{n} piksel': { one: '{n} pixel', other: '{n} pixels' },
  'Sürükle: genişlik · Çift tıkla: varsayılan': 'Drag: width · Double-click: default',

  // People in voice
  'Bu ses kanalına bağlanma iznin yok': 'You don’t have permission to join this voice channel',
  'Bağlanma izni yok': 'No permission to connect',
  'Senin için susturuldu': 'Muted for you',
  'AFK kanalında: konuşamaz': 'In the AFK channel: can’t speak',
  'AFK kanalında: ses kapalı': 'In the AFK channel: no sound',
  'Sunucuda susturuldu': 'Muted in the server',
  'Bu kanalda konuşma izni yok': 'No permission to speak in this channel',
  'Mikrofonu kapalı': 'Microphone off',
  'Sunucuda sağırlaştırıldı': 'Deafened in the server',
  Sağırlaştırılmış: 'Deafened',
  'Bağlantın dalgalı: sesin diğerlerine gecikmeli gidiyor':
    'Your connection is unsteady: others hear you with a delay',
  'Bağlantısı dalgalı: sesi gecikmeli gelebilir': 'Unsteady connection: their voice may arrive late',
  'Kamerası açık': 'Camera on',
  CANLI: 'LIVE',
  '{n} kişi izliyor': { one: '{n} person watching', other: '{n} people watching' },
  '{n} izliyor': '{n} watching',
  İzliyorsun: 'You are watching',
  'Senin yayının': 'Your stream',
  'Yayını izle': 'Watch stream',
  Önizle: 'Preview',
  İzle: 'Watch',
  'İzlemeyi bırak': 'Stop watching',
  'Katıl ve izle': 'Join and watch',

  // The status of a voice channel
  'Kanal durumu': 'Channel status',
  'Kanal durumu: {status}': 'Channel status: {status}',
  'Kanal durumu: {status}. Düzenle': 'Channel status: {status}. Edit',
  'Kanaldakilerin ne yaptığını herkes kanal listesinde görür. Kanal boşalınca durum silinir.':
    'Everyone sees in the channel list what you are up to. The status goes when the channel empties.',
  'Ne yapıyorsunuz? Ör. Valorant ranked': 'What are you up to? E.g. Valorant ranked',
  Öneriler: 'Suggestions',
  'Film gecesi': 'Film night',
  'Müzik dinliyoruz': 'Listening to music',
  'Ders çalışıyoruz': 'Studying',
  Temizle: 'Clear',
  'Emoji seç': 'Choose an emoji',
  'Değiştir · sağ tık ya da Sil: kaldır': 'Change · right click or Delete: remove',
  'Emoji: {emoji}. Değiştir': 'Emoji: {emoji}. Change',
  'Kanal durumunda yalnızca standart emoji kullanılabilir':
    'Only standard emoji can be used in a channel status',
  'Durum kaydedilemedi.': 'Couldn’t save the status.',

  'İzliyor: {names}': 'Watching: {names}',
  '{list} ve {n} kişi daha': '{list} and {n} more',
} as const;
