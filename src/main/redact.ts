/** Takes secrets out of a line before it is written to the log. */
export const redact = (line: string): string =>
  rules.reduce((text, [secret, shown]) => text.replace(secret, shown), line);

/** Each takes a time that grows with the line alone: lines hold what any web page may send. */
const rules: [secret: RegExp, shown: string][] = [
  [/\b(access_token|token|ticket|join_request)=[^&\s"'\\]+/gi, '$1=<gizli>'],
  // Looked for only where a word begins that two others follow.
  [/(?<![\w-])(?=[\w-]+\.[\w-]{8,}\.[\w-])([\w-]*?)\beyJ[\w-]{8,}\.[\w-]{8,}\.[\w-]+/g, '$1<jwt>'],
  [/a=ice-(pwd|ufrag):[^\s"'\\]+/gi, 'a=ice-$1:<gizli>'],
  // A link that resets a password.
  [/(\/sifre\/)[\w-]+/gi, '$1<gizli>'],
];
