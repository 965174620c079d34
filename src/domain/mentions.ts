/** Who is mentioned in a text: the server counts it, pages show and highlight it. */
import { foldForSearch } from './fold.ts';

/** "@" and a name, which ends where no more letters follow: many write it as it is spoken, "@İsmail" or "@Gökçe". */
export const WRITTEN_MENTION = /(?<![A-Za-z\u00c0-\u024f0-9_@])@(?<user>[A-Za-z\u00c0-\u024f0-9_.]{2,32})/;
/** Code and addresses first: an "@" inside them calls nobody. */
const MENTIONS = new RegExp(`\`\`\`[^]*?\`\`\`|\`[^\`\\n]+\`|https?://\\S+|${WRITTEN_MENTION.source}`, 'g');

/**
 * Whom a name behind "@" means, if there is such a user. Dots at the end belong to the sentence, unless there is
 * somebody whose name has them.
 */
export function mentionedUser(written: string, isUser: (username: string) => boolean): string | undefined {
  const name = foldForSearch(written);
  return [name, name.replace(/\.+$/, '')].find(isUser);
}

/** The user names that a text mentions, each once. */
export function mentionsIn(text: string, isUser: (username: string) => boolean): string[] {
  const names = new Set<string>();
  if (!text.includes('@')) return [];
  for (const { groups } of text.matchAll(MENTIONS)) {
    const known = groups?.user && mentionedUser(groups.user, isUser);
    if (known) names.add(known);
  }
  return [...names];
}
