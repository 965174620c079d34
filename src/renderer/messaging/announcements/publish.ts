import type { Message } from '../../../domain/records.ts';
import { communityApi } from '../../core/api/index.ts';
import { channelById } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import type { MessageRights } from '../actions/message-rights.ts';
import { toastApiError } from '../shared/toast-api-error.ts';

export const canPublish = (message: Message, { mine, canPin }: MessageRights): boolean =>
  (mine || canPin) &&
  !message.published_at &&
  !message.poll &&
  message.kind === 'default' &&
  channelById(message.channel_id)?.kind === 'announcement';

/** Sends a copy to every channel that follows. The message gets its mark from the server. */
export async function publishAnnouncement({ id }: Message): Promise<void> {
  try {
    const { delivered: n } = await communityApi.publish(id);
    if (n) toast.success(translate('Duyuru {n} kanala yayınlandı', { n }));
    else {
      toast.success(translate('Duyuru yayınlandı'), {
        description: translate('Henüz takip eden kanal yok; takip edenler bundan sonrakileri alır.'),
      });
    }
  } catch (error) {
    toastApiError(translate('Yayınlanamadı.'))(error);
  }
}
