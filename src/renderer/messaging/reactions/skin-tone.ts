const TONES = ['', '🏻', '🏼', '🏽', '🏾', '🏿'];

/** Gives a hand or a person the tone of this number, 0 for none; any other emoji stays as it is. */
export function applySkinTone(emoji: string, tone: number): string {
  const bare = emoji.replace('\ufe0f', '');
  return TONES[tone] && /^\p{Emoji_Modifier_Base}$/u.test(bare) ? bare + TONES[tone] : emoji;
}
