import { put, voiceStateKey, without } from '../client-store.ts';
import type { EventHandlers } from './event-handlers.ts';

export const voiceEvents: EventHandlers = {
  voice_state_update: ({ voiceStates }, voiceState) => {
    const key = voiceStateKey(voiceState);
    return {
      voiceStates: voiceState.channel_id ? put(voiceStates, key, voiceState) : without(voiceStates, [key]),
    };
  },
};
