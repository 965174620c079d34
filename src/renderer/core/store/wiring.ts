/** Connects the store to the gateway and to the window, once for the life of the page. */
import { forgetAskedAhead } from '../api/index.ts';
import { gateway } from '../gateway/index.ts';
import { allowAttention } from '../notices/attention.ts';
import { clearPendingNotices } from '../notices/desktop-notices.ts';
import { coverStore } from '../stores/covers.ts';
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';
import { change, ClientStore, peek, removeInPlace } from './client-store.ts';
import { receive } from './handle.ts';
import { isWindowActive, openChannelIdOf } from './open-channel.ts';
import { followOpenChannel, readWhatIsOpen, sendWaitingAcks } from './reading.ts';
import { boot, signOut } from './session.ts';

export function connectStore(): void {
  gateway.on(receive);
  gateway.onStatus((gatewayStatus) => {
    if (gatewayStatus === 'connecting') sendWaitingAcks();
    if (gatewayStatus === 'open') forgetAskedAhead();
    ClientStore.setState({ gatewayStatus });
  });
  gateway.onUnauthorized(() => {
    if (!peek().me) return;
    signOut();
    toast.error(translate('Oturumun sona erdi'), { description: translate('Yeniden giriş yap.') });
  });
  window.addEventListener('online', () => {
    if (peek().bootError) void boot();
  });
  window.addEventListener('focus', onWindowActivated);
  document.addEventListener('visibilitychange', onWindowActivated);
  document.addEventListener('fullscreenchange', onWindowActivated);
  coverStore.subscribe(readWhatIsOpen);

  ClientStore.subscribe((state, before) => {
    if (state.unread !== before.unread) dropStaleCounts();
    followOpenChannel(openChannelIdOf(state), openChannelIdOf(before));
  });
}

/** The user is back: what they see is read, and nothing needs to call them. */
function onWindowActivated(): void {
  if (!isWindowActive()) return;
  clearPendingNotices();
  allowAttention();
  readWhatIsOpen();
}

/** Other modules take marks away too, and don't know of the counts. */
function dropStaleCounts(): void {
  const { unread, unreadCount } = peek();
  const stale = Object.keys(unreadCount).filter((id) => !unread[id]);
  change((state) => ({ unreadCount: removeInPlace(state.unreadCount, stale) }));
}
