/** Texts of `renderer/voice/soundboard`. */
export const soundboard = {
  'Ses efekti düzeyi': 'Soundboard volume',
  'Ses efektlerinin düzeyi (yalnızca sende)': 'How loud sounds are (only for you)',
  'Ses efektleri alınamadı.': 'Couldn’t load the sounds.',
  'Henüz ses efekti yok': 'No sounds yet',
  'Kısa bir ses yükle (en çok 15 saniye): kanaldaki herkes tek tıkla duyar.':
    'Upload a short sound (at most 15 seconds): everybody in the channel hears it with one click.',
  'Sunucuyu yönetenler ses efekti ekleyebilir.': 'Those who manage the server can add sounds.',
  'Tüm sesler': 'All sounds',
  'Ses ekle': 'Add a sound',
  'Ses efekti sunucudan kaldırılır; geri alınamaz.':
    'The sound is removed from the server; this can’t be undone.',

  // One sound
  '{name} çal': 'Play {name}',
  '{name} favorilere ekle': 'Add {name} to favourites',
  '{name} favorilerden çıkar': 'Remove {name} from favourites',
  'Yalnızca sen dinle': 'Play for yourself only',
  '{name} önizle': 'Preview {name}',
  '{name} sil': 'Delete {name}',
  'Ses çalınamadı.': 'Couldn’t play the sound.',
  'Kısayol: {keys}': 'Shortcut: {keys}',
  '{n}. favori: Tuş atamalarından kısayol verilebilir':
    'Favourite {n}: it can be given a shortcut under Keybinds',

  // A new one
  'Ses efekti ekle': 'Add a sound effect',
  'Bir ses ya da şarkı seç, istediğin en çok 15 saniyelik bölümü kırp. Yalnızca kırptığın kısım yüklenir; kanaldaki herkes tek tıkla duyar.':
    'Choose a sound or a song and cut out up to 15 seconds. Only that part is uploaded; everybody in the channel hears it with one click.',
  'Ses dosyası seç': 'Choose a sound file',
  'Başka dosya seç': 'Choose another file',
  'Ses açılıyor…': 'Opening the sound…',
  '{sec} sn': '{sec} s',
  'Dosya en çok 40 MB olabilir.': 'The file can be at most 40 MB.',
  'Ses en çok 10 dakika olabilir; daha kısa bir dosya seç.':
    'The sound can last at most 10 minutes; choose a shorter file.',
  'Bu dosya çalınamadı. MP3, OGG, WAV ya da M4A dene.': 'Couldn’t play this file. Try MP3, OGG, WAV or M4A.',
  'Ses adı': 'Sound name',
  'Ses düzeyi': 'Volume',
  Ekle: 'Add',
  'Ses efekti eklendi': 'Sound added',
  'Ses efekti eklenemedi.': 'Couldn’t add the sound.',
  'Seçim 3 MB’a sığmadı; biraz kısalt.': 'The selection doesn’t fit into 3 MB; shorten it a little.',
  'Bütün ses: seçimi taşımak için tıkla ya da sürükle': 'Whole sound: click or drag to move the selection',
  Başlangıç: 'Start',
  Bitiş: 'End',
  'Seçimi dinle': 'Play selection',
  Durdur: 'Stop',

  // My greeting
  'Giriş sesim': 'My entry sound',
  'katılma|Giriş sesi': 'Entry sound',
  'Giriş sesi yok': 'No entry sound',
  Tamam: 'Done',
  'Bu sunucuda giriş sesleri kapalı; seçimin yine saklanır.':
    'Entry sounds are off in this server; your choice is kept all the same.',
  '{name} sunucusunda bir ses kanalına girince kanaldakiler bu sesi duyar. Arayüz seslerini kapatanlar duymaz.':
    'When you join a voice channel of {name}, the people in it hear this sound. People who turned off interface sounds don’t.',
  'Sesler yükleniyor…': 'Loading sounds…',
  '{label}: dinle': '{label}: listen',
  'Giriş sesi seçilemedi': 'Couldn’t set the entry sound',
  'Bu sunucunun ses tablosunda henüz ses yok. “Ses ekle” ile bir ses yükle; sonra burada seç.':
    'This server’s soundboard is still empty. Upload a sound with “Add a sound”, then choose it here.',
  'Bu sunucunun ses tablosunda henüz ses yok. Sunucuyu yönetenlerden ses eklemesini iste.':
    'This server’s soundboard is still empty. Ask those who manage the server to add sounds.',
};
