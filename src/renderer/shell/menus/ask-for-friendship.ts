/*
 * Sends a friend request to a person, addressed by username and tag, and tells the outcome in a
 * toast.
 */
import type { User } from '../../../domain/records.ts';
import { sendFriendRequest } from '../../core/people/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../kit/index.ts';

/** Says itself how it went. */
export async function askForFriendship(user: User): Promise<void> {
  const result = await sendFriendRequest(`${user.username}#${user.tag}`);
  // A refusal comes back as a result, and its error is shown as it is.
  if (!result.ok) return void toast.error(result.error);
  toast(translate('{name} adlı kişiye arkadaşlık isteği gönderildi', { name: user.display_name }));
}
