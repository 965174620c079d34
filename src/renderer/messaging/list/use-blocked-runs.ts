/*
 * Tells which runs of blocked messages are unfolded, message by message. The set of ids belongs to
 * one `blocked` object: another object starts an empty set, and a focused message adds its whole
 * run. The outcome is stored during the render, and the returned functions read it.
 */
import { useMemo, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import { blockedStore } from '../../core/stores/index.ts';
import { type BlockedRun, type BlockedRuns, findBlockedRuns, type ListedMessage } from './entries.ts';

/** Folds what blocked people wrote. A run with the focused message opens, and stays open. */
export function useBlockedRuns(
  messages: readonly ListedMessage[],
  myId: Id | undefined,
  focusedId: Id | undefined,
): { runs: BlockedRuns; isOpen(run: BlockedRun): boolean; toggle(run: BlockedRun): void } {
  const blocked = blockedStore((state) => state.blocked);
  const [opened, setOpened] = useState<{ blocked: typeof blocked; ids: ReadonlySet<Id> }>({
    blocked,
    ids: new Set(),
  });
  const runs = useMemo(
    () => findBlockedRuns(messages, (userId) => userId !== myId && userId in blocked),
    [messages, myId, blocked],
  );

  // Whoever is blocked or released folds everything again.
  let ids = opened.blocked === blocked ? opened.ids : new Set<Id>();
  const focused = focusedId && runs.get(focusedId);
  // A new set is made only while an id is missing; one made at each render would be stored each
  // time, and rendering would never settle.
  if (focused && !focused.messageIds.every((id) => ids.has(id)))
    ids = new Set([...ids, ...focused.messageIds]);
  if (opened.blocked !== blocked || opened.ids !== ids) setOpened({ blocked, ids });

  // One known id is enough, so a run that gains a message stays open.
  const isOpen = (run: BlockedRun) => run.messageIds.some((id) => ids.has(id));
  return {
    runs,
    isOpen,
    toggle(run) {
      const others = [...ids].filter((id) => !run.messageIds.includes(id));
      setOpened({ blocked, ids: new Set(isOpen(run) ? others : [...others, ...run.messageIds]) });
    },
  };
}
