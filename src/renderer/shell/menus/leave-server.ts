/*
 * Asks before leaving a server, then leaves it through the REST API, ends voice there and takes
 * the server out of the store. Nothing local changes before the request has succeeded, so a failed
 * run rejects and can be tried again.
 */
import type { Server } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { inThisSession } from '../../core/api/account-session.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceFacade, voiceSessionStore } from '../../core/voice/index.ts';
import { toast } from '../kit/index.ts';

export const confirmLeaveServer = ({ id, name }: Server): void =>
  uiStore.getState().ask({
    title: translate('{name} sunucusundan ayrılsın mı?', { name }),
    body: translate('Yeniden katılmak için yeni bir davet gerekir.'),
    action: translate('Ayrıl'),
    underWay: translate('Ayrılınıyor…'),
    danger: true,
    async run() {
      await restApi.leaveServer(id);
      // Voice first: afterwards its channel isn't known any more.
      if (voiceSessionStore.getState().serverId === id)
        await inThisSession(voiceFacade.leave().catch(() => {}));
      // Reached even when leaving voice failed, since that error is swallowed above.
      ClientStore.getState().removeServer(id);
      toast(translate('{name} sunucusundan ayrıldın', { name }));
    },
  });
