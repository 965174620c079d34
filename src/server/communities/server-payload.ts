/** All that a member's page needs to show a server. */
import type { Id, ServerPayload } from '../../domain/records.ts';
import { route, type Area } from '../area.ts';
import { Written } from '../core/answers.ts';
import { inMemory } from '../core/in-memory.ts';
import type { Korva } from '../core/korva.ts';
import { entrySoundOf } from '../voice/entry-sounds.ts';
import { listVoiceStates } from '../voice/voice-states.ts';
import { listVoiceStatuses } from '../voice/voice-status.ts';
import { listCategories, listChannels } from './channels.ts';
import { listEvents } from './events.ts';
import { membersJson, prepareMembers } from './members.ts';
import { listRoles } from './roles.ts';
import { findRules, rulesAcceptedAt } from './rules.ts';
import { getServer } from './servers.ts';
import { renewSight } from './sight.ts';

export const serverPayload: Area = {
  name: 'server-payload',
  routes: [
    route(
      'GET /api/servers/:server',
      ({ korva, user, params }) => {
        korva.rights.requireInServer(params.server, user.id);
        // Notes in a running series of rights changes what this person sees now, so that its news
        // also counts from this page. Nothing is awaited between this and the reads below, so both
        // describe the same rights.
        renewSight(korva, user.id);
        return payloadFor(korva, params.server, user.id);
      },
      {
        async prepare({ korva, user, params }) {
          if (korva.rights.isMember(params.server, user.id)) await prepareMembers(korva, params.server);
        },
      },
    ),
  ],
};

/** What pages were sent last: those that load a server at the same time mostly get the same. */
const sent = inMemory(() => new Map<Id, { members: string; answers: Map<string, Written> }>());
/**
 * Counts different answers per server, not people: members whose own part is the same text share
 * one.
 */
const MOST_KEPT = 4;

/**
 * The own part is built afresh on each request and serves as the key, so a kept answer can't be
 * out of date. What is saved is joining the texts and making another `Written`.
 */
function payloadFor(korva: Korva, serverId: Id, userId: Id): Written {
  const own = JSON.stringify(ownPart(korva, serverId, userId));
  const members = membersJson(korva, serverId);
  let known = sent(korva).get(serverId);
  // Each kept answer contains the members' text, so a change in it drops them all.
  if (known?.members !== members) sent(korva).set(serverId, (known = { members, answers: new Map() }));
  // Joins two JSON texts without parsing either: `{"server":…}` loses its last brace and becomes
  // `{"server":…,"members":…}`. The comma relies on the own part having at least one field.
  const answer = known.answers.get(own) ?? new Written(`${own.slice(0, -1)},"members":${members}}`);
  // Emptied when full, before storing, so the map never holds more than four. The answer was taken
  // out above and survives this.
  if (known.answers.size === MOST_KEPT) known.answers.clear();
  known.answers.set(own, answer);
  return answer;
}

const ownPart = (korva: Korva, serverId: Id, userId: Id): Omit<ServerPayload, 'members'> => ({
  server: getServer(korva, serverId),
  channels: listChannels(korva, serverId).filter(({ id }) => korva.rights.canView(id, userId)),
  categories: listCategories(korva, serverId).filter(({ id }) =>
    korva.rights.canViewCategory(serverId, id, userId),
  ),
  roles: listRoles(korva, serverId),
  voice_states: listVoiceStates(korva, serverId, userId),
  voice_statuses: listVoiceStatuses(korva, serverId, userId),
  rules: findRules(korva, serverId),
  rules_accepted_at: rulesAcceptedAt(korva, serverId, userId),
  entry_sound_id: entrySoundOf(korva, serverId, userId),
  events: listEvents(korva, serverId, userId),
});
