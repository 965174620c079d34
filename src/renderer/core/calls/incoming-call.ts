/*
 * Puts a call into `incomingCall`, takes it out after `RING_MS`, and shows a desktop notice when
 * the window isn't active. The tones and the closing of the notice are left to the subscriptions
 * in `setupCalls`, which find the notice through `callNoticeKey`.
 */
import type { Id, User } from '../../../domain/records.ts';
import { requestAttention } from '../notices/attention.ts';
import { showDesktopNotice } from '../notices/desktop-notices.ts';
import { notifyStore } from '../notices/notify-store.ts';
import { quietState } from '../notices/quiet.ts';
import { ClientStore, peek, voiceStateKey } from '../store/client-store.ts';
import { goToPlace } from '../store/go-to-place.ts';
import { isWindowActive } from '../store/open-channel.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { translate } from '../translate.ts';

/** Nobody answers after that. */
export const RING_MS = 30_000;
let incomingCallTimer: ReturnType<typeof setTimeout> | undefined;

export const callNoticeKey = (channelId: Id): string => `call-${channelId}`;

/** Somebody calls. The ringing and what is shown of it follow `incomingCall`. */
export function ringIncomingCall(channelId: Id, from: User): void {
  const { me, voiceStates } = peek();
  const mine = me && voiceStates[voiceStateKey({ server_id: null, user_id: me.id })];
  if (mine?.channel_id === channelId) return;
  ClientStore.setState({ incomingCall: { channelId, from } });
  clearTimeout(incomingCallTimer);
  // Answering or declining leaves this timer running; it then finds no call of this channel and
  // does nothing. A newer call replaces it.
  incomingCallTimer = setTimeout(() => {
    if (peek().incomingCall?.channelId === channelId) ClientStore.setState({ incomingCall: null });
  }, RING_MS);
  if (isWindowActive()) return;
  requestAttention();
  if (!notifyStore.getState().desktop || quietState().desktop) return;
  showDesktopNotice({
    key: callNoticeKey(channelId),
    title: from.display_name,
    author: from,
    showAuthor: false,
    text: translate('Seni arıyor'),
    call: true,
    onClick: () => void goToPlace(null, channelId),
    stillWanted: () => !quietState().desktop,
  });
}

// Otherwise the timer of one account could still fire under the next.
emptyOnSignOut(() => clearTimeout(incomingCallTimer));
