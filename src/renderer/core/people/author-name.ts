import type { User } from '../../../domain/records.ts';
import { translate } from '../translate.ts';

/** What a deleted bot has written stays, under a user name that tells of it. */
export const authorName = ({ id, username, display_name }: User): string =>
  username === `silinmis-${id}` ? translate('Silinmiş bot') : display_name;
