/** Texts of the account's page: name and tag, password, address, two-step sign-in, who may write. */
export const account = {
  'Kullanıcı profilini düzenle': 'Edit user profile',
  'Etiketi değiştir': 'Change tag',
  'Şifre ve güvenlik': 'Password and security',
  'Şifreni değiştirince açık oturumların açık kalır; yeni girişlerde yeni şifre geçerli olur.':
    'Changing your password keeps you signed in where you are; new sign-ins need the new one.',

  // Tag
  'Etiketini değiştir': 'Change your tag',
  'Etiket adının yanındaki 4 rakam. Aynı etiketi başkaları da kullanabilir; yalnızca aynı ad ve aynı etiket iki kişide olamaz.':
    'Your tag is the 4 digits beside your name. Others may have the same tag, but no two people have the same name and tag.',
  Etiket: 'Tag',
  Rastgele: 'Random',
  'Etiketin #{tag} oldu': 'Your tag is now #{tag}',
  'Etiket değiştirilemedi.': 'Couldn’t change the tag.',
  '4 rakam olmalı (0001–9999).': 'It must have 4 digits (0001–9999).',

  // Password
  'Şifreni değiştir': 'Change your password',
  'Mevcut şifreni ve yeni şifreni gir. Yeni şifre en az 8 karakter olmalı.':
    'Enter your current password and a new one. The new one must have at least 8 characters.',
  'Mevcut şifre': 'Current password',
  'Şifre değiştirilemedi.': 'Couldn’t change the password.',
  'Sunucunun yanıtı gelmedi. Değişiklik yapılmış olabilir: emin olmak için tekrar dene.':
    'The server didn’t answer. The change may have been made: try again to be sure.',

  // Email address
  Doğrulandı: 'Verified',
  'E-posta adresi yok': 'No email address',
  Kaldır: 'Remove',
  'Doğrulama bekliyor: {email}. E-postandaki bağlantıya tıklayınca adresin hesabına bağlanır.':
    'Waiting to be verified: {email}. Open the link we sent there to add the address to your account.',
  'Şifreni unutursan sıfırlama bağlantısı ve hesabınla ilgili güvenlik uyarıları bu adrese gelir. Adresin kimseye gösterilmez.':
    'A link to reset a forgotten password and security alerts about your account come to this address. Nobody sees it.',
  'İsteğe bağlı. Şifreni unutursan e-postayla sıfırlayabilmen ve yeni bir girişte uyarı alman için bir adres ekle. Adresin kimseye gösterilmez.':
    'Optional. Add an address to reset a forgotten password by email and to be told of new sign-ins. Nobody sees it.',
  'E-posta adresini değiştir': 'Change your email address',
  'E-posta adresi ekle': 'Add an email address',
  'Yeni adrese bir doğrulama bağlantısı göndereceğiz. Doğrulayana kadar şu anki adresin geçerli kalır; ona da bir bilgi e-postası gider.':
    'We will send a verification link to the new address. Until you open it your current address stays in use; it gets a notice too.',
  'Bu adrese bir doğrulama bağlantısı göndereceğiz. Şifreni unutursan buradan sıfırlayabilirsin; güvenlik uyarıları da buraya gelir.':
    'We will send a verification link to this address. You can reset a forgotten password from here, and security alerts come here too.',
  'Doğrulama bağlantısı gönder': 'Send verification link',
  'ad@ornek.com': 'name@example.com',
  'E-posta adresini kaldır': 'Remove your email address',
  'Şifreni unutursan yalnızca kurtarma kodlarınla girebilirsin; bildirim e-postaları da durur. Eski adrese bir bilgi e-postası gider.':
    'If you forget your password, only your recovery codes will let you in; notification emails stop too. The old address gets a notice.',
  'Adresi kaldır': 'Remove address',
  'E-posta adresin kaldırıldı': 'Your email address was removed',

  // Two-step sign-in
  'iki adımlı doğrulama|Açık': 'On',
  'iki adımlı doğrulama|Kapat': 'Turn off',
  'Girişte şifrenden sonra doğrulama uygulamandaki kod istenir. Botların jetonları etkilenmez.':
    'After your password, signing in asks for the code in your authenticator app. The tokens of your bots aren’t affected.',
  'Şifren ele geçse bile hesabın korunur: girişte telefonundaki doğrulama uygulamasından (Google Authenticator, 2FAS, 1Password…) 6 haneli kod istenir.':
    'Protects your account even if somebody learns your password: signing in asks for a 6-digit code from the authenticator app on your phone (Google Authenticator, 2FAS, 1Password…).',
  Etkinleştir: 'Turn on',
  'Güvenlik ayarları alınamadı': 'Couldn’t load the security settings',
  'İki adımlı doğrulamayı aç': 'Turn on two-step verification',
  'Devam etmek için şifreni gir.': 'Enter your password to continue.',
  Devam: 'Continue',
  'Kurulum başlatılamadı.': 'Couldn’t start the setup.',
  'Doğrulama uygulaması için QR kodu': 'QR code for the authenticator app',
  'Telefonunda bir doğrulama uygulaması aç (Google Authenticator, 2FAS, 1Password…).':
    'Open an authenticator app on your phone (Google Authenticator, 2FAS, 1Password…).',
  'QR kodu tara. Tarayamıyorsan anahtarı elle gir:':
    'Scan the QR code. If you can’t, type in the key by hand:',
  'Uygulamanın gösterdiği 6 haneli kodu aşağıya yaz.': 'Enter the 6-digit code that the app shows below.',
  'İki adımlı doğrulama açıldı': 'Two-step verification is on',
  'İki adımlı doğrulamayı kapat': 'Turn off two-step verification',
  'Hesabın yalnızca şifreyle korunur. Onaylamak için şifreni ve uygulamadaki kodu (ya da bir kurtarma kodunu) gir.':
    'Only your password will protect your account. To confirm, enter your password and the code in the app (or a recovery code).',
  'Doğrulama ya da kurtarma kodu': 'Verification or recovery code',
  'Kapatılamadı.': 'Couldn’t turn it off.',
  'İki adımlı doğrulama kapatıldı': 'Two-step verification is off',

  // Recovery codes
  'Kurtarma kodları': 'Recovery codes',
  '{n} kullanılmamış kod': { one: '{n} unused code', other: '{n} unused codes' },
  '{date} tarihinde oluşturuldu': 'created on {date}',
  'Şifreni unutursan ya da telefonunu kaybedersen bunlarla girersin. Yenilerini oluşturmak eskilerini geçersiz kılar.':
    'They let you in if you forget your password or lose your phone. Creating new ones invalidates the old ones.',
  'Şifreni unutursan ve e-postana da ulaşamazsan hesabını kurtarma koduyla geri alırsın. Kodları oluştur ve güvenli bir yerde sakla.':
    'If you forget your password and can’t get at your email either, a recovery code gets you back into your account. Create the codes and keep them in a safe place.',
  'KORVA e-posta kullanmaz: şifreni unutursan hesabını yalnızca kurtarma koduyla geri alabilirsin. Kodları oluştur ve güvenli bir yerde sakla.':
    'KORVA doesn’t use email: if you forget your password, only a recovery code gets you back into your account. Create the codes and keep them in a safe place.',
  'Yeniden oluştur': 'Create new codes',
  'Kodları oluştur': 'Create codes',
  'Devam etmek için şifreni gir. Yeni kodlar eskilerini geçersiz kılar.':
    'Enter your password to continue. New codes invalidate the old ones.',
  'Kodlar oluşturulamadı.': 'Couldn’t create the codes.',
  'Bu kodları şimdi kaydet: bir daha gösterilmez. Her biri bir kez kullanılır; şifreni unutursan ya da telefonun yanında değilse girişte işine yarar.':
    'Save these codes now: they are never shown again. Each works once, when you have forgotten your password or don’t have your phone with you.',
  'İndir (.txt)': 'Download (.txt)',
  'Kodlar kopyalandı': 'Codes copied',
  'korva-kurtarma-kodlari.txt': 'korva-recovery-codes.txt',
  'KORVA kurtarma kodları ({user})': 'KORVA recovery codes ({user})',
  'Her kod bir kez kullanılır.': 'Each code works once.',
  'Kodları kaydetmeden kapatılsın mı? Bir daha gösterilmez.':
    'Close without saving the codes? They are never shown again.',
  'Geri dön': 'Go back',
  'Yine de kapat': 'Close anyway',
  Kaydettim: 'I have saved them',

  // Direct messages
  'Arkadaşın olmayanlardan gelen yeni mesajlar Ana sayfada “Mesaj istekleri”ne düşer; kabul edene kadar bildirim almazsın.':
    'New messages from people who aren’t your friends go to “Message requests” on the home page; you get no notifications until you accept.',
  'Bana kimler özel mesaj atabilir': 'Who can send me direct messages',
  Herkes: 'Everyone',
  'Arkadaşların, ortak sunucudakiler ve daha önce konuştuğun herkes.':
    'Your friends, people from your servers, and everyone you have talked to before.',
  'Ortak sunucudakiler': 'People from my servers',
  'Yalnızca arkadaşların ve şu an ortak bir sunucuda olduğun kişiler.':
    'Only your friends and those who share a server with you now.',
  'Yalnızca arkadaşlar': 'Friends only',
  'Diğerleri sana yeni mesaj gönderemez; senin başlattığın konuşmalara yanıt verebilirler.':
    'Others can’t write to you first; they can reply in conversations that you start.',
  'Özel mesaj ayarı kaydedildi': 'Direct message setting saved',
} as const;
