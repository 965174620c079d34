/** Texts of `renderer/community/channels`: the settings of channels and categories. */
export const channelSettings = {
  Kategori: 'Category',
  'Kategori güncellendi': 'Category updated',
  'Kategori güncellenemedi.': 'Couldn’t update the category.',
  'Kanalları gruplar. Kanalları listede sürükleyerek kategoriye taşıyabilir, başlığına tıklayarak daraltabilirsin.':
    'Groups channels. Drag channels into it in the list, and click its title to collapse it.',
  'İçindeki kanallar kategorisiz kalır.': 'The channels in it are left without a category.',

  'Kanal konusu': 'Channel topic',
  'En çok {n} karakter.': 'At most {n} characters.',
  'Kanal başlığında görünür; tıklayan tamamını okur. Markdown kullanılabilir.':
    'Shown at the top of the channel; a click shows all of it. Markdown works.',
  'Bu kanal ne için? Ör. Akşam oyunları, herkes gelebilir.':
    'What is this channel for? E.g. Games in the evening, everyone is welcome.',
  'Bu kanal ne için? Ör. Duyurular ve haberler.': 'What is this channel for? E.g. Announcements and news.',
  'Yavaş mod': 'Slow mode',
  'Kanal güncellendi': 'Channel updated',
  'Kanal güncellenemedi.': 'Couldn’t update the channel.',
  'Kanaldakilerin bağlantısı kesilir.': 'Everyone in the channel is disconnected.',
  'Gönderileriyle birlikte kalıcı olarak silinir.': 'Deleted for good, with its posts.',
  'Mesajlarıyla birlikte kalıcı olarak silinir.': 'Deleted for good, with its messages.',
  'Kanaldaki herkesin bağlantısı kesilir. Bu geri alınamaz.':
    'Everyone in the channel is disconnected. This can’t be undone.',

  'Ses kalitesi': 'Voice quality',
  'Konuşanların mikrofon bit hızı': 'Bitrate of everyone’s microphone',
  'Düşük: zayıf bağlantılarda kesintiyi azaltır, ses biraz boğuklaşır.':
    'Low: fewer dropouts on weak connections, voices sound a little muffled.',
  'Konuşma için yeterli, bant genişliğinden tasarruf eder.': 'Enough for talking, saves bandwidth.',
  'Önerilen: konuşmada fark edilmeyecek kadar temiz.': 'Recommended: so clear that speech sounds untouched.',
  'Daha geniş ses: enstrüman ve müzik için. Bant genişliği artar.':
    'Fuller sound: for instruments and music. Takes more bandwidth.',
  'En yüksek: müzik dinlenen kanallar için. Zayıf bağlantıda kesinti yapabilir.':
    'Highest: for channels where people listen to music. May drop out on weak connections.',
  'Kanaldaki herkesin mikrofonuna hemen uygulanır. Hi-Fi modunu açanlar kendi ayarıyla gönderir.':
    'Applies to every microphone in the channel at once. People with Hi-Fi mode on keep their own setting.',

  'Gönderi etiketleri': 'Post tags',
  'Gönderi açan kişi en çok 5 etiket seçer; forumda etikete göre süzülür. Silinen etiket gönderilerden de kalkar.':
    'People choose up to 5 tags when they open a post; the forum can be filtered by them. Deleting a tag also removes it from its posts.',
  'Etiketler yüklenemedi.': 'Couldn’t load the tags.',
  'Henüz etiket yok.': 'No tags yet.',
  '{n}. etiketin adı': 'Name of tag {n}',
  'Etiket adı': 'Tag name',
  'Etiketi sil': 'Delete tag',
  'Etiket ekle': 'Add tag',
  'Etiketleri kaydet': 'Save tags',
  'Her etiketin bir adı olmalı.': 'Every tag needs a name.',
  'Etiketler kaydedildi': 'Tags saved',
  'Etiketler kaydedilemedi.': 'Couldn’t save the tags.',
  '{n}. etiketin emojisi: {emoji}. Değiştir': 'Emoji of tag {n}: {emoji}. Change',
  '{n}. etiket için emoji seç': 'Choose an emoji for tag {n}',

  'Kategori izinleri içindeki bütün kanallara kopyalanır; kategoride açılan yeni kanallar da bunları alır. Sahip ve Yönetici her kanalı görür.':
    'A category’s permissions are copied to all channels in it, and new channels get them too. The owner and administrators see every channel.',
  'Kanal izinleri, rol izinlerinin üstüne yazılır: önce @everyone, sonra rollerin, en son üyeye özel izinler uygulanır. Sahip ve Yönetici her kanalı görür.':
    'Channel permissions override those of the roles: first for @everyone, then for roles, and last for individual members. The owner and administrators see every channel.',
  'Açıksa kategoriyi ve içindeki bütün kanalları yalnızca aşağıda seçtiğin roller ve üyeler görür. Diğerleri için listede hiç görünmez.':
    'When on, only the roles and members you choose below see the category and all channels in it. Nobody else finds them in the list.',
  'Açıksa kanalı yalnızca aşağıda seçtiğin roller ve üyeler görür ve kanala katılabilir. Diğerleri için kanal listede hiç görünmez.':
    'When on, only the roles and members you choose below see the channel and can join it. Nobody else finds it in the list.',
  'Açıksa kanalı yalnızca aşağıda seçtiğin roller ve üyeler görür. Diğerleri için kanal listede hiç görünmez.':
    'When on, only the roles and members you choose below see the channel. Nobody else finds it in the list.',
  'Kimler erişebilir?': 'Who has access?',
  'Rol ya da üye ekle': 'Add role or member',
  '{name}: erişimi kaldır': '{name}: remove access',
  'Henüz kimse eklenmedi: şu an yalnızca sunucu sahibi ve yöneticiler görebilir.':
    'Nobody added yet: right now only the server’s owner and administrators can see it.',
  'İzin hedefleri': 'Permission targets',
  'Roller ve üyeler': 'Roles and members',
  'Rol ya da üye ara': 'Search roles and members',
  'Eşleşen rol ya da üye yok': 'No roles or members match',
  '{def} (/) seçiliyse izin, sunucudaki rol izinlerinden gelir.':
    'With {def} (/) the permission comes from the roles in the server.',
  'Kategori izinleri kaydedildi; içindeki kanallara da uygulandı':
    'Category permissions saved, also for the channels in it',
  'Kanal izinleri kaydedildi': 'Channel permissions saved',
  'İzinler kaydedilemedi.': 'Couldn’t save the permissions.',
};
