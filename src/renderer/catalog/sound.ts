/** Texts of the settings for microphone, headphones and camera. */
export const sound = {
  Cihazlar: 'Devices',
  '%100’ün üstünde gelen sesler ek bir yükseltme işleminden geçer.':
    'Above 100%, incoming sound goes through an extra boost.',

  // Profiles
  'Ses profilleri': 'Audio profiles',
  'Ayar setlerini kaydet, tek tıkla geç: gürültü bastırma, filtre, Hi-Fi, hassasiyet ve ses düzeyleri birlikte değişir. Bir profili cihazla eşlersen o cihaz takılınca ya da seçilince kendiliğinden geçilir.':
    'Save sets of settings and change between them with one click: noise suppression, filter, Hi-Fi, sensitivity and volumes change together. A profile that you link to a device is applied when that device is plugged in or chosen.',
  Etkin: 'Active',
  '{name}: diğer': '{name}: more',
  '“{name}” silinsin mi?': 'Delete “{name}”?',
  'Yeniden adlandır': 'Rename',
  'Şu anki ayarlarla güncelle': 'Update with the current settings',
  'Ayarlar zaten bu profille aynı.': 'The settings already match this profile.',
  '“{name}” güncellendi': '“{name}” updated',
  'Cihazla eşle': 'Link to a device',
  'Cihaz adı okunamadı': 'The device’s name can’t be read',
  '“{name}” eşlendi': '“{name}” linked',
  '{device} seçilince bu profile geçilir.': 'This profile is applied when {device} is chosen.',
  'Eşlemeyi kaldır': 'Unlink',
  'Profil listeden kalkar. Şu anki ses ayarların değişmez.':
    'The profile is removed from the list. Your current sound settings don’t change.',
  'Şu anki ayarları profil olarak kaydet': 'Save the current settings as a profile',
  'Profil adı': 'Profile name',
  'Profil adı (ör. Yayın gecesi)': 'Profile name (e.g. Stream night)',
  '“{name}” kaydedildi': '“{name}” saved',
  'Şu anki ses ayarların bu profilde.': 'It holds your current sound settings.',
  'Şu anki ayarlar hiçbir profille aynı değil (özel).':
    'The current settings don’t match any profile (custom).',
  'Hi-Fi: stereo, işlem yok': 'Hi-Fi: stereo, no processing',
  'Gürültü bastırma kapalı': 'Noise suppression off',
  'Standart bastırma': 'Standard suppression',
  'DeepFilterNet3 %{v}': 'DeepFilterNet3 {v}%',
  'doğal filtre': 'natural filter',
  'hassasiyet otomatik': 'automatic sensitivity',
  'hassasiyet {v} dB': 'sensitivity {v} dB',
  'giriş %{v}': 'input {v}%',
  'çıkış %{v}': 'output {v}%',
  'seviye dengeleme': 'level balancing',

  // Trying out the microphone
  'Mikrofon testi': 'Microphone test',
  'Mikrofonunu dene: seçtiğin gürültü bastırma ve kazanç ayarlarıyla işlenmiş sesini duyarsın. Yankı olmasın diye kulaklık tak.':
    'Try your microphone: you hear your voice as your noise suppression and gain settings make it. Wear headphones to avoid an echo.',
  'Mikrofonu dene': 'Test microphone',
  'Testi iptal et': 'Cancel test',
  'Testi durdur': 'Stop test',
  'Seslisin: çubuk şu an kanaldaki gerçek mikrofon seviyeni gösteriyor.':
    'You’re in voice: the bar shows your real microphone level in the channel.',
  'Kendi sesimi duy': 'Hear my own voice',
  'Mikrofon açılamadı': 'Couldn’t open the microphone',

  // When it is open
  'Giriş modu': 'Input mode',
  'Ses etkinliği': 'Voice activity',
  'Konuştuğunda mikrofon kendiliğinden açılır': 'The microphone opens by itself when you speak',
  'Tuşa basılı tuttuğun sürece açık': 'Open while you hold the key',
  'Hassasiyeti otomatik belirle': 'Set the sensitivity automatically',
  'Ortam gürültüsünü dinleyip eşiği kendisi ayarlar.':
    'Listens to the noise around you and sets the threshold itself.',
  'Giriş hassasiyeti': 'Input sensitivity',
  'Giriş hassasiyeti eşiği': 'Input sensitivity threshold',
  'Çubuk yeşilse sesin iletiliyor. Sarıysa eşiğin altındasın.':
    'While the bar is green, your voice is sent. While it is yellow, you’re below the threshold.',
  Kısayol: 'Shortcut',
  'Sesteyken oyun ya da başka bir uygulama odaktayken de çalışır; fare yan düğmeleri (Fare 4, Fare 5) de atanabilir. KORVA’da yazı yazarken tetiklenmez.':
    'While in voice it also works when a game or another app has the focus; the side buttons of the mouse (Mouse 4, Mouse 5) can be used too. It doesn’t react while you type in KORVA.',
  'Bas-konuş tuşu KORVA penceresi odaktayken çalışır. Oyundayken sustur/aç için sistem genelindeki sustur kısayolunu kullan.':
    'The push-to-talk key works while the KORVA window has the focus. In a game, use the mute shortcut, which works everywhere.',
  'Bırakma gecikmesi': 'Release delay',
  'Tuşu bıraktıktan sonra mikrofonun açık kaldığı süre; kelime sonları kesilmez.':
    'How long the microphone stays open after you let go of the key, so that the ends of words aren’t cut.',

  // Noise and processing
  'Aynı anda yalnızca bir bastırıcı çalışır. RNNoise ve DeepFilterNet3 yapay zekâ tabanlıdır ve uygulamayla birlikte gelir. En düşük gecikme için RNNoise; gürültülü ortamda en temiz ses için DeepFilterNet3 (yaklaşık 50 ms gecikme ekler, sesin karşıya o kadar geç ulaşır).':
    'Only one suppressor works at a time. RNNoise and DeepFilterNet3 are based on AI and come with the app. RNNoise has the lowest delay; DeepFilterNet3 gives the cleanest sound in a noisy place (it adds about 50 ms, so your voice arrives that much later).',
  'Aynı anda yalnızca bir bastırıcı çalışır. RNNoise yapay zekâ tabanlıdır ve uygulamayla birlikte gelir.':
    'Only one suppressor works at a time. RNNoise is based on AI and comes with the app.',
  'Ham ses · ek gecikme yok': 'Raw sound · no extra delay',
  'Yerleşik bastırma · ek gecikme yok': 'Built-in suppression · no extra delay',
  'Hafif yapay zekâ · +20 ms': 'Light AI · +20 ms',
  'En temiz · ~50 ms gecikme, daha çok işlemci': 'Cleanest · ~50 ms delay, more work for the processor',
  'Bastırma gücü': 'Suppression strength',
  'Çok yüksek güç, oyun sesini ve müziği de siler. Konuşma kısılıyorsa düşür.':
    'Very high strength also removes game sound and music. Lower it if speech gets quiet.',
  'Hi-Fi modu açıkken gürültü bastırma devre dışı.': 'Noise suppression is off while Hi-Fi mode is on.',
  'Ses işleme': 'Voice processing',
  'Yankı engelleme': 'Echo cancellation',
  'Hoparlörden çıkan sesin mikrofona geri girmesini önler. Kulaklık takıyorsan kapatabilirsin.':
    'Keeps the sound of your speakers out of your microphone. With headphones you can turn it off.',
  'Otomatik kazanç kontrolü': 'Automatic gain control',
  'Mikrofonun sesini sabit bir seviyede tutar.': 'Keeps your microphone at a steady level.',
  'Doğal ses filtresi': 'Natural voice filter',
  'Uğultuyu ve mikrofona yakın konuşunca oluşan şişkin bası temizler, konuşmayı netleştirir. Arkadaşların seni daha doğal duyar.':
    'Removes hum and the boomy bass of speaking close to the microphone, and makes speech clearer. You sound more natural to your friends.',
  'Kısık konuşanı yükseltir, bağıranı yumuşatır. Sadece senin duyduğunu etkiler. Gelen sesi ek bir işlemden geçirir; gerekmedikçe kapalı kalması en temiz sesi verir.':
    'Raises quiet voices and softens loud ones. It changes only what you hear. Incoming sound goes through an extra step, so it is cleanest with this off; turn it on only if you need it.',

  // Quality
  'Yüksek kalite': 'High quality',
  'Hi-Fi modu': 'Hi-Fi mode',
  'Müzik ve enstrüman için: stereo, 192 kbps, sessizlik kesmesi ve tüm ses işleme kapalı. Kulaklık şart.':
    'For music and instruments: stereo, 192 kbps, with no silence gate or voice processing. Needs headphones.',
  'Gönderilen ses:': 'Sound sent:',
  'Opus · 48 kHz · mono · {kbps} kbps tavan · FEC (kayıp koruması) · DTX (sessizken iletim yok)':
    'Opus · 48 kHz · mono · up to {kbps} kbps · FEC (loss protection) · DTX (nothing sent in silence)',
  'Bu değer ses kodlayıcısının hedefidir; ölçülen gönderim hızı biraz farklı olabilir.':
    'This is what the audio encoder aims at; the measured rate can differ a little.',

  // Camera
  'Arka plan bulanıklığı seni net, arkanı bulanık gösterir. Görüntü bilgisayarında işlenir; model uygulamayla birlikte gelir, internete bir şey gönderilmez.':
    'Background blur keeps you sharp and blurs what is behind you. The picture is processed on your computer; the model comes with the app, and nothing is sent to the internet.',
  'Ham görüntü, ek işlem yok': 'Raw picture, no processing',
  'Arka plan yumuşak': 'Soft background',
  'Arka plan seçilmez': 'Unrecognisable background',
  'Bulanıklık işlemci ve ekran kartı kullanır. Oyun oynarken kare hızı düşerse kapat.':
    'Blur uses the processor and the graphics card. Turn it off if your frame rate drops in games.',

  'Ses ayarlarını sıfırla': 'Reset the sound settings',
  'Ses ayarları varsayılana döndü': 'The sound settings are back to their defaults',
};
