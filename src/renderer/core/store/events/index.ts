/*
 * Gathers the handlers of the modules beside it into two tables keyed by frame name: a narrow one
 * for servers, members, presence, users and voice, and a full one that spreads those same handlers
 * in with the rest.
 */
import { conversationEvents } from './conversations.ts';
import { byName, type EventHandlers, type Step } from './event-handlers.ts';
import { friendEvents } from './friends.ts';
import { memberEvents } from './members.ts';
import { messageEvents } from './messages.ts';
import { pollEvents } from './polls.ts';
import { presenceEvents } from './presence.ts';
import { reactionEvents } from './reactions.ts';
import { readStateEvents } from './read-states.ts';
import { readyEvents } from './ready.ts';
import { membershipEvents, serverEvents } from './servers.ts';
import { userEvents } from './users.ts';
import { voiceEvents } from './voice.ts';

const serverRecordEvents: EventHandlers = {
  ...serverEvents,
  ...memberEvents,
  ...presenceEvents,
  ...userEvents,
  ...voiceEvents,
};

/** The frames that change what a server's own record tells of it. */
export const serverRecordSteps = byName<Step>(serverRecordEvents);

/**
 * A later spread replaces an earlier one under the same key, so a frame name handled in two
 * modules would keep only the last handler.
 */
export const steps = byName<Step>({
  ...serverRecordEvents,
  ...membershipEvents,
  ...conversationEvents,
  ...friendEvents,
  ...messageEvents,
  ...pollEvents,
  ...reactionEvents,
  ...readStateEvents,
  ...readyEvents,
});
