/** The custom emoji that I may use, as they are shown: my own, then those of each server. */
import { useMemo } from 'react';
import type { Emoji, Id, Server } from '../../../domain/records.ts';
import { customEmojiStore } from '../../core/caches/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';

export interface CustomEmojiGroup {
  id: string;
  label: string;
  /** Whose they are; mine when missing. */
  server?: Server;
  emojis: readonly Emoji[];
}

export function useCustomEmojiGroups(): CustomEmojiGroup[] {
  const emojis = customEmojiStore(({ list }) => list);
  const servers = ClientStore((state) => state.servers);
  const currentId = ClientStore((state) => state.currentServerId);
  return useMemo(() => groupCustomEmoji(emojis, servers, currentId), [emojis, servers, currentId]);
}

/** The server that is looked at comes first. Without any I still see where my own would be. */
function groupCustomEmoji(
  emojis: readonly Emoji[],
  servers: readonly Server[],
  currentId: Id | null,
): CustomEmojiGroup[] {
  if (!emojis.length && !servers.length) return [];
  const ofServers = servers
    .toSorted((a, b) => Number(b.id === currentId) - Number(a.id === currentId))
    .map((server) => ({
      id: `s:${server.id}`,
      label: server.name,
      server,
      emojis: emojis.filter(({ server_id }) => server_id === server.id),
    }));
  return [
    { id: 'mine', label: translate('Emojilerim'), emojis: emojis.filter(({ owner_id }) => owner_id) },
    ...ofServers.filter((group) => group.emojis.length),
  ];
}
