import type { Id, VoiceState } from '../../../domain/records.ts';
import type { StoreHooks } from './types.ts';

/** What other modules have added to the store's actions. */
export const storeHooks: Partial<StoreHooks> = {};

/** A later registration of the same hook replaces the earlier one. */
export function registerStoreHooks(hooks: Partial<StoreHooks>): void {
  Object.assign(storeHooks, hooks);
}

/** Hears of every change of a voice state; a missing state means that the user wasn't or isn't in voice. */
type VoiceStateListener = (userId: Id, before: VoiceState | undefined, after: VoiceState | undefined) => void;

let voiceStateListener: VoiceStateListener | undefined;

/** There is one, the voice engine's. */
export function setVoiceStateListener(next: VoiceStateListener): void {
  voiceStateListener = next;
}

export const tellVoiceStateListener: VoiceStateListener = (...change) => voiceStateListener?.(...change);
