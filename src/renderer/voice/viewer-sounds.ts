/** Tells somebody who streams, by ear, that a viewer has come or gone. */
import type { Id } from '../../domain/records.ts';
import { uiTones } from '../core/sounds/index.ts';
import { followState } from '../core/store/index.ts';
import { voiceFacade, voiceSessionStore } from '../core/voice/index.ts';
import { currentViewers } from './viewers.ts';

/** Who comes back so soon has only lost the connection. */
const COMES_BACK_MS = 30_000;

let viewerSetBefore: ReadonlySet<Id> | null = null;
/** Viewers who left the channel, and when. */
const recentlyLeftViewers = new Map<Id, number>();

function updateViewerSounds(): void {
  const viewers = currentViewers();
  const before = viewerSetBefore;
  viewerSetBefore = viewers?.ids ?? null;
  // Who watches already when it is first looked is no news.
  if (!viewers || !before) return;

  const now = Date.now();
  for (const [id, leftAt] of recentlyLeftViewers) {
    if (now - leftAt > COMES_BACK_MS) recentlyLeftViewers.delete(id);
  }
  const gone = [...before].filter((id) => !viewers.ids.has(id));
  for (const id of gone) {
    if (!viewers.inChannel.has(id)) recentlyLeftViewers.set(id, now);
  }
  const isNews = (id: Id) => !recentlyLeftViewers.delete(id) && !voiceFacade.isQuiet(id);
  const come = [...viewers.ids].filter((id) => !before.has(id)).filter(isNews);
  if (come.length) uiTones.viewerJoin();
  else if (gone.some((id) => viewers.inChannel.has(id))) uiTones.viewerLeave();
}

/** Plays the sounds from now on. Returns what ends it. */
export function setupViewerSounds(): () => void {
  const ends = [
    followState(['voiceStates'], updateViewerSounds),
    voiceSessionStore.subscribe((now, before) => {
      const isSame =
        now.sharing === before.sharing && now.channelId === before.channelId && now.status === before.status;
      if (!isSame) updateViewerSounds();
    }),
  ];
  return () => ends.forEach((end) => end());
}
