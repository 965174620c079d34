/** The names by which standard emoji are typed: English ones, then Turkish ones for the same emoji. */
import { foldForSearch } from '../../../domain/fold.ts';

/**
 * A typed name and the emoji it stands for. Names are written without colons around them, and
 * several entries may share one emoji, as red_circle, canli and kirmizi do.
 */
export interface EmojiShortcode {
  name: string;
  emoji: string;
}

/**
 * Pairs of name:emoji, separated by white space; line breaks and blank lines merely group them.
 * Whatever stands between the backticks is read as an entry, so a remark can't go in here. The
 * order counts: it decides which suggestion comes first and, where two matching names share an
 * emoji, which name is shown. Searching folds the typed word but not these names, so a new name
 * has to be written in the form that foldForSearch gives, like the Turkish ones here that go
 * without their special letters.
 */
const TABLE = `
  smile:😄 grinning:😀 smiley:😃 grin:😁 laughing:😆 sweat_smile:😅 rofl:🤣 joy:😂 slight_smile:🙂 wink:😉
  blush:😊 innocent:😇 smiling_face_with_hearts:🥰 heart_eyes:😍 star_struck:🤩 kissing_heart:😘 yum:😋
  stuck_out_tongue:😛 stuck_out_tongue_winking_eye:😜 zany_face:🤪 stuck_out_tongue_closed_eyes:😝
  money_mouth:🤑 hugging:🤗 hand_over_mouth:🤭 shushing_face:🤫 thinking:🤔 zipper_mouth:🤐
  raised_eyebrow:🤨 neutral_face:😐 expressionless:😑 no_mouth:😶 smirk:😏 unamused:😒 rolling_eyes:🙄
  grimacing:😬 face_exhaling:😮‍💨 lying_face:🤥 relieved:😌 pensive:😔 sleepy:😪 drooling_face:🤤
  sleeping:😴 mask:😷 thermometer_face:🤒 head_bandage:🤕 nauseated_face:🤢 vomiting:🤮 hot_face:🥵
  cold_face:🥶 woozy_face:🥴 dizzy_face:😵 exploding_head:🤯 cowboy:🤠 partying_face:🥳 sunglasses:😎
  nerd:🤓 monocle:🧐 confused:😕 worried:😟 slight_frown:🙁 open_mouth:😮 hushed:😯 astonished:😲
  flushed:😳 pleading_face:🥺 frowning:😦 anguished:😧 fearful:😨 cold_sweat:😰 disappointed_relieved:😥
  cry:😢 sob:😭 scream:😱 confounded:😖 persevere:😣 disappointed:😞 sweat:😓 weary:😩 tired_face:😫
  yawning_face:🥱 triumph:😤 rage:😡 angry:😠 cursing:🤬 smiling_imp:😈 skull:💀 poop:💩 clown:🤡 ghost:👻
  alien:👽 robot:🤖

  thumbsup:👍 thumbsdown:👎 ok_hand:👌 pinched_fingers:🤌 v:✌️ crossed_fingers:🤞 love_you_gesture:🤟
  metal:🤘 call_me:🤙 point_left:👈 point_right:👉 point_up_2:👆 point_down:👇 point_up:☝️ raised_hand:✋
  raised_back_of_hand:🤚 hand_splayed:🖐️ vulcan:🖖 wave:👋 clap:👏 raised_hands:🙌 open_hands:👐
  palms_up:🤲 pray:🙏 writing_hand:✍️ muscle:💪 saluting_face:🫡 heart_hands:🫶 handshake:🤝 punch:👊
  fist:✊ left_facing_fist:🤛 right_facing_fist:🤜

  heart:❤️ orange_heart:🧡 yellow_heart:💛 green_heart:💚 blue_heart:💙 purple_heart:💜 black_heart:🖤
  white_heart:🤍 brown_heart:🤎 broken_heart:💔 heart_on_fire:❤️‍🔥 two_hearts:💕 revolving_hearts:💞
  heartbeat:💓 heartpulse:💗 sparkling_heart:💖 cupid:💘 gift_heart:💝 100:💯 sparkles:✨ fire:🔥 star:⭐
  star2:🌟 dizzy:💫 boom:💥 anger:💢 zzz:💤

  video_game:🎮 joystick:🕹️ dart:🎯 game_die:🎲 chess_pawn:♟️ trophy:🏆 first_place:🥇 second_place:🥈
  third_place:🥉 medal:🏅 soccer:⚽ basketball:🏀 football:🏈 baseball:⚾ tennis:🎾 volleyball:🏐
  ping_pong:🏓 boxing_glove:🥊 bowling:🎳 tada:🎉 confetti_ball:🎊 gift:🎁 birthday:🎂 musical_note:🎵
  notes:🎶 headphones:🎧 microphone:🎤 guitar:🎸 musical_keyboard:🎹 drum:🥁 clapper:🎬
  camera_with_flash:📸 art:🎨

  pizza:🍕 hamburger:🍔 fries:🍟 hotdog:🌭 sandwich:🥪 taco:🌮 burrito:🌯 spaghetti:🍝 ramen:🍜 sushi:🍣
  doughnut:🍩 cookie:🍪 cake:🍰 cupcake:🧁 chocolate_bar:🍫 popcorn:🍿 watermelon:🍉 strawberry:🍓
  cherries:🍒 banana:🍌 apple:🍎 avocado:🥑 coffee:☕ tea:🍵 beverage_box:🧃 cup_with_straw:🥤 beer:🍺
  beers:🍻 champagne_glass:🥂 wine_glass:🍷

  dog:🐶 cat:🐱 mouse:🐭 hamster:🐹 rabbit:🐰 fox:🦊 bear:🐻 panda:🐼 koala:🐨 tiger:🐯 lion:🦁 cow:🐮
  pig:🐷 frog:🐸 monkey_face:🐵 chicken:🐔 penguin:🐧 bird:🐦 duck:🦆 owl:🦉 wolf:🐺 horse:🐴 unicorn:🦄
  bee:🐝 butterfly:🦋 turtle:🐢 snake:🐍 octopus:🐙 dolphin:🐬 whale:🐳 cherry_blossom:🌸 rose:🌹
  sunflower:🌻 evergreen_tree:🌲 four_leaf_clover:🍀 maple_leaf:🍁 rainbow:🌈 sunny:☀️ crescent_moon:🌙
  thunder_cloud_rain:⛈️ snowflake:❄️ ocean:🌊

  computer:💻 desktop:🖥️ keyboard:⌨️ mouse_three_button:🖱️ iphone:📱 camera:📷 bulb:💡 flashlight:🔦
  books:📚 memo:📝 pencil:✏️ pushpin:📌 paperclip:📎 lock:🔒 key:🔑 hammer:🔨 tools:🛠️ gear:⚙️ bomb:💣
  firecracker:🧨 moneybag:💰 gem:💎 alarm_clock:⏰ hourglass:⌛ rocket:🚀 airplane:✈️ red_car:🚗 house:🏠

  white_check_mark:✅ x:❌ warning:⚠️ question:❓ exclamation:❗ bell:🔔 no_bell:🔕 heavy_plus_sign:➕
  heavy_minus_sign:➖ projector:📽️ film_frames:🎞️ movie_camera:🎥 video_camera:📹 tv:📺
  studio_microphone:🎙️ radio:📻 loudspeaker:📢 mega:📣 speaker:🔈 sound:🔊 mute:🔇 speech_balloon:💬
  thought_balloon:💭 anger_right:🗯️ chair:🪑 couch:🛋️ crown:👑 tickets:🎟️ performing_arts:🎭
  black_joker:🃏 slot_machine:🎰 jigsaw:🧩 mirror_ball:🪩 moyai:🗿 scroll:📜 clipboard:📋 calendar:📅
  bar_chart:📊 file_folder:📁 dividers:🗂️ link:🔗 shield:🛡️ crossed_swords:⚔️ bow_and_arrow:🏹 brain:🧠
  globe:🌐 test_tube:🧪 checkered_flag:🏁 triangular_flag:🚩 flag_tr:🇹🇷

  red_circle:🔴 orange_circle:🟠 yellow_circle:🟡 green_circle:🟢 blue_circle:🔵 purple_circle:🟣
  brown_circle:🟤 black_circle:⚫ white_circle:⚪ red_square:🟥 orange_square:🟧 yellow_square:🟨
  green_square:🟩 blue_square:🟦 purple_square:🟪 large_orange_diamond:🔶 large_blue_diamond:🔷
  small_orange_diamond:🔸 small_blue_diamond:🔹 diamond_shape:💠 trident:🔱 fleur_de_lis:⚜️ beginner:🔰
  recycle:♻️ new:🆕 cool:🆒 free:🆓 up:🆙 ok:🆗 underage:🔞 hash:#️⃣ top:🔝 soon:🔜 infinity:♾️
  signal_strength:📶 cinema:🎦

  canli:🔴 yayin:📽️ sinema:🎬 film:🎞️ duyuru:📢 sohbet:💬 ses:🔊 hoparlor:🔊 bekleme:🪑 sandalye:🪑
  tac:👑 kral:👑 oyun_odasi:🎮 mor:🟣 kirmizi:🔴 yesil:🟢 mavi:🔵 sari:🟡 turuncu:🟠 siyah:⚫ beyaz:⚪
  bayrak:🇹🇷 kalkan:🛡️ kilic:⚔️ takvim:📅 kural:📜 kurallar:📜 baglanti:🔗 yeni:🆕 mikrofon:🎤
  kulaklik:🎧 kamera:📷 bilgisayar:💻 gulme:😂 kahkaha:🤣 gulumse:🙂 sirit:😁 goz_kirp:😉 ask:😍 opucuk:😘
  dusun:🤔 sinir:😡 kizgin:😠 aglama:😭 uzgun:😢 korku:😱 saskin:😮 uyku:😴 havali:😎 parti:🥳 kurukafa:💀
  hayalet:👻 begen:👍 begenme:👎 tamam:👌 selam:👋 alkis:👏 dua:🙏 guc:💪 yumruk:👊 kalp:❤️ kirik_kalp:💔
  ates:🔥 yildiz:⭐ oyun:🎮 kupa:🏆 hediye:🎁 pasta:🎂 muzik:🎵 kahve:☕ cay:🍵 bira:🍺 kedi:🐱 kopek:🐶
  cicek:🌸 gunes:☀️ ay:🌙 kar:❄️ roket:🚀 onay:✅ carpi:❌ uyari:⚠️ soru:❓ zil:🔔
`;

/** In the order in which they are suggested. */
export const EMOJI_SHORTCODES: readonly EmojiShortcode[] = TABLE.trim()
  .split(/\s+/)
  .map((pair) => {
    // Splits at the first colon: in 'fire:🔥' it is at 4, which gives the name 'fire' and the rest
    // as the emoji. A pair without a colon raises no error: indexOf gives -1, so the name would
    // lose its last character and the whole pair would become the emoji.
    const colon = pair.indexOf(':');
    return { name: pair.slice(0, colon), emoji: pair.slice(colon + 1) };
  });

/** Names that begin with the typed word, then names that contain it; each emoji once. */
export function searchEmojiByName(query: string, limit = 8): EmojiShortcode[] {
  // An empty query matches every name, so the result is then the first distinct emoji of the
  // table, up to the limit. A query with a colon in it finds nothing, as no name contains one.
  const typed = foldForSearch(query);
  const beginning = EMOJI_SHORTCODES.filter(({ name }) => name.startsWith(typed));
  // This finds the names in the first list again; the map below drops them. Both lists keep the
  // order of the table.
  const containing = EMOJI_SHORTCODES.filter(({ name }) => name.includes(typed));
  // Keyed by emoji, and a Map gives its values back in the order they were put in, so names that
  // begin with the word stay in front.
  const found = new Map<string, EmojiShortcode>();
  for (const shortcode of [...beginning, ...containing]) {
    // The first name found for an emoji stays. 'kur' matches kural, kurallar and kurukafa, but the
    // first two share an emoji, so kural and kurukafa are returned. An exact match has no
    // precedence: 'oyun' comes back as oyun_odasi, which stands earlier in the table with the same
    // emoji.
    if (!found.has(shortcode.emoji)) found.set(shortcode.emoji, shortcode);
  }
  // Cut after the duplicates are gone, so they don't use up places. Fewer matches give a shorter
  // list, none an empty one.
  return [...found.values()].slice(0, limit);
}
