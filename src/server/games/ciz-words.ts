/** What there is to draw, by level: easy, normal, hard. */
const list = (words: string): string[] => words.trim().split(/,\s+/);

/**
 * `list` parts the words only at a comma followed by a space or a line break, so "diş fırçası"
 * stays one word. A forgotten comma melts two words into one, and a comma after the very last word
 * would stay on it.
 */
const easy = list(`
  elma, armut, muz, çilek, kiraz, üzüm, karpuz, limon, portakal, havuç,
  domates, patates, soğan, biber, mısır, mantar, ekmek, peynir, yumurta, pasta,
  dondurma, şeker, çikolata, pizza, hamburger, simit, çay, kahve, süt, sosis,
  kapı, pencere, çatı, merdiven, masa, sandalye, yatak, lamba, dolap, halı,
  ayna, anahtar, saat, telefon, televizyon, radyo, kitap, defter, kalem, silgi,
  makas, cetvel, çanta, şemsiye, gözlük, şapka, ayakkabı, çorap, eldiven, atkı,
  kazak, pantolon, gömlek, etek, düğme, bardak, tabak, çatal, kaşık, bıçak,
  tencere, şişe, kova, süpürge, sabun, tarak, diş fırçası, havlu, çekiç, mum,
  kedi, köpek, kuş, balık, tavşan, fare, inek, koyun, keçi, eşek,
  tavuk, horoz, ördek, civciv, arı, kelebek, karınca, örümcek, salyangoz, kaplumbağa,
  yılan, kurbağa, aslan, fil, zürafa, ayı, maymun, zebra, penguen, timsah,
  güneş, yıldız, bulut, yağmur, kar, gökkuşağı, şimşek, dağ, deniz, ateş,
  ağaç, çiçek, yaprak, gül, papatya, lale, kaktüs, çimen, ada, yol,
  araba, otobüs, kamyon, bisiklet, tren, uçak, gemi, kayık, roket, balon,
  top, bebek, uçurtma, göz, kulak, burun, ağız, diş, ayak, kalp
`);

/**
 * The length is counted in letters without the space: "yel değirmeni" has twelve, the most that
 * the test allows. A word may contain one of another level, as "deniz feneri" does "deniz", but
 * the same entry must not stand in two lists. Whoever has to guess "deniz" and writes "deniz
 * feneri" is told that it is close.
 */
const normal = list(`
  deniz feneri, yel değirmeni, köprü, kale, kule, çadır, tünel, havuz, şelale, yanardağ,
  çöl, vaha, mağara, bataklık, iskele, liman, çeşme, cami, okul, hastane,
  çiftlik, ahır, kümes, kulübe, gökdelen, asansör, balkon, şömine, soba, baca,
  piyano, gitar, keman, davul, flüt, saksafon, trompet, bağlama, mikrofon, kulaklık,
  bilgisayar, klavye, yazıcı, kamera, dürbün, teleskop, mikroskop, pusula, harita, dünya,
  buzdolabı, çamaşır ipi, ütü, fırın, çaydanlık, tost, mikser, rende, tirbuşon, huni,
  testere, tornavida, matkap, kürek, balta, merdane, çivi, vida, mıknatıs, zincir,
  ambulans, itfaiye, traktör, kamyonet, motosiklet, helikopter, denizaltı, yelkenli, tank, kızak,
  paraşüt, kaykay, paten, salıncak, kaydırak, tahterevalli, dönme dolap, trambolin, bowling, satranç,
  ahtapot, yunus, balina, köpekbalığı, yengeç, denizatı, denizanası, istiridye, ıstakoz, fok,
  deve, geyik, kirpi, sincap, tilki, kurt, kanguru, koala, gergedan, su aygırı,
  baykuş, kartal, papağan, flamingo, tavus kuşu, leylek, yarasa, hindi, kuğu, akbaba,
  korkuluk, kardan adam, hayalet, cadı, korsan, kovboy, robot, uzaylı, ejderha, deniz kızı,
  taç, yüzük, kolye, kravat, papyon, kemer, çizme, terlik, bikini, maske,
  ananas, avokado, enginar, brokoli, patlıcan, kestane, kebap, makarna, lahmacun, baklava
`);

/**
 * There are deeds among these, written in their full form, and a guess has to have the same form:
 * "horlama" for "horlamak" lacks one letter and is close, not correct. A new word needs lower
 * case, three to twelve letters and single spaces, and has to take the place of another, since
 * each list holds 150.
 */
const hard = list(`
  trafik, kuyruk, düğün, piknik, konser, deprem, fırtına, kasırga, çığ, sel,
  ay tutulması, hasat, havai fişek, doğum günü, mezuniyet, karnaval, kamp ateşi, saklambaç, körebe, halay,
  aşçı, berber, kasap, terzi, postacı, dişçi, hakem, garson, marangoz, çoban,
  astronot, dalgıç, cerrah, hırsız, dedektif, ressam, heykeltıraş, şair, yargıç, pilot,
  sihirbaz, palyaço, cambaz, falcı, şövalye, kral, padişah, yeniçeri, firavun, vampir,
  uyurgezer, gözyaşı, kahkaha, tokalaşmak, alkış, düello, kuşatma, imza, hipnoz, yastık savaşı,
  horlamak, hapşırmak, gıdıklamak, fısıldamak, esnemek, ıslık, sarılmak, tırmanmak, dans, yoga,
  yerçekimi, gölge, buhar, hortum, yörünge, kara delik, göktaşı, buzul, buzdağı, kutup ışığı,
  iskelet, beyin, mide, kaburga, parmak izi, göbek, gamze, bıyık, peruk, dövme,
  labirent, bulmaca, hazine, pusu, kafes, tuzak, gizli geçit, saatli bomba, kum saati, zar,
  nazar boncuğu, hamam, nargile, kervansaray, minare, peribacası, semaver, tespih, kilim, cezve,
  dalgakıran, kavşak, otopark, üst geçit, durak, gişe, pist, metro, teleferik, vinç,
  kök, tohum, fidan, aşı, arı kovanı, örümcek ağı, fosil, mamut, dinozor, bukalemun,
  boks, eskrim, güreş, okçuluk, halter, maraton, penaltı, sörf, curling, cirit,
  pazar yeri, çamaşırhane, kütüphane, müze, sirk, tiyatro, sinema, mahkeme, hapishane, lunapark
`);

/**
 * The place in this list is the level, 0 for easy, 1 for normal and 2 for hard, so the order must
 * not change. The words of a level can stand in any order.
 */
export const CIZ_WORDS: readonly (readonly string[])[] = [easy, normal, hard];
