/** Who is mentioned in a text: the server counts it, pages show and highlight it. */

/** Code and addresses first: an "@" inside them calls nobody. Names end where no more of their letters follow. */
const MENTION = /```[^]*?```|`[^`\n]+`|https?:\/\/\S+|(?<![a-z0-9_@])@([a-z0-9_.]{2,32})/gi;

/**
 * The user names that a text mentions by "@", each once and in lower case. Dots at the end belong to the sentence, unless
 * there is somebody whose name has them.
 */
export function mentionsIn(text: string, isUser: (username: string) => boolean): string[] {
  const names = new Set<string>();
  if (!text.includes('@')) return [];
  for (const [, written] of text.matchAll(MENTION)) {
    const name = written?.toLowerCase();
    const known = name && [name, name.replace(/\.+$/, '')].find(isUser);
    if (known) names.add(known);
  }
  return [...names];
}
