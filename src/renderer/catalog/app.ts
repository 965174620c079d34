/** Texts of `renderer/app`: signing in, starting, and what opens over everything. */
export const app = {
  'Tekrar hoş geldin': 'Welcome back',
  'Hesap oluştur': 'Create an account',
  'Arkadaşların seni bekliyor.': 'Your friends are waiting.',
  'Bir dakikada hazırsın.': 'Ready in a minute.',
  'Kullanıcı adı': 'Username',
  'Küçük harf, rakam, nokta ve alt çizgi. 2–32 karakter.':
    'Lower-case letters, digits, dots and underscores. 2–32 characters.',
  'E-posta': 'Email',
  'Doğrulama bağlantısı göndereceğiz; doğrulamadan giriş yapamazsın. Şifreni unutursan hesabını bununla kurtarırsın. Adresin kimseye gösterilmez.':
    'We will send a verification link; you can’t sign in before opening it. If you forget your password, this is how you get your account back. Nobody sees your address.',
  'Görünen ad': 'Display name',
  'Arkadaşlarının göreceği ad. Boş bırakırsan kullanıcı adın kullanılır.':
    'The name your friends will see. Leave it empty to use your username.',
  Şifre: 'Password',
  'En az 8 karakter.': 'At least 8 characters.',
  'Giriş yap': 'Sign in',
  'Devam et': 'Continue',
  'Hesabın yok mu?': 'No account yet?',
  Kaydol: 'Sign up',
  'Zaten hesabın var mı?': 'Already have an account?',
  'Şifremi unuttum': 'Forgot password',
  'E-posta adresi gerekli: şifreni unutursan hesabını bununla kurtarırsın.':
    'An email address is needed: it is how you get your account back if you forget your password.',
  'Bir şeyler ters gitti.': 'Something went wrong.',
  'Girişe dön': 'Back to sign-in',
  'İki adımlı doğrulama': 'Two-step verification',
  'Doğrulama uygulamandaki 6 haneli kodu gir.': 'Enter the 6-digit code from your authenticator app.',
  'Kaydettiğin kurtarma kodlarından birini gir. Her kod bir kez kullanılır.':
    'Enter one of the recovery codes you saved. Each code works once.',
  'Doğrulama kodu': 'Verification code',
  'Kurtarma kodu': 'Recovery code',
  'Doğrulanıyor…': 'Verifying…',
  'Kurtarma kodu kullan': 'Use a recovery code',
  'Uygulama kodunu kullan': 'Use the app code',
  'Kod doğrulanamadı.': 'Couldn’t verify the code.',
  'Şifreni sıfırla': 'Reset your password',
  'Hesabını, daha önce kaydettiğin kurtarma kodlarından biriyle geri al.':
    'Get your account back with one of the recovery codes you saved earlier.',
  'KORVA e-posta kullanmaz. Hesabını, daha önce kaydettiğin kurtarma kodlarından biriyle geri alırsın.':
    'KORVA doesn’t use email. You get your account back with one of the recovery codes you saved earlier.',
  "Ayarlar → Hesabım'da oluşturduğun 10 koddan biri, ör. R4T8W‑2HCN6.":
    'One of the 10 codes you created in Settings → My account, e.g. R4T8W‑2HCN6.',
  'Yeni şifre': 'New password',
  'Yeni şifre (tekrar)': 'New password (again)',
  'aynı değil': 'doesn’t match',
  'Yeni şifreler aynı değil.': 'The new passwords don’t match.',
  'Sıfırlayınca açık bütün oturumların kapanır; kullandığın kurtarma kodu da geçersiz olur.':
    'Resetting signs you out everywhere; the recovery code you used stops working too.',
  'Şifreyi sıfırla': 'Reset password',
  'E-postayla sıfırla': 'Reset by email',
  'Şifre sıfırlanamadı.': 'Couldn’t reset the password.',
  'Kullanıcı adını ya da hesabına bağlı e-posta adresini yaz; sıfırlama bağlantısı göndereceğiz.':
    'Enter your username or the email address of your account; we will send a reset link.',
  'Kullanıcı adı ya da e-posta': 'Username or email',
  'Sıfırlama bağlantısı gönder': 'Send reset link',
  'Gönderiliyor…': 'Sending…',
  'Kurtarma kodum var': 'I have a recovery code',
  'İstek gönderilemedi.': 'Couldn’t send the request.',
  'E-postana bak': 'Check your email',
  'Bu bilgilerle eşleşen ve doğrulanmış e-postası olan bir hesap varsa sıfırlama bağlantısını gönderdik. Bağlantı 30 dakika geçerli; gelmediyse spam klasörüne bak.':
    'If there is a matching account with a verified email, we have sent the reset link. It works for 30 minutes; if it hasn’t arrived, check your spam folder.',
  'Başka bir adres dene': 'Try another address',
  'Bağlantı denetleniyor…': 'Checking the link…',
  'Bağlantı denetlenemedi.': 'Couldn’t check the link.',
  'Bağlantı geçersiz': 'Invalid link',
  'Bu bağlantının süresi dolmuş ya da zaten kullanılmış. Bağlantılar 30 dakika geçerli ve tek kullanımlık; yenisini isteyebilirsin.':
    'This link has expired or has already been used. Each link works once, for 30 minutes; you can ask for a new one.',
  'Yeni şifre belirle': 'Set a new password',
  '@{u} hesabı için yeni bir şifre seç.': 'Choose a new password for @{u}.',
  'Doğrulama uygulamandaki 6 haneli kod ya da bir kurtarma kodu.':
    'The 6-digit code from your authenticator app or a recovery code.',
  'Şifreyi değiştir': 'Change password',
  'Şifren değişti': 'Your password has changed',
  'Bütün cihazlardaki oturumların kapatıldı. Yeni şifrenle giriş yap.':
    'You were signed out on all devices. Sign in with your new password.',
  'E-postanı doğrula': 'Verify your email',
  '{email} adresine bir doğrulama bağlantısı gönderdik. Bağlantı 24 saat geçerli; gelmediyse spam klasörüne bak. Doğrulamadan giriş yapamazsın.':
    'We sent a verification link to {email}. It works for 24 hours; if it hasn’t arrived, check your spam folder. You can’t sign in before verifying.',
  'Hesabına bağlı adrese bir doğrulama bağlantısı gönderdik. Doğrulamadan giriş yapamazsın.':
    'We sent a verification link to the address of your account. You can’t sign in before verifying.',
  'Doğruladım, giriş yap': 'I have verified, sign in',
  'Bağlantıyı yeniden gönder': 'Resend the link',
  'Adresi değiştir ve gönder': 'Change the address and send',
  'Doğru e-posta adresi': 'Correct email address',
  'Adresi yanlış yazdım': 'I mistyped the address',
  'Adres henüz doğrulanmamış. Gelen bağlantıya tıkladıktan sonra tekrar dene.':
    'The address isn’t verified yet. Try again after opening the link you received.',
  'Doğrulama bağlantısı gönderildi': 'Verification link sent',
  '{email} adresine gelen bağlantıya tıkla.': 'Open the link sent to {email}.',
  'Yükleniyor…': 'Loading…',
  'Sunucuya ulaşılamıyor, yeniden deneniyor…': 'Can’t reach the server, trying again…',
  'Şimdi dene': 'Try now',
  'Çıkış yap': 'Sign out',
  'Sunucu yüklenemedi': 'Couldn’t load the server',
  'Metin kanalı yok': 'No text channel',
  'Bu sunucuda görebildiğin bir metin kanalı yok. Soldan bir ses kanalına katılabilirsin.':
    'There is no text channel here that you can see. You can join a voice channel on the left.',
  'Bu sunucuda görebildiğin bir kanal yok.': 'There is no channel here that you can see.',
  'Şifre sıfırlama bağlantısı': 'Password reset link',
  'Yeni şifreni belirlemek için çıkış yap; bağlantı giriş ekranında açılır.':
    'Sign out to set your new password; the link opens on the sign-in screen.',

  'Tarayıcın KORVA’nın bir şey saklamasına izin vermiyor: sayfa yenilenince çıkış yapılır ve ayarların kaybolur. Site ayarlarından çerezlere izin ver.':
    'Your browser doesn’t let KORVA keep anything: reloading the page signs you out and loses your settings. Allow cookies in the site settings.',
} as const;
