import { accountOperations } from './operations/account.ts';
import { botOperations } from './operations/bots.ts';
import { memberOperations } from './operations/members.ts';
import { messageOperations } from './operations/messages.ts';
import { peopleOperations } from './operations/people.ts';
import { serverOperations } from './operations/servers.ts';
import { signInOperations } from './operations/sign-in.ts';
import { voiceOperations } from './operations/voice.ts';

/** Every named operation of the server: one request each, failing with an `ApiError`. */
export const restApi = {
  ...signInOperations,
  ...accountOperations,
  ...peopleOperations,
  ...serverOperations,
  ...memberOperations,
  ...messageOperations,
  ...voiceOperations,
  ...botOperations,
};
