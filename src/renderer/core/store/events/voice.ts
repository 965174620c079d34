/*
 * Applies a voice state to the map and to the index by channel together, so that both agree on who
 * is where.
 */
import { withOwnChange } from '../../own-changes.ts';
import { moveInVoice } from '../indexes.ts';
import { changeInPlace, voiceStateKey } from '../client-store.ts';
import type { EventHandlers } from './event-handlers.ts';

export const voiceEvents: EventHandlers = {
  voice_state_update: ({ voiceStates }, told) => {
    const key = voiceStateKey(told);
    const voiceState = withOwnChange(`voice ${key}`, told);
    const after = voiceState.channel_id ? voiceState : undefined;
    // Has to run first: it needs the old state, which the next line replaces.
    moveInVoice(voiceStates, voiceStates[key], after);
    return { voiceStates: changeInPlace(voiceStates, key, after) };
  },
};
