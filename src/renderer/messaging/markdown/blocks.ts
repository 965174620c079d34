/** How a message text falls into blocks: code, quotes, headings, lists and plain paragraphs. */

type TextPart =
  | { kind: 'text' | 'quote'; text: string }
  | { kind: 'code'; language: string | undefined; code: string };

export type Block =
  | { kind: 'paragraph'; text: string }
  | { kind: 'heading'; level: 1 | 2 | 3; text: string }
  | ListBlock;

export interface ListBlock {
  kind: 'list';
  isOrdered: boolean;
  /** The number of the first item. */
  start: number;
  /** `depth` from 0 to 3. */
  items: { depth: number; text: string }[];
}

export const FENCED_CODE_PATTERN = /```(?:([\w+#.-]{1,24})\n)?([^]*?)```/g;
const HEADING = /^(#{1,3}) (\S.*)$/s;
const LIST_ITEM = /^([ \t]*)([-*]|\d{1,3}\.) (\S.*)$/s;
const MAX_DEPTH = 3;

/** Each is a box that scrolls by itself, and dear to draw; more than that nobody needs in a message. */
const MOST_FENCES = 30;

/** Code first: nothing in it means anything. A fence around nothing is text. */
export function splitCodeBlocks(text: string): TextPart[] {
  const parts: TextPart[] = [];
  let end = 0;
  let count = 0;
  for (const fence of text.matchAll(FENCED_CODE_PATTERN)) {
    if (++count > MOST_FENCES) break;
    const code = fence[2]!.replace(/^\n/, '').replace(/\n$/, '');
    if (!code.trim()) continue;
    parts.push(...splitQuotes(text.slice(end, fence.index)), { kind: 'code', language: fence[1], code });
    end = fence.index + fence[0].length;
  }
  parts.push(...splitQuotes(text.slice(end)));
  const shown = parts
    .map((part, place) => withoutEdges(part, parts[place - 1], parts[place + 1]))
    .filter((part) => part.kind === 'code' || part.text !== '');
  // Marks around nothing are what was meant.
  return shown.length ? shown : [{ kind: 'text', text }];
}

/** The text with blanks in the place of its code, in which marks mean nothing. */
export function withBlankCode(text: string): string {
  let count = 0;
  return text.replace(FENCED_CODE_PATTERN, (fence) =>
    ++count > MOST_FENCES ? fence : ' '.repeat(fence.length),
  );
}

/** A block ends its line by itself: the line break beside it would show as an empty line. */
function withoutEdges(part: TextPart, before: TextPart | undefined, after: TextPart | undefined): TextPart {
  if (part.kind === 'code') return part;
  let { text } = part;
  if (before && before.kind !== 'text') text = text.replace(/^\n/, '');
  if (after && after.kind !== 'text') text = text.replace(/\n$/, '');
  return { ...part, text };
}

/** Lines that begin with "> " are quoted, and with ">>> " everything that follows too. */
function splitQuotes(text: string): TextPart[] {
  const parts: { kind: 'text' | 'quote'; lines: string[] }[] = [];
  const add = (kind: 'text' | 'quote', ...lines: string[]) => {
    const last = parts.at(-1);
    if (last?.kind === kind) last.lines.push(...lines);
    else parts.push({ kind, lines });
  };
  const lines = text.split('\n');
  for (const [place, line] of lines.entries()) {
    if (line.startsWith('>>> ')) {
      add('quote', line.slice(4), ...lines.slice(place + 1));
      break;
    }
    if (line === '>' || line.startsWith('> ')) add('quote', line.slice(2));
    else add('text', line);
  }
  return parts.map((part) => ({ kind: part.kind, text: part.lines.join('\n') }));
}

export function parseBlocks(text: string): Block[] {
  const blocks: Block[] = [];
  let paragraph: string[] = [];
  const endParagraph = () => {
    const joined = paragraph.join('\n');
    if (joined) blocks.push({ kind: 'paragraph', text: joined });
    paragraph = [];
  };
  for (const line of text.split('\n')) {
    const heading = HEADING.exec(line);
    const item = LIST_ITEM.exec(line);
    if (heading) {
      endParagraph();
      blocks.push({ kind: 'heading', level: heading[1]!.length as 1 | 2 | 3, text: heading[2]! });
    } else if (item) {
      endParagraph();
      addItem(blocks, item[1]!, item[2]!, item[3]!);
    } else paragraph.push(line);
  }
  endParagraph();
  return blocks;
}

function addItem(blocks: Block[], indent: string, marker: string, text: string): void {
  const item = { depth: Math.min(MAX_DEPTH, Math.floor(indent.replaceAll('\t', '  ').length / 2)), text };
  const isOrdered = marker.endsWith('.');
  const last = blocks.at(-1);
  if (last?.kind === 'list' && last.isOrdered === isOrdered) last.items.push(item);
  else
    blocks.push({
      kind: 'list',
      isOrdered,
      start: isOrdered ? Number.parseInt(marker, 10) : 1,
      items: [item],
    });
}
