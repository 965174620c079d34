import type { Message } from '../../../domain/records.ts';
import { translate } from '../translate.ts';

const NOTICE_PREVIEW_MAX = 180;
const MAX_LINES = 3;

/** What of the message dialect goes before a text is shown as plain text, in this order. */
const PLAIN: readonly (readonly [RegExp, string])[] = [
  // Code, then bold and underlined text
  [/```(?:[^\n`]*\n)?([\s\S]*?)```/g, '$1'],
  [/`([^`\n]+)`/g, '$1'],
  [/\*\*([\s\S]+?)\*\*/g, '$1'],
  [/__([\s\S]+?)__/g, '$1'],
  // Links with a label, headings, lists
  [/\[([^\]\n]+)\]\(<?https?:\/\/[^\s)>]+>?\)/g, '$1'],
  [/^#{1,3} +(?=\S)/gm, ''],
  [/^(\s*)[-*] +(?=\S)/gm, '$1• '],
  // Struck out and slanted text
  [/~~([\s\S]+?)~~/g, '$1'],
  [/(?<![\p{L}\p{N}_*])\*([^\s*][^*\n]*)\*/gu, '$1'],
  // Addresses without a card, quotes
  [/<(https?:\/\/[^\s>]+)>/g, '$1'],
  [/^> ?/gm, ''],
];

/** A message in a few plain lines. `content` is its text with names in place of tokens. */
export function messagePreviewText(
  message: Pick<Message, 'content' | 'attachments'>,
  content = message.content,
): string {
  const hidden = content.replace(/\|\|[\s\S]*?(?:\|\||$)/g, () => translate('(sürpriz)'));
  const plain = PLAIN.reduce((text, [pattern, kept]) => text.replace(pattern, kept), hidden).trim();
  const lines = plain.split('\n').filter((line) => line.trim());
  const first = lines.slice(0, MAX_LINES).join('\n') + (lines.length > MAX_LINES ? ' …' : '');
  if (!first) return attachmentsText(message.attachments);
  return first.length > NOTICE_PREVIEW_MAX ? `${first.slice(0, NOTICE_PREVIEW_MAX - 1).trimEnd()}…` : first;
}

function attachmentsText(files: Message['attachments']): string {
  const [file, ...others] = files;
  if (!file) return translate('Mesaj gönderdi');
  const areImages = files.every(({ content_type }) => content_type.startsWith('image/'));
  if (others.length) {
    return areImages
      ? translate('{n} görsel gönderdi', { n: files.length })
      : translate('{n} dosya gönderdi', { n: files.length });
  }
  return areImages
    ? translate('Bir görsel gönderdi')
    : translate('Dosya gönderdi: {name}', { name: file.filename });
}
