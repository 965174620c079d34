import { apiErrorText, restApi } from '../../core/api/index.ts';
import { ClientStore, fromHere } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';

/** Joins the server and opens it, for who waits for that; one that I am in is only opened. False after a failure. */
export async function joinByInvite(code: string): Promise<boolean> {
  // Before the request: the news that I joined may be here before its answer.
  const { servers: before, addServer, handle } = ClientStore.getState();
  const isStillHere = fromHere();
  try {
    const server = await restApi.acceptInvite(code);
    const { name } = server;
    const opens = isStillHere();
    if (opens) addServer(server);
    else handle({ t: 'server_add', d: server });
    if (!before.some(({ id }) => id === server.id))
      toast.success(translate('{name} sunucusuna katıldın', { name }));
    else if (opens) toast.success(translate('{name} açıldı', { name }));
    return true;
  } catch (error) {
    toast.error(translate('Katılamadın'), { description: apiErrorText(error, '') });
    return false;
  }
}
