/** What a request or an upload says when it fails. */
export const core = {
  'Sunucuya ulaşılamadı. İnternet bağlantını kontrol et; sunucu güncelleniyorsa birkaç saniye içinde yeniden bağlanılır.':
    'Couldn’t reach the server. Check your internet connection; if the server is updating, you will be reconnected in a few seconds.',
  'Sunucunun yanıtı alınamadı. Bağlantını kontrol edip tekrar dene.':
    'The server’s answer didn’t arrive. Check your connection and try again.',
  'Sunucu şu an yanıt vermiyor. Birazdan tekrar dene.':
    'The server isn’t responding right now. Try again shortly.',
  'Sunucudan beklenmeyen bir yanıt geldi.': 'The server sent an unexpected answer.',
  'Beklenmeyen bir hata oluştu.': 'An unexpected error occurred.',
  'Sunucuya ulaşılamadı.': 'Couldn’t reach the server.',
  'Yükleme iptal edildi.': 'Upload cancelled.',
  'Dosya yüklenemedi.': 'Couldn’t upload the file.',
} as const;
