/** What `renderer/voice/engine` says about shared screens and the camera. */
export const sharing = {
  'AFK kanalında yayın açamazsın': 'You can’t stream in the AFK channel',
  'Bu sunucuda yayın açma iznin yok': 'You don’t have permission to stream in this server',
  'Yayın başlatılamadı': 'Couldn’t start the stream',
  'Kaynak değiştirilemedi': 'Couldn’t change the source',
  'Yayın önceki kaynaktan sürüyor.': 'The stream goes on with the previous source.',
  'Yayın oyuna geçti': 'The stream switched to the game',
  'Yayın istemciye döndü': 'The stream returned to the launcher',
  'Uygulama sesi alınamadı': 'Couldn’t capture the application’s sound',
  'Yayın sessiz devam ediyor. Sesi tüm ekranı paylaşarak ekleyebilirsin.':
    'The stream goes on without sound. You can add it by sharing the whole screen.',

  'Kamera izni verilmedi': 'No permission to use the camera',
  'Sistem Ayarları > Gizlilik ve Güvenlik > Kamera bölümünden KORVA’ya izin ver.':
    'Allow KORVA in System Settings > Privacy & Security > Camera.',
  'Adres çubuğundaki simgeden bu sayfaya izin ver.':
    'Allow it for this page with the icon in the address bar.',
  'Windows Ayarları > Gizlilik ve güvenlik > Kamera bölümünden masaüstü uygulamalarına izin ver.':
    'Allow desktop apps in Windows Settings > Privacy & security > Camera.',
  'Kamera bulunamadı': 'No camera found',
  'Bir kamera bağlayıp tekrar dene.': 'Connect a camera and try again.',
  'Kamera kullanımda': 'The camera is in use',
  'Kamerayı başka bir uygulama kullanıyor olabilir; onu kapatıp tekrar dene.':
    'Another app may be using the camera; close it and try again.',
  'Kamera açılamadı': 'Couldn’t start the camera',
  'Bulanıklık modeli yüklenemedi': 'Couldn’t load the blur model',
  'Arka plan bulanıklığı açılamadı': 'Couldn’t blur the background',
  'Kamera bulanıklık olmadan açık. Ekran kartı sürücüsünü güncelleyip tekrar deneyebilirsin.':
    'The camera is on without blur. You can update your graphics driver and try again.',
};
