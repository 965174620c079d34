/** What the composer calls the place that it writes to. */
import { translate } from '../../core/translate.ts';
import { graphemes } from '../../core/text.ts';
import type { ChatChannel } from '../shared/chat-channel.ts';

/**
 * A forum post takes the last form here, with '#', though its placeholder has a wording of its
 * own.
 */
export function composerLabel({ kind, name }: ChatChannel): string {
  if (kind === 'dm') return translate('{name} ile mesaj', { name });
  return kind === 'voice'
    ? translate('{name} sohbetine mesaj', { name })
    : translate('#{name} kanalına mesaj', { name });
}

export const dropLabel = ({ kind, name }: ChatChannel): string =>
  kind === 'dm' || kind === 'voice'
    ? translate('{name} sohbetine eklenir', { name })
    : translate('#{name} kanalına eklenir', { name });

/**
 * The '@' is for a conversation whose inner kind is 'dm' too; others show the bare name.
 */
function placeholderFor(channel: ChatChannel, name: string): string {
  switch (channel.kind) {
    case 'dm':
      return translate('{name} için mesaj yaz', { name: channel.dm.kind === 'dm' ? `@${name}` : name });
    case 'voice':
      return translate('{name} sohbetine yaz', { name });
    case 'forum_post':
      return translate('{name} gönderisine yanıt yaz', { name });
    default:
      return translate('#{name} kanalına mesaj gönder', { name });
  }
}

const measureContext = document.createElement('canvas').getContext('2d');

/** The placeholder; where it doesn't fit, the name in it is cut short. */
export function fitPlaceholder(channel: ChatChannel, textarea: HTMLElement | null): string {
  const full = placeholderFor(channel, channel.name);
  if (!textarea || !measureContext) return full;
  const { paddingLeft, paddingRight, fontWeight, fontSize, fontFamily } = getComputedStyle(textarea);
  // clientWidth includes the padding, so that comes off, and 2 pixels are kept spare.
  const room = textarea.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight) - 2;
  // A field without a layout has no width to fit into.
  if (room <= 0) return full;
  measureContext.font = `${fontWeight} ${fontSize} ${fontFamily}`;
  const fits = (text: string) => measureContext.measureText(text).width <= room;
  if (fits(full)) return full;

  // Cutting by graphemes keeps a letter or emoji made of several code units whole.
  const name = graphemes(channel.name);
  const cut = (length: number) => placeholderFor(channel, `${name.slice(0, length).join('')}…`);
  // Halves the gap between a length that is kept and one that is too long. With 10 letters of
  // which 4 fit, it tries 5, 3 and 4 and ends at 4. Length 1 is never measured, so one letter
  // stays even in a very narrow field.
  let [longest, tooLong] = [1, name.length];
  while (longest < tooLong - 1) {
    const middle = Math.floor((longest + tooLong) / 2);
    if (fits(cut(middle))) longest = middle;
    else tooLong = middle;
  }
  return cut(longest);
}
