/** Texts of the emoji picker, and of the settings where people add their own. */
export const emoji = {
  Seçici: 'Picker',
  'Emoji ara': 'Search emoji',
  'Ten rengi: {tone}': 'Skin tone: {tone}',
  'Emoji kategorileri': 'Emoji categories',
  'Son kullanılanlar': 'Recently used',
  Yüzler: 'Faces',
  Eller: 'Hands',
  Kalpler: 'Hearts',
  'Oyun ve etkinlik': 'Games and activities',
  Yiyecek: 'Food',
  Doğa: 'Nature',
  Nesneler: 'Objects',
  Semboller: 'Symbols',
  'Bir emojinin üzerine gel': 'Hover over an emoji',
  'Bu adda emoji yok.': 'There is no emoji with that name.',
  'Kendi emojilerini yükle; her sunucuda ve özel mesajlarda kullan.':
    'Upload emoji of your own and use them in every server and in direct messages.',

  // GIFs
  'GIF ara': 'Search GIFs',
  Trendler: 'Trending',
  'GIF gönder': 'Send GIF',
  'GIF gönder: {title}': 'Send GIF: {title}',
  'GIF’ler alınamadı.': 'Couldn’t get any GIFs.',
  'Bu aramada GIF yok.': 'No GIFs for this search.',
  'Şu an gösterilecek GIF yok.': 'There are no GIFs to show right now.',
  'GIPHY ile': 'Powered by GIPHY',
  'KLIPY ile': 'Powered by KLIPY',

  // Own emoji
  'Emoji yükle': 'Upload emoji',
  'Yükleniyor ({n})': 'Uploading ({n})',
  'Sunucunun üyeleri bu emojileri her yerde kullanabilir: başka sunucularda, özel mesajlarda ve tepkilerde.':
    'The server’s members can use these emoji everywhere: in other servers, in direct messages and in reactions.',
  'Kendi emojilerin yalnızca senin: her sunucuda, özel mesajlarda ve tepkilerde kullanırsın. Herkes görür.':
    'Your own emoji are yours alone: you use them in every server, in direct messages and in reactions. Everybody sees them.',
  "PNG, JPEG ve WebP kendiliğinden 128 px'e küçültülür; GIF en çok 256 KB. Ad 2–32 harf, rakam ya da alt çizgi olur; mesajda :ad: diye yazılır.":
    'PNG, JPEG and WebP are scaled to 128 px automatically; a GIF can be up to 256 KB. A name must have 2–32 letters, digits or underscores; in messages it’s written as :name:.',
  'Henüz emoji yok. Görsel seçmek için tıkla.': 'No emoji yet. Click to choose images.',
  'En çok {max} emoji olabilir; {n} dosya eklenmedi.': {
    one: 'There can be at most {max} emoji; {n} file wasn’t added.',
    other: 'There can be at most {max} emoji; {n} files were not added.',
  },
  'Yüklenemedi.': 'Couldn’t upload it.',
  'Emoji adı': 'Emoji name',
  'Emoji adı 2–32 karakter olmalı; yalnızca harf, rakam ve alt çizgi.':
    'An emoji’s name must have 2–32 characters: only letters, digits and underscores.',
  'Ad değiştirilemedi.': 'Couldn’t change the name.',
  'Eski üye': 'Former member',
  ':{name}: emojisini sil': 'Delete the emoji :{name}:',
  ':{name}: silinsin mi?': 'Delete :{name}:?',
  'Eski mesajlarda ve tepkilerde emoji yerine adı görünür.':
    'Old messages and reactions will show its name instead.',
  'Emoji görseli PNG, JPEG, WebP ya da GIF olmalı.': 'The emoji’s image must be a PNG, JPEG, WebP or GIF.',
  'Hareketli emoji en çok 256 KB olabilir. Daha küçük bir GIF seç.':
    'An animated emoji can be at most 256 KB. Choose a smaller GIF.',
  'Görsel açılamadı.': 'Couldn’t open the image.',
  'Emoji görseli küçültülemedi; daha sade bir görsel seç.':
    'The emoji’s image couldn’t be made small enough; choose a simpler one.',
} as const;
