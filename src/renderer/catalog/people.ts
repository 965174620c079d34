/** Texts of `renderer/core/people`: friends, blocking, conversations. */
export const people = {
  'Silinmiş bot': 'Deleted bot',
  'Engelleniyor…': 'Blocking…',
  'İstek kaldırılamadı.': 'Couldn’t remove the request.',
  '{name} arkadaşlıktan çıkarılsın mı?': 'Remove {name} from your friends?',
  'Yeniden arkadaş olmak için yeni bir istek gerekir.': 'It will take a new request to become friends again.',
  '{name} engellensin mi?': 'Block {name}?',
  'Sana özel mesaj ve arkadaşlık isteği gönderemez. Sunucudaki mesajları gizlenir; arkadaşsanız arkadaşlıktan da çıkar. Engellendiği kendisine bildirilmez.':
    'They can’t send you direct messages or friend requests. Their messages in servers are hidden; if you are friends, that ends too. They won’t be notified.',
  '{name} engellendi': '{name} is blocked',
  '{name} adlı kişinin engeli kaldırıldı': '{name} is no longer blocked',
  'Engel kaldırılamadı.': 'Couldn’t unblock them.',

  'Özel mesaj açılamadı.': 'Couldn’t open the conversation.',
  'İstek kabul edilemedi.': 'Couldn’t accept the request.',
  '{name} isteği yok sayıldı': 'Request from {name} ignored',
  'İstek yok sayılamadı.': 'Couldn’t ignore the request.',
} as const;
