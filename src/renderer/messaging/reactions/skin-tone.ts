import { translate, translateWithContext } from '../../core/translate.ts';

const TONES = ['', '🏻', '🏼', '🏽', '🏾', '🏿'];

/** In the order of their numbers; 0 is none. */
export const SKIN_TONE_LABELS: readonly string[] = [
  translate('Varsayılan'),
  translateWithContext('ten', 'Açık'),
  translate('Orta açık'),
  translate('Orta'),
  translate('Orta koyu'),
  translate('Koyu'),
];

/** Gives a hand or a person the tone of this number, 0 for none; any other emoji stays as it is. */
export function applySkinTone(emoji: string, tone: number): string {
  const bare = emoji.replace('\ufe0f', '');
  return TONES[tone] && /^\p{Emoji_Modifier_Base}$/u.test(bare) ? bare + TONES[tone] : emoji;
}

/** The emoji as it is without any tone. Some are only a picture with the selector that the tone had replaced. */
export const stripSkinTone = (text: string): string =>
  text
    .replace(/(?!\p{Emoji_Presentation})(\p{Emoji_Modifier_Base})[\u{1f3fb}-\u{1f3ff}]/gu, '$1\ufe0f')
    .replace(/[\u{1f3fb}-\u{1f3ff}]/gu, '');
