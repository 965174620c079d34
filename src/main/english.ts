/** The host's own texts in English, by their Turkish original. `t` takes no text that isn't here. */
export const EN = {
  // Tray and updates
  'KORVA’yı aç': 'Open KORVA',
  'Mikrofonu sustur': 'Mute microphone',
  Sağırlaştır: 'Deafen',
  'Ses kanalından ayrıl': 'Leave voice channel',
  Çıkış: 'Quit',
  'ses bağlı': 'voice connected',
  'Yeniden başlat': 'Restart',
  'Güncellemeleri denetle': 'Check for updates',
  'Denetleniyor…': 'Checking…',
  'Güncellemeyi kur ({v})': 'Install update ({v})',
  'Yeni sürümü indir ({v})': 'Download new version ({v})',
  'Güncelleme iniyor…': 'Downloading update…',
  'Güncelleme iniyor… %{p}': 'Downloading update… {p}%',
  'Güncelleme kuruluyor…': 'Installing update…',
  'Geliştirme sürümünde güncelleme denetlenmez.': "Updates aren't checked in development builds.",
  'KORVA güncel (sürüm {v}).': 'KORVA is up to date (version {v}).',
  'Yeni sürüm indiriliyor{v}. Hazır olunca menüden kurabilirsin.':
    "Downloading the new version{v}. You can install it from the menu when it's ready.",
  'Güncelleme hazır ({v}). Kurmak için menüden "Güncellemeyi kur"u seç.':
    'Update ready ({v}). Choose "Install update" in the menu to install it.',
  'Yeni sürüm var ({v}). Menüden indirebilirsin.':
    'A new version is available ({v}). You can download it from the menu.',
  'Güncellemeler denetlenemedi. İnternet bağlantını kontrol edip tekrar dene.':
    "Couldn't check for updates. Check your internet connection and try again.",

  // Right-click menu
  'Öneri yok': 'No suggestions',
  'Sözlüğe ekle': 'Add to dictionary',
  Kes: 'Cut',
  Kopyala: 'Copy',
  Yapıştır: 'Paste',
  'Tümünü seç': 'Select all',

  // Window titles
  'KORVA · yayın': 'KORVA · stream',
  'KORVA bindirme': 'KORVA overlay',

  // The page keeps crashing
  'KORVA arayüzü art arda kapandı.': 'The KORVA window crashed repeatedly.',
  'Tekrar deneyebilir ya da uygulamayı kapatabilirsin. Sorun sürerse ayarlardan donanım hızlandırmayı kapatmayı dene.':
    'You can try again or quit. If it keeps happening, try turning off hardware acceleration in settings.',
  'Tekrar dene': 'Try again',
} as const;
