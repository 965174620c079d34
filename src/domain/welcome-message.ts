/** The line that greets a new member: page and server fill it alike. */

interface Newcomer {
  /** What the new member is called. */
  user: string;
  server: string;
  /** Members, the new one among them. */
  members: number;
}

/** Behind an "@" it keeps a name from calling somebody. Nobody sees it. */
const JOINER = '\u2060';

/** Puts the facts in the place of their variables, each of which has several names. A newcomer's name calls nobody. */
export function fillWelcomeMessage(template: string, newcomer: Newcomer): string {
  const { server, members } = newcomer;
  const user = newcomer.user.replaceAll('@', `@${JOINER}`);
  const values: Record<string, string> = {
    kullanıcı: user,
    kullanici: user,
    user,
    sunucu: server,
    server,
    sunucu_adı: server,
    üye_sayısı: String(members),
    uye_sayisi: String(members),
    members: String(members),
  };
  return template.replace(/(@?)\{([^{}]+)\}/g, (token, sign: string, word: string) =>
    Object.hasOwn(values, word) ? sign + (sign && JOINER) + values[word]! : token,
  );
}
