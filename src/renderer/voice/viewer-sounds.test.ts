/*
 * Checks when a streamer hears viewers come and go. The two tones are replaced by notes in a list,
 * and fake timers move the clock across the limit for a quick return. Each step puts a new set of
 * voice states into the store and reads what was heard because of it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { VoiceState } from '../../domain/records.ts';
import { uiTones } from '../core/sounds/index.ts';
import { ClientStore, voiceStateKey } from '../core/store/index.ts';
import { atTheTable, voiceState } from '../core/store/records-for-tests.ts';
import { IDLE_VOICE_SESSION, type ShareInfo, voiceSessionStore } from '../core/voice/index.ts';
import { setupViewerSounds } from './viewer-sounds.ts';

const heard: string[] = [];
vi.spyOn(uiTones, 'viewerJoin').mockImplementation(() => void heard.push('join'));
vi.spyOn(uiTones, 'viewerLeave').mockImplementation(() => void heard.push('leave'));

const watches = { watching: 'ali' };
/**
 * Replaces all voice states: leaving somebody out means they left the channel, while an empty
 * object keeps them there without watching.
 */
const put = (people: Record<string, Partial<VoiceState>>) =>
  ClientStore.setState({
    voiceStates: Object.fromEntries(
      Object.entries(people).map(([id, fields]) => {
        const state = voiceState(id, fields);
        return [voiceStateKey(state), state];
      }),
    ),
  });
const sounds = (people: Record<string, Partial<VoiceState>>) => {
  put(people);
  // Empties the list as it returns it, so a step reports only its own sounds.
  return heard.splice(0);
};

let end: () => void;
beforeEach(() => {
  vi.useFakeTimers();
  ClientStore.setState(atTheTable());
  // Veli must be watching before the session below begins to share, or he would count as a
  // newcomer.
  put({ veli: watches });
  end = setupViewerSounds();
  voiceSessionStore.setState({ status: 'connected', channelId: 'oda', sharing: {} as ShareInfo });
});
afterEach(() => {
  end();
  voiceSessionStore.setState(IDLE_VOICE_SESSION);
  vi.useRealTimers();
});

test('a viewer who comes and one who stops are heard; whoever was there at the start is not', () => {
  expect(heard).toEqual([]);
  expect(sounds({ veli: watches, can: watches })).toEqual(['join']);
  expect(sounds({ veli: watches, can: {} })).toEqual(['leave']);
  expect(sounds({ veli: watches, can: watches })).toEqual(['join']);
  // Veli's state changes, but the set of viewers doesn't.
  expect(sounds({ veli: { ...watches, muted: true }, can: watches })).toEqual([]);
});

// The limit is 30,000 ms. After 29,000 the departure is still remembered and the return stays
// silent; after 31,000 it is forgotten and the return is heard.
test.each([
  ['soon', 29_000, []],
  ['later', 31_000, ['join']],
])('somebody who left the channel comes back %s', (_, ms, expected) => {
  // Leaving the channel makes no sound, unlike stopping to watch while staying in it.
  expect(sounds({})).toEqual([]);
  vi.advanceTimersByTime(ms);
  expect(sounds({ veli: {} })).toEqual([]);
  expect(sounds({ veli: watches })).toEqual(expected);
});
