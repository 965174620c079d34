/** Texts of `renderer/core/notices`. */
export const notices = {
  'Dosya 1 MB’tan büyük.': 'The file is larger than 1 MB.',
  'Bu bir ses dosyası değil.': 'This isn’t an audio file.',
  'Dosya okunamadı. MP3, OGG, WAV ya da M4A dene.': 'Couldn’t read the file. Try MP3, OGG, WAV or M4A.',
  'Ses {max} saniyeden uzun ({sec} sn).': 'The sound is longer than {max} seconds ({sec} s).',
  'Ses kaydedilemedi (depolama kapalı ya da dolu).': 'Couldn’t save the sound (storage is off or full).',
  'Sen açana kadar sessizde': 'Muted until you unmute it',
  'Sessizde · bitiş {time}': 'Muted · until {time}',
  'Sessizde · bitiş yarın {time}': 'Muted · until tomorrow {time}',

  'Okunmamış mesajlar var': 'There are unread messages',
  '{n} yeni mesaj': { one: '{n} new message', other: '{n} new messages' },
  'Gelen arama': 'Incoming call',
  'Yeni mesaj': 'New message',
  '{author}: yeni mesaj': '{author}: new message',
  '(sürpriz)': '(spoiler)',
  'Mesaj gönderdi': 'Sent a message',
  '{name} sunucuya katıldı': '{name} joined the server',
  'Bir görsel gönderdi': 'Sent an image',
  '{n} görsel gönderdi': { one: 'Sent {n} image', other: 'Sent {n} images' },
  'Dosya gönderdi: {name}': 'Sent a file: {name}',
  '{n} dosya gönderdi': { one: 'Sent {n} file', other: 'Sent {n} files' },
} as const;
