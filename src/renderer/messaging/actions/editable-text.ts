/**
 * A message text as its author edits it: with names in the places of its tokens. Not every name leads back to its
 * token (the role may be gone, the channel hidden), so the tokens are remembered by where their names stand.
 */
import type { Id } from '../../../domain/records.ts';
import { displayText } from '../../core/store/index.ts';
import { EMOJI_TOKEN_SOURCE } from '../../core/tokens/index.ts';

export interface EditableText {
  text: string;
  names: readonly Name[];
}

/** A token, and from where to where the text shows its name. */
interface Name {
  token: string;
  start: number;
  end: number;
}

const TOKENS = new RegExp(`${EMOJI_TOKEN_SOURCE}|<(?:@&|#)[0-9a-f-]{36}>`, 'g');

export function editableText(content: string, channelId: Id): EditableText {
  const names: Name[] = [];
  let text = '';
  let end = 0;
  for (const { 0: token, index } of content.matchAll(TOKENS)) {
    text += content.slice(end, index);
    const name = displayText(token, channelId);
    names.push({ token, start: text.length, end: text.length + name.length });
    text += name;
    end = index + token.length;
  }
  return { text: text + content.slice(end), names };
}

/** The edited text with the old tokens wherever their names still stand. */
export function withTokens({ text, names }: EditableText, edited: string): string {
  const head = sharedStart(text, edited);
  const tail = sharedEnd(text.slice(head), edited.slice(head));
  const growth = edited.length - text.length;
  // What stands in an unchanged part is certain, even where two hidden channels have the same name.
  const places = names.map(({ start, end }) => {
    if (end < head || (end === head && endsName(edited, end))) return start;
    return start >= text.length - tail ? start + growth : undefined;
  });

  let result = '';
  let done = 0;
  for (const [index, { token, start, end }] of names.entries()) {
    const limit = places.slice(index + 1).find((place) => place !== undefined) ?? edited.length;
    const place = places[index] ?? findName(edited.slice(0, limit), text.slice(start, end), done);
    if (place === undefined) continue;
    result += edited.slice(done, place) + token;
    done = place + end - start;
  }
  return result + edited.slice(done);
}

function findName(text: string, name: string, from: number): number | undefined {
  const place = text.indexOf(name, from);
  return place >= 0 && endsName(text, place + name.length) ? place : undefined;
}

/** "#genel" isn't in "#genel-sohbet". */
const endsName = (text: string, end: number): boolean =>
  text[end - 1] === ':' || !/^[\p{L}\p{N}_-]/u.test(text.slice(end, end + 2));

function sharedStart(a: string, b: string): number {
  let length = 0;
  while (length < a.length && a[length] === b[length]) length++;
  return length;
}

function sharedEnd(a: string, b: string): number {
  let length = 0;
  while (length < Math.min(a.length, b.length) && a.at(-1 - length) === b.at(-1 - length)) length++;
  return length;
}
