import type { Server } from '../../../domain/records.ts';
import { apiErrorText } from '../../core/api/index.ts';
import { gateway } from '../../core/gateway/index.ts';
import { announceChanges, ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';

interface Texts {
  done?: string;
  /** For a failure that doesn't say why. */
  failed?: string;
}

/**
 * Shows everywhere what the server answers to a change, unless the connection has told of the server since: the answer
 * may be older than what others have changed meanwhile. Tells how it went; false after a failure.
 */
export async function saveServer(
  change: Promise<Server>,
  { done, failed = translate('Kaydedilemedi.') }: Texts = {},
): Promise<boolean> {
  const { servers: before } = ClientStore.getState();
  try {
    const answer = await change;
    await gateway.caughtUp();
    const { servers, handle } = ClientStore.getState();
    const isUntold = servers.some((server) => server.id === answer.id && before.includes(server));
    if (isUntold) handle({ t: 'server_update', d: answer });
    // A draft that is now forgotten would give way to the old value for a moment.
    announceChanges();
    if (done) toast.success(done);
    return true;
  } catch (error) {
    toast.error(apiErrorText(error, failed));
    return false;
  }
}
