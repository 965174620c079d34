/*
 * Remembers opened groups by the ids of their messages, since `findBlockedGroups` builds the
 * groups anew when its input changes. Each render first settles that set: another `blocked` object
 * empties it, then the focused group is added. `isOpen` and `toggle` work on the settled set.
 */
import { useMemo, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import { blockedStore } from '../../core/people/index.ts';
import { type BlockedGroup, type BlockedGroups, findBlockedGroups, type ListedMessage } from './entries.ts';

/** Folds what blocked people wrote. A group with the focused message opens, and stays open. */
export function useBlockedGroups(
  messages: readonly ListedMessage[],
  myId: Id | undefined,
  focusedId: Id | undefined,
): { groups: BlockedGroups; isOpen(group: BlockedGroup): boolean; toggle(group: BlockedGroup): void } {
  const blocked = blockedStore((state) => state.blocked);
  const [opened, setOpened] = useState<{ blocked: typeof blocked; ids: ReadonlySet<Id> }>({
    blocked,
    ids: new Set(),
  });
  const groups = useMemo(
    () => findBlockedGroups(messages, (userId) => userId !== myId && userId in blocked),
    [messages, myId, blocked],
  );

  // Whoever is blocked or released folds everything again.
  let ids = opened.blocked === blocked ? opened.ids : new Set<Id>();
  const focused = focusedId && groups.get(focusedId);
  if (focused && !focused.messageIds.every((id) => ids.has(id)))
    ids = new Set([...ids, ...focused.messageIds]);
  // Setting state while rendering makes React render again at once. That ends because `opened`
  // then holds this `blocked` and these `ids`.
  if (opened.blocked !== blocked || opened.ids !== ids) setOpened({ blocked, ids });

  const isOpen = (group: BlockedGroup) => group.messageIds.some((id) => ids.has(id));
  return {
    groups,
    isOpen,
    toggle(group) {
      // With ids {1, 2} and a group of 2 and 3, the 2 makes it open, so a toggle leaves {1}.
      const others = [...ids].filter((id) => !group.messageIds.includes(id));
      setOpened({ blocked, ids: new Set(isOpen(group) ? others : [...others, ...group.messageIds]) });
    },
  };
}
