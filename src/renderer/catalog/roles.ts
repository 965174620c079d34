/** Texts of `renderer/community/roles` and `renderer/community/members`. */
export const roles = {
  'Roller üstten alta sıralanır: üstteki rol alttakileri yönetebilir. Üyenin adı, renkli en üst rolünün renginde görünür. Yeni roller en alta eklenir; ok tuşlarıyla yükselt.':
    'Roles are sorted by rank: a role can manage those below it. A member’s name has the colour of their highest coloured role. New roles are added at the bottom; raise them with the arrows.',
  'Rol oluştur': 'Create role',
  'Rol oluşturulamadı.': 'Couldn’t create the role.',
  'Rol taşınamadı.': 'Couldn’t move the role.',
  '{name} rolünü yükselt': 'Raise {name}',
  '{name} rolünü indir': 'Lower {name}',

  // What new roles begin with
  'Şablondan başla': 'Start from a template',
  'Boş rol': 'Blank role',
  'İzni yok; kendin ayarlarsın': 'No permissions; you set them yourself',
  'yeni rol': 'new role',
  Moderatör: 'Moderator',
  'Atar, yasaklar, zaman aşımı uygular, mesaj siler': 'Kicks, bans, times out, deletes messages',
  'Yazar, konuşur, yayın açar, davet eder': 'Writes, talks, streams, invites',
  Misafir: 'Guest',
  'Yalnızca okur ve sesi dinler': 'Only reads and listens',

  // The editor
  'Rolü düzenle — {role}': 'Edit role — {role}',
  rol: 'role',
  'Rolü kopyala': 'Duplicate role',
  'Rolü sil': 'Delete role',
  '“{name}” rolü silinsin mi?': 'Delete the role “{name}”?',
  '{n} üyeden bu rol kaldırılır. Bu geri alınamaz.': {
    one: '{n} member loses this role. This can’t be undone.',
    other: '{n} members lose this role. This can’t be undone.',
  },
  'Bu geri alınamaz.': 'This can’t be undone.',
  '“{name}” rolü silindi': 'The role “{name}” was deleted',
  'Değişikliklerin kaydedilmemişti.': 'Your changes weren’t saved.',
  'Rol bölümleri': 'Sections of the role',
  'rol|Görünüm': 'Display',
  İzinler: 'Permissions',
  'Üyeler ({n})': 'Members ({n})',
  'Bu rol senin en üst rolünle aynı ya da daha üstte; düzenleyemezsin.':
    'This role is at or above your highest role; you can’t edit it.',
  'Rol kaydedildi': 'Role saved',
  'Rol kaydedilemedi.': 'Couldn’t save the role.',

  // How a role looks
  'Rol adı': 'Role name',
  'Rol rengi': 'Role colour',
  'Üyelerin adı, renkli en üst rolünün renginde görünür.':
    'Members’ names have the colour of their highest coloured role.',
  'Hazır renkler': 'Ready-made colours',
  Renksiz: 'No colour',
  'Özel renk (#RRGGBB)': 'Custom colour (#RRGGBB)',
  'İki renkli ad (gradyan)': 'Two-coloured name (gradient)',
  'İki renkli ad': 'Two-coloured name',
  'İkinci renk': 'Second colour',
  'Ad soldan sağa ikinci renge akar.': 'The name flows into the second colour from left to right.',
  'Önce bir rol rengi seç.': 'Choose a role colour first.',
  '“Adları rol renginde göster” kapalı olanlar adı düz görür.':
    'People with “Show names in their role colour” off see plain names.',
  Rol: 'Role',
  'bugün 21:40': 'Today at 21:40',
  'Yeni rengim nasıl görünüyor?': 'How does my new colour look?',
  'Rol simgesi': 'Role icon',
  'Üyenin adının yanında görünür (simgesi olan en üst rolünün).':
    'Shown beside the member’s name (of their highest role that has one).',
  'Rol simgesi: {icon}': 'Role icon: {icon}',
  'Rol simgesi seç': 'Choose a role icon',
  'Simgeyi değiştir': 'Change icon',
  'Simge seç': 'Choose icon',
  Görüntüleme: 'Listing',
  'Rol üyelerini çevrimiçi üyelerden ayrı göster': 'Show members of this role separately from online members',
  'Bu roldeki çevrimiçi üyeler üye listesinde kendi başlığı altında listelenir. Bir üye yalnızca bir kez görünür: bu ayarı açık en üstteki rolünün altında.':
    'Online members with this role have a heading of their own in the member list. A member appears only once: under their highest role with this setting on.',
  'Üye listesinde ayrı göster': 'Show separately in the member list',
  'Herkes bu rolden bahsedebilsin': 'Let everyone mention this role',
  'Mesajda “@{role}” yazılınca bu roldeki herkes bildirim alır. Yazarken “@” ile önerilir.':
    'Writing “@{role}” in a message notifies everybody with this role. It is suggested after “@”.',
  Bahsedilebilir: 'Can be mentioned',

  // What a role allows
  '{everyone} sunucudaki herkestir. Burada verdiğin izinler bütün üyeler için geçerli; diğer roller bunlara ekleme yapar.':
    '{everyone} is everybody in the server. What you allow here applies to all members; other roles add to it.',
  'İzinlerde ara': 'Search permissions',
  'İzinleri temizle': 'Clear permissions',
  'Sende olmayan bir izni veremezsin.': 'You can’t give a permission that you don’t have.',
  '“{q}” ile eşleşen izin yok.': 'No permissions match “{q}”.',

  // What somebody with only this role sees
  'Rolü olmayan biri {n} kanaldan {visible} tanesini görür (yalnızca @everyone izinleri). Kaydetmediğin izin değişiklikleri de burada hesaplanır.':
    {
      one: 'Somebody without a role sees {visible} of {n} channel (only the permissions of @everyone). Permission changes that you haven’t saved count here too.',
      other:
        'Somebody without a role sees {visible} of {n} channels (only the permissions of @everyone). Permission changes that you haven’t saved count here too.',
    },
  'Yalnızca {role} rolü olan biri {n} kanaldan {visible} tanesini görür (@everyone izinleri dahil). Kaydetmediğin izin değişiklikleri de burada hesaplanır.':
    {
      one: 'Somebody with only the role {role} sees {visible} of {n} channel (with the permissions of @everyone). Permission changes that you haven’t saved count here too.',
      other:
        'Somebody with only the role {role} sees {visible} of {n} channels (with the permissions of @everyone). Permission changes that you haven’t saved count here too.',
    },
  Göremez: 'Can’t see',
  Görür: 'Sees it',
  Yazabilir: 'Can write',
  'Yalnızca okur': 'Only reads',
  Konuşabilir: 'Can talk',
  'Yalnızca dinler': 'Only listens',
  Katılamaz: 'Can’t join',
  'Yayın açabilir': 'Can stream',

  // Members and their roles
  'Rol vermek için “+”, almak için rolün üzerindeki “×”; zaman aşımı, atma ve yasak “⋮” menüsünde. Yalnızca kendi en üst rolünün altındaki roller ve üyeler yönetilebilir.':
    'Give a role with “+”, remove one with the “×” on it; timeouts, kicks and bans are in the “⋮” menu. Only roles and members below your own highest role can be managed.',
  'Üye ara': 'Search members',
  'Ad ya da kullanıcı adı ara': 'Search by name or username',
  'Eşleşen üye yok.': 'No members match.',
  'Bu rolde henüz kimse yok.': 'Nobody has this role yet.',
  'Üye ekle': 'Add member',
  'Rolü al': 'Remove role',
  '{name}: rolü al': 'Remove the role from {name}',
  '{name} rolünü al': 'Remove the role {name}',
  'Rol değiştirilemedi.': 'Couldn’t change the role.',
  Sahip: 'Owner',
  'üye durumu|Zaman aşımı': 'Timed out',
  Moderasyon: 'Moderation',
};
