/** Texts of the page and the dialog in which people change their own profiles. */
export const profilePage = {
  'Görünen adın ve avatar rengin bütün sunucularda görünür. Kullanıcı adın (@ ile) değişmez.':
    'Your display name and avatar colour are shown in all servers. Your username (with @) doesn’t change.',
  'Profil kaydedildi': 'Profile saved',
  'Profil kaydedilemedi.': 'Couldn’t save the profile.',
  '{name}#{old} başka birinde olduğu için etiketin değişti.':
    'Your tag has changed because {name}#{old} belongs to somebody else.',

  // Pictures
  'Profil resmi': 'Profile picture',
  'Resmi değiştir': 'Change picture',
  'Resim yükle': 'Upload picture',
  'Seçtikten sonra hangi kısmının görüneceğini ayarlarsın. GIF ya da hareketli WebP seçersen hareketli kalır (en çok 4 MB); listelerde yalnızca üzerine gelince oynar. Resim yoksa baş harflerin ve avatar rengin görünür.':
    'Once you have chosen one, you set which part of it is seen. A GIF or animated WebP stays animated (at most 4 MB); in lists it only plays when you hover over it. Without a picture your initials and avatar colour are shown.',
  'PNG, JPEG, WebP ya da GIF · GIF en çok 4 MB, hareketli kalır':
    'PNG, JPEG, WebP or GIF · a GIF can be at most 4 MB and stays animated',
  'Bir resim seç (PNG, JPEG, WebP, GIF).': 'Choose a picture (PNG, JPEG, WebP, GIF).',
  'Bir resim seç (PNG, JPEG ya da WebP).': 'Choose a picture (PNG, JPEG or WebP).',
  'Daha kısa ya da daha küçük bir GIF dene.': 'Try a shorter or smaller GIF.',
  'Hareketli resim yüklenemedi.': 'Couldn’t upload the animated picture.',
  'Profil afişi': 'Profile banner',
  'Profil kartının üstünde görünür. Seçmezsen kapak rengi kullanılır.':
    'Shown at the top of your profile card. Without one, the cover colour is used.',
  'Afişi değiştir': 'Change banner',
  'Afiş yükle': 'Upload banner',
  'Afişi kaldır': 'Remove banner',
  'Afiş yüklenemedi.': 'Couldn’t upload the banner.',
  '960×384 olarak kaydedilir · en çok 512 KB': 'Saved as 960×384 · at most 512 KB',

  // Words
  'Profil kartında görünür. En çok 190 karakter.': 'Shown on your profile card. At most 190 characters.',
  'Kendinden biraz bahset: hangi oyunlar, ne zaman çevrimiçisin…':
    'Say a little about yourself: which games, when you are online…',
  Zamirler: 'Pronouns',
  'Profil kartında adının altında görünür. En çok 40 karakter.':
    'Shown under your name on your profile card. At most 40 characters.',
  'ör. o/onun': 'e.g. they/them',
  'Steam, Twitch, YouTube ve diğer hesapların. Adresini ya da kullanıcı adını yaz; profilinde “kullanıcı tarafından eklendi” olarak görünür.':
    'Your Steam, Twitch, YouTube and other accounts. Write the address or your username; your profile says “added by the user”.',
  '{name} adresi ya da kullanıcı adı': '{name} address or username',
  '{name} bağlantısını kaldır': 'Remove the {name} link',
  'Bağlantı ekle': 'Add a link',

  // Colours
  'Profil teması': 'Profile theme',
  'Kartın zemini birincil renkten ikinciye geçer. Yazıların okunur kalması için renkler zemine hafifçe karışır.':
    'The card’s background fades from the first colour to the second. The colours are mixed lightly into it, so that text stays readable.',
  'Tema yok': 'No theme',
  'Tema {a} – {b}': 'Theme {a} – {b}',
  'Birincil renk': 'First colour',
  'İkincil renk': 'Second colour',
  'Kapak rengi': 'Cover colour',
  'Afiş yoksa profil kartının üst şeridi. Seçmezsen temanın birincil rengi, tema da yoksa avatar rengin kullanılır.':
    'The strip at the top of your profile card when there is no banner. Without one, the theme’s first colour is used, or else your avatar colour.',
  'Kapak {c}': 'Cover {c}',
  'Özel kapak rengi seç': 'Choose your own cover colour',
  'Avatar rengi': 'Avatar colour',
  'Özel renk seç': 'Choose your own colour',

  // Who I am in one server
  'Sunucu profilini düzenle': 'Edit server profile',
  'Yalnızca {name} sunucusunda görünür. Boş bıraktıklarında hesap profilin kullanılır.':
    'Seen only in {name}. What you leave empty is taken from your account’s profile.',
  'Avatarı değiştir': 'Change avatar',
  'Sunucu avatarı yükle': 'Upload server avatar',
  'Sunucu takma adı': 'Server nickname',
  'Bu sunucuda adının yerine görünür.': 'Shown instead of your name in this server.',
  'Hakkımda (bu sunucuda)': 'About me (in this server)',
  'Bu sunucudakilere kendinden bahset': 'Tell the people in this server about yourself',
  '{name} profilin kaydedildi': 'Your profile in {name} was saved',
  'Sunucu profili kaydedilemedi.': 'Couldn’t save the server profile.',
};
