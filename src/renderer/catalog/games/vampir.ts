/** What `renderer/games/boards/vampir` says. */
export const vampir = {
  'rol|Vampir': { one: 'Vampire', other: 'Vampires' },
  'rol|Köylü': { one: 'Villager', other: 'Villagers' },
  'rol|Doktor': 'Doctor',
  'rol|Gözcü': 'Seer',
  'rol|Avcı': 'Hunter',
  'rol|Soytarı': 'Jester',
  'Her gece arkadaşlarınla bir köylüyü ısır. Gündüz köylü gibi davran; sayınız köylülere yetişince kazanırsınız.':
    'Bite a villager each night. Blend in by day; you win once you are as many as the villagers.',
  'Gece uyursun. Gündüz konuş, şüphelendiğini oyla; bütün vampirler ölünce köy kazanır.':
    'You sleep at night. Talk by day and vote for a suspect; the village wins when all vampires are dead.',
  'Her gece birini koru; ısırılırsa ölmez. Aynı kişiyi iki gece üst üste koruyamazsın, kendini bir kez korursun.':
    'Save one person from a bite each night: never the same one twice in a row, yourself only once.',
  'Her gece birine bak: vampir mi, değil mi öğren. Bildiğini gündüz dikkatli paylaş; vampirler seni arar.':
    'Learn each night whether one person is a vampire. Share it with care: the vampires want you dead.',
  'Köyün yanındasın. Ölünce son bir atış yaparsın: yanında birini götürürsün.':
    'You’re on the village’s side. When you die, you fire a last shot and take somebody with you.',
  'Kimsenin yanında değilsin. Köyü seni asmaya ikna et: asılırsan tek başına kazanırsın.':
    'You’re on nobody’s side. Get the village to hang you: then you alone win.',

  'Kurbanını seç: çemberden birine dokun.': 'Choose your victim: tap somebody in the circle.',
  'Bu gece kimi koruyacaksın?': 'Who will you protect tonight?',
  'Kimin vampir olduğuna bakacaksın?': 'Who do you want to check tonight?',
  'Seçimin: {name}. Gece bitene dek değiştirebilirsin.':
    'Your choice: {name}. You can change it until the night ends.',
  '{name} bir VAMPİR!': '{name} is a VAMPIRE!',
  '{name} vampir değil.': '{name} isn’t a vampire.',
  'Gözlerini kapat; köy uyuyor. Vampirler, doktor ve gözcü seçim yapıyor.':
    'Close your eyes; the village sleeps. Vampires, doctor and seer are choosing.',
  'Gece mikrofonun kapalı; gündüz açılır.': 'Your microphone is off at night; it comes back by day.',
  'Oyunu izliyorsun.': 'You’re watching.',
  'Öldün. Konuşmadan izle; roller oyun sonunda açılır.':
    'You’re dead. Watch in silence; the roles are shown when the game ends.',
  'Rolünü ezberle; kimseye gösterme.': 'Remember your role; don’t show it to anybody.',
  'Köy uyanıyor…': 'The village is waking up…',
  'Konuşun: vampir kim? Hazır olunca oylamaya geçin.':
    'Talk: who is a vampire? Go on to the vote when you’re ready.',
  'Oylamaya geç': 'Go to the vote',
  'Beklemeye dön': 'Keep talking',
  'Asılacak kişiye dokun ya da pas geç.': 'Tap the person to hang, or pass.',
  'Oyunu verdin; süre bitene dek değiştirebilirsin.': 'You’ve voted; you can change it until time is up.',
  'Oylar sayıldı.': 'The votes are counted.',
  'Son atışın: götüreceğin kişiye dokun.': 'Your last shot: tap the person you take with you.',
  'Ateş etme': 'Hold fire',
  '{name} son atışını yapıyor…': '{name} is taking a last shot…',
  'Bütün roller açıldı.': 'All roles are revealed.',

  'ROLLER DAĞITILDI': 'ROLES ARE DEALT',
  'GECE {n}': 'NIGHT {n}',
  ŞAFAK: 'DAWN',
  'GÜNDÜZ {n}': 'DAY {n}',
  OYLAMA: 'VOTE',
  HÜKÜM: 'VERDICT',
  'AVCININ ATIŞI': 'THE HUNTER’S SHOT',
  '{n} kişi uyanık': { one: '{n} awake', other: '{n} awake' },

  öldü: 'dead',
  'Vampir arkadaşın bunu seçti': 'Your fellow vampire’s choice',
  'Gözcü: vampir': 'Seer: a vampire',
  'Gözcü: vampir değil': 'Seer: not a vampire',
  'Dün gece korudun': 'You protected them last night',
  'Oylamaya hazır': 'Ready to vote',

  Rolün: 'Your role',
  'rol|Gizli': 'Hidden',
  '{n} arkadaşın var': { one: '{n} fellow vampire', other: '{n} fellow vampires' },
  'Rolümü gizle (yayın açıkken)': 'Hide my role (while streaming)',
  'Rolümü göster': 'Show my role',

  ROLÜN: 'YOUR ROLE',
  'Vampir arkadaşların:': 'Your fellow vampires:',
  'Kimseye gösterme. Gece birazdan çöküyor…': 'Don’t show it to anybody. Night is about to fall…',
  'gece ısırıldı': 'was bitten at night',
  'köy tarafından asıldı': 'was hanged by the village',
  'avcının okuyla öldü': 'died by the hunter’s arrow',
  'Rolü gizli kaldı': 'Their role stays secret',
  'ŞAFAK SÖKTÜ': 'DAWN BREAKS',
  'Bu gece kimse ölmedi': 'Nobody died last night',
  'Doktor birini ölümden döndürdü!': 'The doctor brought somebody back from death!',
  'KÖYÜN KARARI': 'THE VILLAGE’S VERDICT',
  'Kimse asılmadı': 'Nobody was hanged',
  'KÖY KAZANDI': 'THE VILLAGE WINS',
  'Bütün vampirler yok edildi.': 'All vampires are destroyed.',
  'VAMPİRLER KAZANDI': 'THE VAMPIRES WIN',
  'Vampirler köyü ele geçirdi.': 'The vampires have taken over the village.',
  'SOYTARI KAZANDI': 'THE JESTER WINS',
  'Köy soytarıyı astı; son gülen o oldu.': 'The village hanged the jester, who had the last laugh.',
  Kaybettin: 'You lost',

  'Vampir fısıltısı': 'Vampires’ whispers',
  'yalnızca vampirler görür': 'only vampires see this',
  'Arkadaşlarına fısılda…': 'Whisper to your friends…',

  'Köy defteri': 'Village log',
  '{n} olay': { one: '{n} event', other: '{n} events' },
  '{n}. gün': 'Day {n}',
  '{name} gece ısırıldı': '{name} was bitten at night',
  '{name} asıldı': '{name} was hanged',
  '{name} avcının okuyla öldü': '{name} died by the hunter’s arrow',
  'Doktor birini kurtardı': 'The doctor saved somebody',
  'Sessiz bir gece geçti': 'A quiet night',
  'Avcı ateş etmedi': 'The hunter held fire',

  '5–12 kişi · gece vampirler avlanır, gündüz köy oylar':
    '5–12 players · vampires hunt at night, the village votes by day',
  'En az {n} oyuncu gerekiyor (bilgisayar ekleyebilirsin).':
    'At least {n} players are needed (you can add computers).',
  Gündüz: 'Day',
  '1 dk': '1 min',
  '1,5 dk': '1.5 min',
  '2 dk': '2 min',
  '3 dk': '3 min',
  'Ölenin rolü': 'Roles of the dead',
  Açılır: 'Shown',
  'Soytarı (7+)': 'Jester (7+)',
  Yok: 'No',
  Var: 'Yes',
  'Gece mikrofon': 'Microphones at night',
  Kapanır: 'Off',
  'Açık kalır': 'Stay on',
  'Gece vampirler birlikte bir kurban seçer; doktor birini korur, gözcü birinin vampir olup olmadığını öğrenir.':
    'At night the vampires choose a victim together; the doctor protects one person, the seer learns whether one is a vampire.',
  'Gündüz herkes konuşur, sonra oylanır: en çok oyu tek başına alan asılır; eşitlikte kimse asılmaz.':
    'By day everybody talks, then votes: whoever gets the most votes is hanged; on a tie, nobody is.',
  'Vampirler ölünce köy, vampirler köylülere sayıca yetişince vampirler kazanır.':
    'The village wins when all vampires are dead, the vampires once they are as many as the villagers.',
  'Gece sesli kanalda konuşulmaz; vampirler kendi aralarında fısıltıyla yazışır.':
    'Nobody talks in the voice channel at night; the vampires write to each other in whispers.',
};
