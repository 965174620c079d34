import type { Message } from '../../../domain/records.ts';
import { foldForKeywords, useKeywordPattern } from '../../core/notices/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { mentionsMyRoles, mentionsName } from '../../core/tokens/index.ts';
import type { ChatChannel } from '../shared/chat-channel.ts';
import { useServerPeople } from './authors.ts';

/** Tells which messages call me: by my name, by one of my roles, or with a word that I watch for. */
export function useHighlights(
  channel: ChatChannel,
  usernames: ReadonlySet<string>,
): (message: Message) => boolean {
  const me = ClientStore((state) => state.me);
  const { roles, members } = useServerPeople(channel);
  const keywords = useKeywordPattern();
  const myRoles = findMember(members, me?.id)?.roles ?? [];
  return ({ content, author }) =>
    mentionsName(content, me?.username, (username) => usernames.has(username)) ||
    mentionsMyRoles(content, myRoles, roles) ||
    (author.id !== me?.id && Boolean(keywords?.test(foldForKeywords(content))));
}
