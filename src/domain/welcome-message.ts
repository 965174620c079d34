/** The line that greets a new member: page and server fill it alike. */

interface Newcomer {
  /** What the new member is called. */
  user: string;
  server: string;
  /** Members, the new one among them. */
  members: number;
}

/** Puts the facts in the place of their variables, each of which has several names. */
export function fillWelcomeMessage(template: string, { user, server, members }: Newcomer): string {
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
  return template.replace(/\{([^{}]+)\}/g, (token, word: string) =>
    Object.hasOwn(values, word) ? values[word]! : token,
  );
}
