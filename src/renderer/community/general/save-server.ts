import type { Server } from '../../../domain/records.ts';
import { apiErrorText } from '../../core/api/index.ts';
import { announceChanges, ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';

interface Texts {
  done?: string;
  /** For a failure that doesn't say why. */
  failed?: string;
}

/** Shows everywhere what the server answers to a change, and tells how it went; false after a failure. */
export async function saveServer(
  change: Promise<Server>,
  { done, failed = translate('Kaydedilemedi.') }: Texts = {},
): Promise<boolean> {
  try {
    ClientStore.getState().handle({ t: 'server_update', d: await change });
    // A draft that is now forgotten would give way to the old value for a moment.
    announceChanges();
    if (done) toast.success(done);
    return true;
  } catch (error) {
    toast.error(apiErrorText(error, failed));
    return false;
  }
}
