/** Texts around keys: the page where they are chosen, and the list of them all. */
export const keys = {
  'Ses, görüntü ve ses efekti kısayolları sistem genelinde çalışır: oyun odaktayken bile. Gezinme kısayolları yalnızca KORVA odaktayken.':
    'Shortcuts for voice, video and sound effects work everywhere, even while a game has the focus. Navigation shortcuts work only while KORVA has it.',
  'Tarayıcı sürümünde kısayollar yalnızca KORVA sekmesi odaktayken çalışır.':
    'In the browser, shortcuts work only while the KORVA tab has the focus.',
  'Tüm kısayollar': 'All shortcuts',

  // A row
  'Bir tuşa ya da fare düğmesine bas (Esc ile vazgeç)': 'Press a key or a mouse button (Esc to cancel)',
  'Tuş birleşimine ya da fare düğmesine bas (Esc ile vazgeç)':
    'Press a key combination or a mouse button (Esc to cancel)',
  'Atanamaz: {reason}': 'Not possible: {reason}',
  '{keys} “{action}” için kullanılıyor. Buraya taşınsın mı?': '{keys} is used for “{action}”. Move it here?',
  'Kaydedilemedi: bu birleşimi başka bir uygulama kullanıyor':
    'Not registered: another app uses this combination',
  'Giriş modu ses etkinliği: bas-konuş şu an kapalı (Ses ve görüntü ayarlarından açılır).':
    'The input mode is voice activity: push to talk is off now (turn it on in the voice and video settings).',
  'KORVA odaktayken': 'While KORVA has the focus',
  'Atanınca sistem genelinde çalışır': 'Works everywhere once it has a key',
  'Sesteyken sistem genelinde, oyun odaktayken bile': 'Everywhere while in voice, even in a game',
  '{hint} Sistem genelinde.': '{hint} Works everywhere.',
  'Sistem genelinde, oyun odaktayken bile': 'Everywhere, even in a game',
  'Bekleniyor…': 'Waiting…',
  Atanmadı: 'Not set',
  'Kısayolu temizle': 'Clear the shortcut',
  Taşı: 'Move',
  Ata: 'Set',
  '{action} kısayolunu değiştir': 'Change the shortcut for {action}',
  '{action} kısayolunu ata': 'Set a shortcut for {action}',
  'Kısayol kaydedilemedi': 'Couldn’t register the shortcut',
  'Bu tuş birleşimini başka bir uygulama kullanıyor. Başka bir birleşim seç.':
    'Another app uses this key combination. Choose another one.',

  // The list
  'Klavye kısayolları': 'Keyboard shortcuts',
  'Ses, görüntü ve ses efekti kısayolları oyun odaktayken de çalışır.':
    'Shortcuts for voice, video and sound effects also work while a game has the focus.',
  'Tuş atamalarını düzenle': 'Edit keybinds',
  'Favori ses efektleri': 'Favourite sound effects',
  'Tuş atamalarından atanır': 'Set under Keybinds',
};
