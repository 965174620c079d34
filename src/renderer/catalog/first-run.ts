/** Texts of the first steps that somebody new is led through. */
export const firstRun = {
  'KORVA’ya hoş geldin': 'Welcome to KORVA',
  'Hoş geldin': 'Welcome',
  Konuşma: 'Speaking',
  Bitti: 'Done',
  'Kurulumu atla': 'Skip setup',
  Başlayalım: 'Let’s start',
  Bitir: 'Finish',
  Geri: 'Back',
  İleri: 'Next',
  'Adım {i} / {total}': 'Step {i} of {total}',

  'Sesini birkaç adımda ayarlayalım. İki dakikadan kısa sürer; her şeyi sonra ayarlardan değiştirebilirsin.':
    'Let’s set up your voice in a few steps. It takes less than two minutes; you can change everything later in the settings.',
  'Mikrofon ve kulaklık': 'Microphone and headphones',
  'Doğru cihazı seç, sesini dinleyerek dene.':
    'Choose the right device, and try it by listening to yourself.',
  'Konuşma şekli': 'How you speak',
  'Konuşunca açılsın mı, tuşa basınca mı?': 'Open when you speak, or while you hold a key?',
  'Klavye, fan, ortam sesi arkadaşlarına gitmesin.':
    'Keep your keyboard, fan and background noise from your friends.',

  'Konuştuğun mikrofonu ve dinlediğin kulaklığı seç. Emin değilsen “Varsayılan” sistemin seçtiğini kullanır.':
    'Choose the microphone you speak into and the headphones you listen with. If you’re not sure, “Default” uses what the system has chosen.',
  Mikrofon: 'Microphone',
  'Kulaklık / hoparlör': 'Headphones / speakers',

  'Konuşunca mikrofon kendiliğinden açılır': 'The microphone opens by itself when you speak',
  'Bas-konuş tuşu': 'Push-to-talk key',
  'Ortam gürültüsünü dinleyip eşiği kendisi ayarlar. Önerilen.':
    'Listens to the noise around you and sets the threshold itself. Recommended.',

  'Arkadaşların ortam sesini duymasın. “Kendimi duy”u açıp seçenekleri karşılaştırabilirsin.':
    'Keep background noise from your friends. Turn on “Hear myself” to compare the choices.',
  'Sessiz oda, iyi mikrofon. Ses olduğu gibi gider, hiç gecikme yok.':
    'A quiet room and a good microphone. Sound goes out as it is, without any delay.',
  'Hafif uğultu ve bilgisayar fanı. Yerleşik bastırma, gecikme yok.':
    'A light hum and the computer’s fan. Built-in suppression, no delay.',
  'RNNoise · önerilen': 'RNNoise · recommended',
  'Klavye tıkırtısı, fan, uzaktaki televizyon. Hafif, +20 ms.':
    'Keyboard clicks, fan, a television far away. Light, +20 ms.',
  'Kalabalık ev, köpek havlaması, inşaat. En temizi; ~50 ms gecikme, daha çok işlemci.':
    'A full house, barking dogs, building work. The cleanest; ~50 ms delay, more work for the processor.',

  'Kanaldaki mikrofon seviyen': 'Your microphone level in the channel',
  'Kendimi duy': 'Hear myself',
  'Mikrofon izni verilmedi.': 'Microphone access was denied.',
  'Mikrofon açılamadı.': 'Couldn’t open the microphone.',
  'Konuşurken bas-konuş tuşunu ({key}) basılı tut: çubuk yeşilse sesin iletiliyor.':
    'Hold the push-to-talk key ({key}) while you speak: when the bar is green, you are heard.',
  'Kulaklık tak: hoparlörden dinlersen yankı olur.': 'Wear headphones: speakers would echo.',
  'Konuş: çubuk yeşilse sesin iletiliyor, sarıysa eşiğin altındasın.':
    'Speak: while the bar is green your voice is sent, while it is yellow you’re below the threshold.',

  'Hazırsın: {mode}, {noise} gürültü bastırma.': 'You’re ready: {mode}, noise suppression: {noise}.',
  'bas-konuş': 'push to talk',
  'ses etkinliği': 'voice activity',
  'Ses ayarları: Ayarlar › Ses ve görüntü. Ayar setlerini orada profil olarak kaydedebilirsin.':
    'Sound settings: Settings › Voice and video. There you can save sets of settings as profiles.',
  'Bütün kısayollar:': 'All shortcuts:',
};
