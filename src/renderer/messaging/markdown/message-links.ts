/** Every message has an address that can be shared. Whoever opens it stays in Korva. */
import type { Id } from '../../../domain/records.ts';
import { ApiError, restApi } from '../../core/api/index.ts';
import { isWebAddress, webAddress } from '../../core/config.ts';
import { probePost } from '../../core/forums/index.ts';
import { ClientStore, DM_SCOPE, serverOfChannel, serverOfPost } from '../../core/store/index.ts';
import { beginWay } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';
import { beginJump, jumpToMessage } from '../shared/jump-to-message.ts';

export interface MessageLinkTarget {
  /** `DM_SCOPE` for a conversation. */
  serverId: Id;
  channelId: Id;
  messageId: Id;
}

export function messageLink(channelId: Id, messageId: Id): string {
  const { dms, knownChannels } = ClientStore.getState();
  const serverId = dms[channelId]
    ? undefined
    : (serverOfChannel(channelId) ?? knownChannels[channelId]?.server_id);
  return `${webAddress()}/mesaj/${serverId ?? DM_SCOPE}/${channelId}/${messageId}`;
}

const MESSAGE_LINK =
  /^(?:korva:\/|(https?:\/\/[^/\s]+))\/mesaj\/(@me|[\w-]{1,64})\/([\w-]{1,64})\/([\w-]{1,64})\/?$/i;

export function parseMessageLink(text: string): MessageLinkTarget | undefined {
  const [, site, server, channelId, messageId] = MESSAGE_LINK.exec(text.trim()) ?? [];
  if (!server || !channelId || !messageId || (site && !isWebAddress(site))) return undefined;
  return { serverId: server.startsWith('@') ? DM_SCOPE : server, channelId, messageId };
}

/** Goes to the message; says why where that isn't possible. */
export async function openMessageLink(target: MessageLinkTarget): Promise<void> {
  const arrive = beginWay();
  await follow(target).finally(arrive);
}

async function follow({ serverId, channelId, messageId }: MessageLinkTarget): Promise<void> {
  const isWanted = beginJump(channelId);
  const problem =
    serverId === DM_SCOPE ? await findConversation(channelId) : await findChannel(serverId, channelId);
  if (problem) toast.error(problem);
  else await jumpToMessage(channelId, messageId, isWanted);
}

/** Opens a closed conversation again. Returns what stands in the way, if anything does. */
async function findConversation(dmId: Id): Promise<string | undefined> {
  // It would count as read without having been seen.
  if (ClientStore.getState().dms[dmId]) return undefined;
  try {
    const dm = await restApi.reopenDm(dmId);
    ClientStore.getState().handle({ t: 'dm_update', d: dm });
    return undefined;
  } catch (error) {
    return error instanceof ApiError && error.status >= 500 ? translate('Konuşma açılamadı.') : noAccess();
  }
}

async function findChannel(serverId: Id, channelId: Id): Promise<string | undefined> {
  const { servers, details, loadServer } = ClientStore.getState();
  if (!servers.some(({ id }) => id === serverId)) return noAccess();
  if (!details[serverId]) {
    try {
      await loadServer(serverId);
    } catch {
      return translate('Sunucu yüklenemedi.');
    }
  }
  const channel = ClientStore.getState().details[serverId]?.channels.find(({ id }) => id === channelId);
  if (channel) return channel.kind === 'forum' ? noAccess() : undefined;
  // Forum posts aren't in the list.
  await probePost(channelId);
  return serverOfPost(channelId) === serverId ? undefined : noAccess();
}

const noAccess = () => translate('Bu mesaja erişimin yok');

/** For links that arrive while the page starts: they wait until it knows what is read. */
export function openMessageLinkWhenReady(target: MessageLinkTarget): void {
  const isReady = ({ me, readStatesLoaded } = ClientStore.getState()) => me !== null && readStatesLoaded;
  if (isReady()) {
    void openMessageLink(target);
    return;
  }
  const arrive = beginWay();
  const stop = ClientStore.subscribe((state) => {
    if (!isReady(state)) return;
    stop();
    void openMessageLink(target);
    arrive();
  });
}
