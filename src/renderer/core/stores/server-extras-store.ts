/** What servers have besides channels and members: rules, statuses of voice channels, entry sounds. */
import { looksAfter } from '../../../domain/permissions.ts';
import type { Bits, Id, ServerRules, Time, VoiceChannelStatus } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { emptyOnSignOut } from './sign-out.ts';

interface ServerExtrasState {
  /** By voice channel. */
  voiceStatus: Record<Id, VoiceChannelStatus>;
  /** The others by server. */
  rules: Record<Id, ServerRules | null>;
  /** When I accepted the rules. */
  accepted: Record<Id, Time | null>;
  /** The sound that greets me in voice. */
  entrySound: Record<Id, Id | null>;
  /** The server whose rules are shown. */
  rulesOpen: Id | null;
  /** The server whose sounds I choose my greeting from. */
  entrySoundOpen: Id | null;
  /** Whose rules I put off; they are not shown by themselves again in this run. */
  rulesDeferred: Record<Id, true>;
}

const EMPTY: ServerExtrasState = {
  voiceStatus: {},
  rules: {},
  accepted: {},
  entrySound: {},
  rulesOpen: null,
  entrySoundOpen: null,
  rulesDeferred: {},
};

export const serverExtrasStore = createStore<ServerExtrasState>(() => EMPTY);

emptyOnSignOut(() => serverExtrasStore.setState(EMPTY));

export const openRules = (serverId: Id | null): void => serverExtrasStore.setState({ rulesOpen: serverId });

export const openEntrySound = (serverId: Id | null): void =>
  serverExtrasStore.setState({ entrySoundOpen: serverId });

export const deferRules = (serverId: Id): void =>
  serverExtrasStore.setState(({ rulesDeferred }) => ({
    rulesOpen: null,
    rulesDeferred: { ...rulesDeferred, [serverId]: true },
  }));

/** Whether I can't write until I have accepted the rules, in a place where I have these rights. */
export function useMustAcceptRules(serverId: Id | null | undefined, held: Bits): boolean {
  const { rules, accepted } = useServerRules(serverId);
  return rules?.required === true && !accepted && !looksAfter(held);
}

/** Where no server is, there is nothing to accept. */
export function useServerRules(serverId: Id | null | undefined): {
  rules: ServerRules | null;
  accepted: boolean;
} {
  const rules = serverExtrasStore((state) => (serverId ? (state.rules[serverId] ?? null) : null));
  const accepted = serverExtrasStore((state) => !serverId || Boolean(state.accepted[serverId]));
  return { rules, accepted };
}
