import { withOwnChange } from '../../own-changes.ts';
import { put, voiceStateKey, without } from '../client-store.ts';
import type { EventHandlers } from './event-handlers.ts';

export const voiceEvents: EventHandlers = {
  voice_state_update: ({ voiceStates }, told) => {
    const key = voiceStateKey(told);
    const voiceState = withOwnChange(`voice ${key}`, told);
    return {
      voiceStates: voiceState.channel_id ? put(voiceStates, key, voiceState) : without(voiceStates, [key]),
    };
  },
};
