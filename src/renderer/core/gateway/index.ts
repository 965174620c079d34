import { GatewayClient } from './gateway-client.ts';

export * from './gateway-client.ts';

/** The page's one realtime connection. */
export const gateway = new GatewayClient();

// Back on the network or in view: don't sit out a long wait, and notice a connection that died unseen.
window.addEventListener('online', () => gateway.wake());
document.addEventListener('visibilitychange', () => {
  if (document.visibilityState === 'visible') gateway.wake();
});
