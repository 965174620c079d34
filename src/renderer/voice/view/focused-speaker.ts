/** Who is shown large while no stream is watched. */
import { useEffect, useRef, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import { ClientStore, type VoiceOccupant } from '../../core/store/index.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { SPEAKER_SWITCH_MS } from '../constants.ts';
import { pinnedTileStore } from '../stage-layout.ts';

export interface Focus {
  id: Id;
  /** By me; otherwise because they speak. */
  pinned: boolean;
}

/**
 * A pin comes first, whatever the layout preference. Otherwise the speaker layout must be chosen
 * and at least two people present; null leaves the stage to the grid.
 */
export function useFocusedSpeaker(channelId: Id, occupants: readonly VoiceOccupant[]): Focus | null {
  const myId = ClientStore(({ me }) => me?.id);
  const pinned = pinnedTileStore(({ channel, user }) => (channel === channelId ? user : null));
  const isWanted = prefsStore(({ voiceLayout }) => voiceLayout === 'speaker');
  const ids = occupants.map(({ user }) => user.id);
  const speaker = useTrackedSpeaker(ids, myId, isWanted);

  if (pinned && ids.includes(pinned)) return { id: pinned, pinned: true };
  if (!isWanted || ids.length < 2) return null;
  // The tracked speaker may have left since the last look, hence the check. Until somebody speaks,
  // the first person other than me stands in; ids[0] covers a list without another.
  const id = speaker && ids.includes(speaker) ? speaker : (ids.find((other) => other !== myId) ?? ids[0]!);
  return { id, pinned: false };
}

interface TrackedSpeaker {
  id: Id | null;
  /** When the last switch was, in ms. */
  since: number;
}

/** Stays with whoever speaks, and doesn't jump between two who answer each other. */
export function followSpeaker(
  tracked: TrackedSpeaker,
  present: readonly Id[],
  speaking: readonly Id[],
  now: number,
): TrackedSpeaker {
  const { id, since } = tracked;
  const next = speaking[0] ?? null;
  // Somebody who left is replaced at once, or by null if all are silent, and since stays as it
  // was.
  if (id && !present.includes(id)) return { id: next, since };
  if (id && speaking.includes(id)) return tracked;
  // A switch needs more than SPEAKER_SWITCH_MS since the last one; at exactly that distance the
  // old speaker stays, as they do while nobody speaks.
  return next && now - since > SPEAKER_SWITCH_MS ? { id: next, since: now } : tracked;
}

/**
 * The speaking map may stay unchanged while the waiting time runs out, so a timer looks again
 * besides the subscription.
 */
const LOOK_EVERY_MS = 500;

function useTrackedSpeaker(ids: readonly Id[], myId: Id | undefined, isWanted: boolean): Id | null {
  const [speaker, setSpeaker] = useState<Id | null>(null);
  // With -Infinity the first speaker is taken without waiting.
  const tracked = useRef<TrackedSpeaker>({ id: null, since: -Infinity });
  // The same text until somebody comes or goes.
  const present = ids.join(' ');
  // Depends on the joined text because ids is a new array on every render, which would restart the
  // timer each time. Splitting it again needs ids without spaces.
  useEffect(() => {
    if (!isWanted) return;
    const everybody = present.split(' ');
    const look = () => {
      const { speaking } = voiceSessionStore.getState();
      const others = everybody.filter((id) => id !== myId && speaking[id]);
      tracked.current = followSpeaker(tracked.current, everybody, others, performance.now());
      setSpeaker(tracked.current.id);
    };
    look();
    const timer = setInterval(look, LOOK_EVERY_MS);
    const end = voiceSessionStore.subscribe((now, before) => {
      if (now.speaking !== before.speaking) look();
    });
    return () => {
      clearInterval(timer);
      end();
    };
  }, [present, myId, isWanted]);
  return speaker;
}
