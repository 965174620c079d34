/*
 * Turns the text and caret of a composer into the list of suggestions to show, or undefined when
 * there is none. On each render findQuery finds the word, useItems gathers what fits it from the
 * channel, its server and the emoji, and useChosenRow keeps the active row. The only state held
 * here directly is where a dismissed word began. The functions that build the items come through
 * useLatePieces, so the list stays empty until those have arrived.
 */
import { useId, useMemo, useState } from 'react';
import type { User } from '../../../domain/records.ts';
import { customEmojiStore } from '../../core/caches/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { useChosenRow } from '../../shell/kit/index.ts';
import type { ChatChannel } from '../shared/chat-channel.ts';
import { useLatePieces } from '../late.ts';
import { findQuery, type SuggestionQuery } from './find-query.ts';
import { insideCodeBlock } from './send-key.ts';
import type { SuggestionItem } from './suggestions.ts';

export interface Suggestions {
  listId: string;
  title: string;
  /** Never empty. */
  items: readonly SuggestionItem[];
  active: number;
  /** Where the word stands that a suggestion replaces; it ends at the caret. */
  start: number;
  setActive(place: number): void;
  /** Hides the list until another word asks for one. */
  dismiss(): void;
}

/**
 * Built from the place and not from the item's key, so an id names a row, whichever item stands in
 * it.
 */
export const optionId = (listId: string, place: number): string => `${listId}-${place}`;

export function useSuggestions(
  channel: ChatChannel,
  text: string,
  caret: number | null,
): Suggestions | undefined {
  const listId = useId();
  // Where the trigger of the dismissed word stands. The check below resets it during rendering,
  // once no trigger is at that place; its condition is false afterwards, so this doesn't loop.
  const [dismissed, setDismissed] = useState<number>();

  // Whoever deletes the word and begins another one wants suggestions again.
  if (dismissed !== undefined && !/[@#:]/.test(text.charAt(dismissed))) setDismissed(undefined);

  const query = findQuery(text, caret);
  // Only "#" is held back in a code block; "@" and ":" still suggest there. With no query and
  // nothing dismissed both sides are undefined, which changes nothing, as there is no word anyway.
  const isHidden =
    query?.start === dismissed || (query?.trigger === '#' && insideCodeBlock(text, query.start));
  // Called with undefined rather than skipped: hooks have to run in the same order on every
  // render. For that reason the early return stands below them.
  const items = useItems(channel, isHidden ? undefined : query);
  const [active, setActive] = useChosenRow(
    items.map(({ key }) => key),
    `${query?.start}${query?.q}`,
  );
  if (!query || !items.length) return undefined;

  return {
    listId,
    title: { '@': translate('Bahset'), '#': translate('Kanallar'), ':': translate('Emoji') }[query.trigger],
    items,
    active,
    start: query.start,
    setActive,
    // Remembers the place and not the word, so the list stays hidden while more letters are added
    // to it.
    dismiss: () => setDismissed(query.start),
  };
}

/** Follows the lists that it looks into only while somebody types such a word. */
function useItems(channel: ChatChannel, query: SuggestionQuery | undefined): SuggestionItem[] {
  const { trigger, q = '' } = query ?? {};
  const serverId = channel.server_id;
  const me = ClientStore((state) => state.me?.id);
  const server = ClientStore(({ details }) => (trigger && serverId ? details[serverId] : undefined));
  const servers = ClientStore((state) => state.servers);
  const emoji = customEmojiStore(({ list }) => list);
  const recipients = channel.kind === 'dm' ? channel.dm.recipients : undefined;
  const members = server?.members;
  // A nickname replaces the display name in a copy, so that suggestMentions searches, sorts and
  // shows the name used on this server, and the stored user stays as it is. In a conversation the
  // recipients are taken instead of members.
  const people = useMemo(
    (): User[] =>
      trigger !== '@'
        ? []
        : (
            recipients ??
            members?.map(({ user, nick }) => (nick ? { ...user, display_name: nick } : user)) ??
            []
          ).filter(({ id }) => id !== me),
    [trigger, recipients, members, me],
  );
  const pieces = useLatePieces(trigger !== undefined);
  return useMemo(() => {
    // No word, a hidden one and pieces that haven't arrived all end in an empty list, for which
    // useSuggestions returns undefined.
    if (!trigger || !pieces) return [];
    const { suggestChannels, suggestEmoji, suggestMentions } = pieces;
    if (trigger === '@') return suggestMentions(q, people, server?.roles ?? []);
    if (trigger === '#') return suggestChannels(q, server?.channels ?? []);
    // Only ":" is left here. Outside a server serverId is null, and custom emoji are offered all
    // the same.
    return suggestEmoji(q, emoji, servers, serverId);
  }, [pieces, trigger, q, people, server, emoji, servers, serverId]);
}
