/** Texts of `renderer/shell/titlebar`. */
export const titlebar = {
  Küçült: 'Minimise',
  Büyüt: 'Maximise',
  'Önceki boyut': 'Restore',
  'Sunucuya bağlanılıyor…': 'Connecting to the server…',
  'Bağlantı yok, yeniden deneniyor': 'No connection, trying again',
  'Gelen kutusu': 'Inbox',
  'Gelen kutusu · {n} hatırlatıcının zamanı geldi': {
    one: 'Inbox · {n} reminder is due',
    other: 'Inbox · {n} reminders are due',
  },
  'Gelen kutusu, {n} hatırlatıcının zamanı geldi': {
    one: 'Inbox, {n} reminder is due',
    other: 'Inbox, {n} reminders are due',
  },

  // Updates
  'KORVA {version} kuruluyor…': 'Installing KORVA {version}…',
  'KORVA {version} hazır · Şimdi yeniden başlat': 'KORVA {version} is ready · Restart now',
  "KORVA {version} çıktı · İndirme sayfasını aç. Kendiliğinden kurulamadı: yeni sürümü Uygulamalar'a sürükle.":
    'KORVA {version} is out · Open the download page. It couldn’t install itself: drag the new version to Applications.',
  'KORVA {version} kendiliğinden kurulamadı · Kurulum dosyasını indirip çalıştır':
    'KORVA {version} couldn’t install itself · Download and run the installer',

  // The microphone
  'Sesini alamıyoruz': 'We can’t hear you',
  'Mikrofon izni kapalı: adres çubuğundaki simgeden bu sayfaya izin ver.':
    'No permission for the microphone: allow it for this page with the icon in the address bar.',
  'Mikrofon izni kapalı: Sistem Ayarları > Gizlilik ve Güvenlik > Mikrofon bölümünden KORVA’ya izin ver.':
    'No permission for the microphone: allow KORVA under System Settings > Privacy & Security > Microphone.',
  'Mikrofon izni kapalı: Windows Ayarları > Gizlilik ve güvenlik > Mikrofon bölümünden masaüstü uygulamalarına izin ver.':
    'No permission for the microphone: allow desktop apps under Windows Settings > Privacy & security > Microphone.',
  'Mikrofon bulunamadı. Bir mikrofon tak ya da ses ayarlarından seç.':
    'No microphone found. Plug one in, or choose one in the voice settings.',
  'Mikrofonu başka bir uygulama kullanıyor olabilir. Onu kapatıp tekrar dene.':
    'Another app may be using the microphone. Close it and try again.',
  'Mikrofon açılamadı. Ses ayarlarından başka bir mikrofon seçip tekrar dene.':
    'Couldn’t open the microphone. Choose another one in the voice settings and try again.',

  // The email address
  'E-posta önerisi': 'Email suggestion',
  'Hesabına e-posta ekle': 'Add an email address to your account',
  'şifreni unutursan kurtarmak ve yeni girişlerden haberdar olmak için.':
    'to reset a forgotten password and be told of new sign-ins.',
  'E-posta ekle': 'Add email',
  Sonra: 'Later',
  'Doğrulama bağlantısı gönderildi.': 'Verification link sent.',
  '{email} adresine gelen bağlantıya tıkla; gelmediyse spam klasörüne bak.':
    'Click the link sent to {email}; if it hasn’t arrived, look in the spam folder.',
  'Yeniden gönder': 'Send again',
  'Adresi değiştir': 'Change address',
  'E-posta adresi': 'Email address',
  Şifren: 'Your password',
  '2FA kodu': '2FA code',
  'Bağlantı gönder': 'Send link',
  'Gönderilemedi.': 'Couldn’t send it.',
  'Doğrulama bağlantısı yeniden gönderildi': 'Verification link sent again',

  // Notices of the system, and the badge
} as const;
