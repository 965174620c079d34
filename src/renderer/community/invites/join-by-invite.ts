import { apiErrorText, restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';

/** Joins the server and opens it; one that I am in is only opened. Says how it went; false after a failure. */
export async function joinByInvite(code: string): Promise<boolean> {
  // Before the request: the news that I joined may be here before its answer.
  const { servers: before, addServer } = ClientStore.getState();
  try {
    const server = await restApi.acceptInvite(code);
    addServer(server);
    const { name } = server;
    const wasThere = before.some(({ id }) => id === server.id);
    toast.success(
      wasThere ? translate('{name} açıldı', { name }) : translate('{name} sunucusuna katıldın', { name }),
    );
    return true;
  } catch (error) {
    toast.error(translate('Katılamadın'), { description: apiErrorText(error, '') });
    return false;
  }
}
