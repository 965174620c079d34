/** Asks before a channel or a category is deleted. */
import type { Category, Channel } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { channelNamePrefix } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';

/** A server keeps a place to write. */
export const isLastTextChannel = ({ kind }: Channel, channels: readonly Channel[]): boolean =>
  kind === 'text' && channels.filter((other) => other.kind === 'text').length <= 1;

/** `voiceBody` tells what becomes of a voice channel. */
export function askToDeleteChannel({ id, server_id, name, kind }: Channel, voiceBody: string): void {
  uiStore.getState().ask({
    title: translate('{name} silinsin mi?', { name: channelNamePrefix(kind) + name }),
    body:
      kind === 'voice'
        ? voiceBody
        : kind === 'forum'
          ? translate('Bütün gönderiler ve yanıtları da silinir. Bu geri alınamaz.')
          : translate('Kanaldaki bütün mesajlar da silinir. Bu geri alınamaz.'),
    action: translate('Kanalı sil'),
    underWay: translate('Siliniyor…'),
    danger: true,
    async run() {
      await restApi.deleteChannel(id);
      ClientStore.getState().removeChannel(server_id, id);
    },
  });
}

/** It goes from the list when the server says so: only then is it known what becomes of its channels. */
export const askToDeleteCategory = ({ id, name }: Category): void =>
  uiStore.getState().ask({
    title: translate('{name} kategorisi silinsin mi?', { name }),
    body: translate('İçindeki kanallar silinmez; kategorisiz olarak listenin başına geçer.'),
    action: translate('Kategoriyi sil'),
    underWay: translate('Siliniyor…'),
    danger: true,
    run: () => restApi.deleteCategory(id),
  });
