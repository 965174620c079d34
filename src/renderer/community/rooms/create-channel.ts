import type { Channel, Id } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { ClientStore, fromHere, goToPlace } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import type { NewChannelKind } from './presets.ts';

interface NewChannel {
  name: string;
  kind: NewChannelKind;
  categoryId: Id | null;
  bitrate?: number;
}

/** Makes a channel and opens it for who waits for that, unless it's for talking. Fails only when there is none afterwards. */
export async function createChannel(serverId: Id, draft: NewChannel): Promise<void> {
  const isStillHere = fromHere();
  const channel = await restApi.createChannel(serverId, draft.name, draft.kind, draft.categoryId);
  ClientStore.getState().addChannel(channel);
  if (draft.bitrate && channel.kind === 'voice') await setBitrate(channel, draft.bitrate);
  if (channel.kind !== 'voice' && isStillHere()) goToPlace(serverId, channel.id);
}

async function setBitrate(channel: Channel, bitrate: number): Promise<void> {
  try {
    const changed = await restApi.updateChannel(channel.id, { bitrate });
    // The answer may leave the rights out: without them a private room would look public.
    ClientStore.getState().handle({ t: 'channel_update', d: { overwrites: channel.overwrites, ...changed } });
  } catch (error) {
    toast.error(translate('Kanal açıldı, şablon ayarları uygulanamadı'), {
      description: apiErrorText(error, ''),
    });
  }
}
