/** Role mentions inside message text: `<@&{role id}>`. */
import type { Id, Role } from '../../../domain/records.ts';
import { translate } from '../translate.ts';
import { encodeNames } from './names-in-text.ts';

const ROLE_TOKEN_PATTERN = /<@&([0-9a-f-]{36})>/g;

/** Typed names become tokens, of roles that may be mentioned. Everyone's own role never is. */
export const encodeRoleMentions = (text: string, roles: readonly Role[]): string =>
  encodeNames(
    text,
    roles.filter((role) => role.mentionable && role.position > 0),
    '@',
    (id) => `<@&${id}>`,
    'i',
  );

export const roleTokensToText = (text: string, roles: readonly Role[]): string =>
  text.includes('<@&')
    ? text.replace(
        ROLE_TOKEN_PATTERN,
        (_, id: Id) => `@${roles.find((role) => role.id === id)?.name ?? translate('silinmiş rol')}`,
      )
    : text;

export const mentionsMyRoles = (text: string, myRoles: readonly Id[], roles: readonly Role[]): boolean =>
  myRoles.length > 0 &&
  text.includes('<@&') &&
  Array.from(text.matchAll(ROLE_TOKEN_PATTERN), ([, id]) => id!).some(
    (id) => myRoles.includes(id) && roles.some((role) => role.id === id && role.mentionable),
  );
