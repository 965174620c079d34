/** Brings any message into view, wherever it stands. */
import type { Id } from '../../../domain/records.ts';
import { findPost } from '../../core/forums/index.ts';
import { ClientStore, fromHere, goToChat, viewedPlace } from '../../core/store/index.ts';
import { composerStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import { findRow, flashRow } from './find-row.ts';
import { glide } from './glide.ts';
import { markUserScroll } from './user-scroll.ts';

/** The channel of the last jump. */
let goal: Id | undefined;

/**
 * Begins a jump. Tells later whether it is still wanted: only from here, and of jumps into several channels the last.
 */
export function beginJump(channelId: Id): () => boolean {
  goal = channelId;
  const isStillHere = fromHere();
  return () => viewedPlace().place === channelId || (goal === channelId && isStillHere());
}

/** Opens the channel or conversation; its list then centres the message. */
export async function jumpToMessage(
  channelId: Id,
  messageId: Id,
  isWanted = beginJump(channelId),
): Promise<void> {
  await findPost(channelId);
  const { loadAround, jumpToPresent } = ClientStore.getState();
  const isLoaded = () => ClientStore.getState().messages[channelId]?.items.some(({ id }) => id === messageId);
  if (!isLoaded()) {
    if (!(await loadAround(channelId, messageId))) {
      toast.error(translate('Bu mesaj artık yok ya da göremiyorsun.'));
      return;
    }
    // Somewhere else is wanted by now.
    if (!isLoaded()) return;
    // Nobody has seen the history there: whoever comes later finds the present.
    if (!isWanted()) void jumpToPresent(channelId);
  }
  if (!isWanted()) return;
  const { dms, knownChannels } = ClientStore.getState();
  const serverId = knownChannels[channelId]?.server_id ?? null;
  if (!serverId && !dms[channelId]) return;
  if (goToChat(serverId, channelId)) composerStore.getState().setFocus({ channelId, messageId });
  else void jumpToPresent(channelId);
}

/** Scrolls to a message that is probably on the screen already; if it isn't, `jumpToMessage` goes there. */
export function scrollToMessage(messageId: Id, channelId: Id): void {
  const row = findRow(messageId);
  const list = row?.closest('[data-chat-log]');
  if (!row || !list) {
    void jumpToMessage(channelId, messageId);
    return;
  }
  markUserScroll();
  glide(list, (behavior) => row.scrollIntoView({ block: 'center', behavior }));
  flashRow(row);
}
