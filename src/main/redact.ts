/** Takes secrets out of a line before it is written to the log. */
export const redact = (line: string): string =>
  rules.reduce((text, [secret, shown]) => text.replace(secret, shown), line);

const rules: [secret: RegExp, shown: string][] = [
  [/\b(access_token|token|ticket|join_request)=[^&\s"'\\]+/gi, '$1=<gizli>'],
  [/\beyJ[\w-]{8,}\.[\w-]{8,}\.[\w-]+/g, '<jwt>'],
  [/a=ice-(pwd|ufrag):[^\s"'\\]+/gi, 'a=ice-$1:<gizli>'],
  // A link that resets a password.
  [/(\/sifre\/)[\w-]+/gi, '$1<gizli>'],
];
