/** What `renderer/voice/engine` says about shared screens and the camera. */
export const sharing = {
  'AFK kanalında yayın açamazsın': 'You can’t stream in the AFK channel',
  'Bu sunucuda yayın açma iznin yok': 'You aren’t allowed to stream in this server',
  'Yayın başlatılamadı': 'The stream couldn’t start',
  'Kaynak değiştirilemedi': 'The source couldn’t be changed',
  'Yayın önceki kaynaktan sürüyor.': 'The stream goes on with the previous source.',
  'Yayın oyuna geçti': 'The stream switched to the game',
  'Yayın istemciye döndü': 'The stream returned to the launcher',
  'Uygulama sesi alınamadı': 'The application’s sound couldn’t be captured',
  'Yayın sessiz devam ediyor. Sesi tüm ekranı paylaşarak ekleyebilirsin.':
    'The stream goes on without sound. You can add it by sharing the whole screen.',
};
