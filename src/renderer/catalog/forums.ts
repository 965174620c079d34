/** Texts of `renderer/core/forums` and `renderer/messaging/forums`. */
export const forums = {
  'Gönderiler yüklenemedi.': 'Couldn’t load the posts.',

  // The list
  'Yeni gönderi': 'New post',
  Sırala: 'Sort',
  'Son etkinliğe göre': 'Latest activity',
  'Açılış tarihine göre': 'Newest post',
  'Etikete göre süz': 'Filter by tag',
  Gönderiler: 'Posts',
  'Gönderiler yükleniyor': 'Loading posts',
  'Gönderiler yüklenemedi': 'Couldn’t load the posts',
  'Henüz gönderi yok': 'No posts yet',
  'Bu etikette gönderi yok': 'No posts with this tag',
  'Başka bir etiket seç ya da süzgeci kaldır.': 'Pick another tag or clear the filter.',
  'İlk konuyu sen aç: her gönderinin kendi yanıtları olur, sohbet karışmaz.':
    'Start the first topic: every post has its own replies, so conversations don’t mix.',
  'Bir gönderi açıldığında burada görünür.': 'Posts show up here once somebody starts one.',

  // A post in it
  Yeni: 'New',
  'forum|Kapalı': 'Closed',
  'Silinmiş hesap': 'Deleted account',
  '{n} yanıt': { one: '{n} reply', other: '{n} replies' },
  'Yanıt yok': 'No replies',
  şimdi: 'now',
  '{n} gün önce': { one: '{n} day ago', other: '{n} days ago' },

  // A new one
  Başlık: 'Title',
  'İlk mesaj': 'First message',
  'Ne sormak ya da paylaşmak istiyorsun?': 'What do you want to ask or share?',
  'Etiketler (en çok 5)': 'Tags (at most 5)',
  Etiketler: 'Tags',
  'En çok 5 etiket': 'At most 5 tags',
  'Ctrl+Enter ile gönder': 'Ctrl+Enter to post',
  'Gönderiyi aç': 'Post',
  'Gönderi açılamadı.': 'Couldn’t create the post.',

  // An open post
  '#{name} forumuna dön': 'Back to #{name}',
  'Foruma dön': 'Back to the forum',
  'Gönderi seçenekleri': 'Post options',
  Kilitle: 'Lock',
  'Kilidi aç': 'Unlock',
  'Yalnızca yöneticiler yazabilir.': 'Only moderators can write.',
  'Gönderiyi kapat': 'Close post',
  'Yeniden aç': 'Reopen',
  'Konu bitti; yeni yanıt alınmaz.': 'The topic is done; no new replies.',
  'Gönderiyi sil': 'Delete post',
  '“{title}” silinsin mi?': 'Delete “{title}”?',
  'Gönderi bütün yanıtlarıyla birlikte silinir. Bu geri alınamaz.':
    'The post is deleted with all its replies. This can’t be undone.',
  'Gönderi güncellenemedi.': 'Couldn’t update the post.',
  'Bu gönderi kilitli: yalnızca yöneticiler yazabilir.': 'This post is locked: only moderators can write.',
};
