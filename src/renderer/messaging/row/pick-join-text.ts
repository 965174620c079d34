import type { Id } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';

const JOIN_WELCOME_TEXTS = [
  translate('sunucuya katıldı. Hoş geldin!'),
  translate('aramıza katıldı. Selam ver! 👋'),
  translate('geldi. Kahveler benden ☕'),
  translate('sunucuya katıldı. İyi eğlenceler!'),
];

/** What stands behind the name of a new member: the same for everybody who reads the message. */
export function pickJoinText(id: Id): string {
  let hash = 7;
  for (const character of id) hash = (hash * 31 + character.charCodeAt(0)) % 2 ** 32;
  return JOIN_WELCOME_TEXTS[hash % 4]!;
}
