import { joinGroups } from '../channels/ChannelMenu.tsx';
import type { MenuItemRecord } from '../kit/index.ts';

export type MaybeItem = MenuItemRecord | false | undefined;

/** One menu out of groups with lines between them. What isn't offered leaves nothing behind. */
export const menuOfGroups = (...groups: readonly (readonly MaybeItem[])[]): MenuItemRecord[] =>
  joinGroups(groups.map((group) => group.filter((item) => item !== undefined && item !== false)));
