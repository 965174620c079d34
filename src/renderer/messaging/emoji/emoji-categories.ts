/** The standard emoji of the picker, by subject. */
import { Gamepad2, Hand, Heart, Leaf, Lightbulb, type LucideIcon, Pizza, Shapes, Smile } from 'lucide-react';
import { translate } from '../../core/translate.ts';

interface EmojiCategory {
  /**
   * Becomes the section's id in the picker, so it must differ from "recent", "mine" and the "s:"
   * ids of servers. EmojiTab falls back to "faces", which therefore has to exist.
   */
  id: string;
  label: string;
  /**
   * The component, not an element, so that the picker sets its size.
   */
  Icon: LucideIcon;
  /**
   * Without a chosen skin tone; the picker applies that when it builds its sections.
   */
  emoji: readonly string[];
}

const list = (text: string) => text.trim().split(/\s+/);

/**
 * The tabs follow this order. Labels are translated once, when the module loads.
 */
export const EMOJI_CATEGORIES: readonly EmojiCategory[] = [
  {
    id: 'faces',
    label: translate('Yüzler'),
    Icon: Smile,
    emoji: list(`
      😀 😃 😄 😁 😆 😅 🤣 😂 🙂 😉 😊 😇 🥰 😍 🤩 😘 😋 😛 😜 🤪 😝 🤑 🤗 🤭
      🤫 🤔 🤐 🤨 😐 😑 😶 😏 😒 🙄 😬 😮‍💨 🤥 😌 😔 😪 🤤 😴 🥱 😷 🤒 🤕 🤢 🤮
      🥵 🥶 🥴 😵 🤯 🤠 🥳 😎 🤓 🧐 😕 😟 🙁 😮 😯 😲 😳 🥺 😦 😧 😨 😰 😥 😢
      😭 😱 😖 😣 😞 😓 😩 😫 😤 😡 😠 🤬 😈 💀 💩 🤡 👻 👽 🤖
    `),
  },
  {
    id: 'hands',
    label: translate('Eller'),
    Icon: Hand,
    emoji: list(`
      👍 👎 👏 🙌 🫶 👐 🤲 🤝 🙏 ✌️ 🤞 🤟 🤘 👌 🤌 👈 👉 👆 👇 ☝️ ✋ 🤚 🖐️ 🖖
      👋 🤙 💪 ✍️ 🫡 👊 ✊ 🤛 🤜
    `),
  },
  {
    id: 'hearts',
    label: translate('Kalpler'),
    Icon: Heart,
    emoji: list(`
      ❤️ 🧡 💛 💚 💙 💜 🖤 🤍 🤎 💔 ❤️‍🔥 💕 💞 💓 💗 💖 💘 💝 💯 ✨ 🔥 ⭐ 🌟 💫
      💥 💢 💤
    `),
  },
  {
    id: 'activity',
    label: translate('Oyun ve etkinlik'),
    Icon: Gamepad2,
    emoji: list(`
      🎮 🕹️ 🎲 🎯 ♟️ 🎳 🏆 🥇 🥈 🥉 🏅 ⚽ 🏀 🏈 ⚾ 🎾 🏐 🏓 🥊 🎉 🎊 🎁 🎂 🎵
      🎶 🎧 🎤 🎸 🎹 🥁 🎬 📸 🎨
    `),
  },
  {
    id: 'food',
    label: translate('Yiyecek'),
    Icon: Pizza,
    emoji: list(`
      🍕 🍔 🍟 🌭 🥪 🌮 🌯 🍝 🍜 🍣 🍿 🍩 🍪 🍰 🧁 🍫 🍉 🍓 🍒 🍌 🍎 🥑 ☕ 🍵
      🧃 🥤 🍺 🍻 🥂 🍷
    `),
  },
  {
    id: 'nature',
    label: translate('Doğa'),
    Icon: Leaf,
    emoji: list(`
      🐶 🐱 🐭 🐹 🐰 🦊 🐻 🐼 🐨 🐯 🦁 🐮 🐷 🐸 🐵 🐔 🐧 🐦 🦆 🦉 🐺 🐴 🦄 🐝
      🦋 🐢 🐍 🐙 🐬 🐳 🌸 🌹 🌻 🌲 🍀 🍁 🌈 ☀️ 🌙 ⛈️ ❄️ 🌊
    `),
  },
  {
    id: 'objects',
    label: translate('Nesneler'),
    Icon: Lightbulb,
    emoji: list(`
      📽️ 🎞️ 🎥 📹 📺 📷 🎙️ 🎧 📻 📢 📣 🔈 🔊 🔇 💬 💭 🗯️ 🪑 🛋️ 👑 🎟️ 🎭 🃏 🎰
      🧩 🪩 🗿 💻 🖥️ ⌨️ 🖱️ 📱 💡 🔦 📚 📜 📝 ✏️ 📋 📅 📊 📁 🗂️ 📌 📎 🔗 🔒 🔑
      🔨 🛠️ ⚙️ 🛡️ ⚔️ 🏹 💣 🧨 🧠 🧪 🔭 🌐 💰 💎 ⏰ ⌛ 🚀 ✈️ 🚗 🏠 🏁 🚩 🇹🇷
    `),
  },
  {
    id: 'symbols',
    label: translate('Semboller'),
    Icon: Shapes,
    emoji: list(`
      🔴 🟠 🟡 🟢 🔵 🟣 🟤 ⚫ ⚪ 🟥 🟧 🟨 🟩 🟦 🟪 🟫 ⬛ ⬜ 🔶 🔷 🔸 🔹 💠 ✅
      ✔️ ❌ 🚫 ⛔ ⚠️ ❓ ❗ ‼️ 🔞 ♻️ 🔱 ⚜️ 🔰 📶 🎦 🔔 🔕 ➕ ➖ 🆕 🆒 🆓 🆙 🆗
      🔝 🔜 #️⃣ ▶️ ⏸️ ⏹️ ⏺️ ⏮️ ⏭️ ⏪ ⏩ 🔀 🔁 ♾️
    `),
  },
];
