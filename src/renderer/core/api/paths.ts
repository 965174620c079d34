type Value = string | number | boolean | null | undefined;

/** A path whose inserted values are percent-encoded: path`/api/users/${id}`. */
export const path = (texts: TemplateStringsArray, ...values: (string | number)[]): string =>
  // "@me" stands for oneself in many paths, and an encoded "@" would be another text to some servers.
  String.raw({ raw: texts }, ...values.map((value) => encodeURIComponent(value).replaceAll('%40', '@')));

/** Query parameters; those without a value (missing, empty or false) are left out, true is written "1". */
export const query = (fields: Record<string, Value>): string =>
  Object.entries(fields)
    .filter(([, value]) => value != null && value !== '' && value !== false)
    .map(([name, value]) => `${name}=${encodeURIComponent(value === true ? 1 : String(value))}`)
    .join('&');

/** A path followed by its query, if there is any. */
export function withQuery(target: string, fields: Record<string, Value>): string {
  const parameters = query(fields);
  return parameters ? `${target}?${parameters}` : target;
}

export const ME_PATH = '/api/me';
export const serverPath = (serverId: string): string => path`/api/servers/${serverId}`;

/** Messages in one page of a channel. */
export const MESSAGE_PAGE_SIZE = 50;

/** A page of messages: the newest, or the one beside a message. */
export const messagesPath = (
  channelId: string,
  place: { before?: string; after?: string; around?: string } = {},
): string => withQuery(path`/api/channels/${channelId}/messages`, { limit: MESSAGE_PAGE_SIZE, ...place });
