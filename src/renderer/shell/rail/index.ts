/** The narrow bar at the left edge: home, conversations that wait, servers and their folders. */
export { DmAvatar, type DmAvatarProps } from './DmAvatar.tsx';
export { buildRailEntries, type RailEntry } from './rail-items.ts';
export { railLayoutStore } from './rail-layout-store.ts';
export { channelBadgeCount, serverBadgeCounts } from './server-marks.ts';
export { ServerPicture } from './ServerPicture.tsx';
export { ServerRail } from './ServerRail.tsx';
