import { accounts } from './accounts.ts';
import type { Area } from './area.ts';
import { channels } from './channels.ts';
import { gateway } from './gateway.ts';
import { messages } from './messages.ts';
import { presence } from './presence.ts';
import { readStates } from './read-states.ts';
import { servers } from './servers.ts';

/** All areas. Tables are made in this order: an area stands after those whose tables its own refer to. */
export const areas: readonly Area[] = [accounts, servers, channels, messages, readStates, presence, gateway];
