/*
 * Merges the optional parts of a server's payload into the shared extras store, in a single
 * update. Rules, acceptance and entry sound are kept per server, and only undefined leaves the old
 * value: null is stored like an answer.
 */
import type { Id, ServerPayload } from '../../../domain/records.ts';
import { serverExtrasStore } from '../stores/server-extras-store.ts';

/** Takes what a loaded server tells beside its channels and members; what it doesn't tell stays as it is. */
export const applyServerExtras = (serverId: Id, payload: ServerPayload): void =>
  serverExtrasStore.setState(({ voiceStatus, rules, accepted, entrySound }) => {
    // Statuses are keyed by channel, so `server_id` tells whose they are. An empty list clears
    // this server's, and those of other servers stay.
    const elsewhere = Object.entries(voiceStatus).filter(([, status]) => status.server_id !== serverId);
    const here = payload.voice_statuses?.map((status) => [status.channel_id, status] as const);
    return {
      voiceStatus: here ? Object.fromEntries([...elsewhere, ...here]) : voiceStatus,
      rules: payload.rules === undefined ? rules : { ...rules, [serverId]: payload.rules },
      accepted:
        payload.rules_accepted_at === undefined
          ? accepted
          : { ...accepted, [serverId]: payload.rules_accepted_at },
      entrySound:
        payload.entry_sound_id === undefined
          ? entrySound
          : { ...entrySound, [serverId]: payload.entry_sound_id },
    };
  });
