/** The narrow bar at the left edge: home, conversations that wait, servers and their folders. */
export { DmAvatar } from './DmAvatar.tsx';
export { railLayoutStore, serversInRailOrder } from './rail-layout-store.ts';
export { ServerPicture } from './ServerPicture.tsx';
export { ServerRail } from './ServerRail.tsx';
