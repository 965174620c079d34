/** What is suggested for a word that somebody is typing. */
import { foldForSearch } from '../../../domain/fold.ts';
import type { Channel, Emoji, Id, Role, Server, User } from '../../../domain/records.ts';
import { TR_COLLATOR } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { searchEmojiByName } from './emoji-shortcodes.ts';

/**
 * One row of the list, whatever it was made from. The text in insert ends with a space, so
 * findQuery sees no word at the caret afterwards and the list closes.
 */
export interface SuggestionItem {
  /** Unique in its list. */
  key: string;
  /** Takes the place of the typed word. */
  insert: string;
  label: string;
  sub: string;
  mark: SuggestionMark;
}

/** What stands before the label. */
export type SuggestionMark =
  | { kind: 'user'; user: User }
  | { kind: 'role'; role: Role }
  | { kind: 'channel'; voice: boolean }
  | { kind: 'custom'; emoji: Emoji }
  | { kind: 'emoji'; emoji: string };

/**
 * The limits work together: six people leave at least two of the eight mention places to roles,
 * and six custom emoji leave four of the ten to standard ones.
 */
const MAX_PEOPLE = 6;
const MAX_ROLES = 4;
const MAX_MENTIONS = 8;
const MAX_CHANNELS = 8;
const MAX_CUSTOM_EMOJI = 6;
const MAX_EMOJI = 10;

/** `people` have the names by which they are known here; I am not among them. */
export function suggestMentions(
  typed: string,
  people: readonly User[],
  roles: readonly Role[],
): SuggestionItem[] {
  const query = foldForSearch(typed);
  const begins = ({ username }: User) => username.startsWith(query);
  // A username has to begin with the word, while a display name may contain it anywhere.
  const matching = people.filter((user) => begins(user) || foldForSearch(user.display_name).includes(query));
  // The comparison is negative when only the first username begins with the word, which puts it
  // ahead; the display name decides between equals.
  const users = firstOf(
    matching,
    MAX_PEOPLE,
    (a, b) => Number(begins(b)) - Number(begins(a)) || TR_COLLATOR.compare(a.display_name, b.display_name),
  ).map((user): SuggestionItem => ({
    key: `u:${user.id}`,
    insert: `@${user.username} `,
    label: user.display_name,
    sub: `@${user.username}`,
    mark: { kind: 'user', user },
  }));
  // Roles keep the order they come in, and the first four that fit are taken. One at position 0 is
  // never offered, even if it is mentionable.
  const mentionable = roles
    .filter(
      ({ position, mentionable: isOpen, name }) =>
        position > 0 && isOpen && foldForSearch(name).includes(query),
    )
    .slice(0, MAX_ROLES)
    .map((role): SuggestionItem => ({
      key: `r:${role.id}`,
      insert: `@${role.name} `,
      label: `@${role.name}`,
      sub: translate('Rol'),
      mark: { kind: 'role', role },
    }));
  return [...users, ...mentionable].slice(0, MAX_MENTIONS);
}

export function suggestChannels(typed: string, channels: readonly Channel[]): SuggestionItem[] {
  const query = foldForSearch(typed);
  const matching = channels.filter(({ name }) => foldForSearch(name).includes(query));
  // Reordered before it is cut: otherwise a channel that begins with the word could be lost behind
  // eight that merely contain it.
  return beginnersFirst(matching, ({ name }) => foldForSearch(name).startsWith(query))
    .slice(0, MAX_CHANNELS)
    .map(({ id, name, kind }) => {
      const voice = kind === 'voice';
      return {
        key: `c:${id}`,
        insert: `#${name} `,
        label: name,
        sub: voice ? translate('Ses kanalı') : '',
        mark: { kind: 'channel', voice },
      };
    });
}

export function suggestEmoji(
  typed: string,
  custom: readonly Emoji[],
  servers: readonly Server[],
  serverId: Id | null,
): SuggestionItem[] {
  const query = typed.toLowerCase();
  const name = (emoji: Emoji) => emoji.name.toLowerCase();
  // The same ranking as in resolveEmojiShortcodes: this server's emoji 0, those with an owner 1,
  // others 2. Without a server none gets 0. Keep the two alike, so that list and typed names
  // prefer the same emoji.
  const near = ({ server_id, owner_id }: Emoji) =>
    server_id && server_id === serverId ? 0 : owner_id ? 1 : 2;
  const matching = custom
    .filter((emoji) => name(emoji).includes(query))
    .toSorted((a, b) => near(a) - near(b));
  // Both groups keep the order by nearness, since beginnersFirst doesn't sort within them.
  const own = beginnersFirst(matching, (emoji) => name(emoji).startsWith(query))
    .slice(0, MAX_CUSTOM_EMOJI)
    .map((emoji): SuggestionItem => ({
      key: `c:${emoji.id}`,
      insert: `:${emoji.name}: `,
      label: `:${emoji.name}:`,
      sub: emoji.owner_id
        ? translate('Emojilerim')
        : (servers.find(({ id }) => id === emoji.server_id)?.name ?? ''),
      mark: { kind: 'custom', emoji },
    }));
  // Inserts the character itself, where a custom emoji inserts its name for resolveEmojiShortcodes
  // to turn into a token when the message is sent.
  const standard = searchEmojiByName(typed).map((shortcode): SuggestionItem => ({
    key: shortcode.name,
    insert: `${shortcode.emoji} `,
    label: `:${shortcode.name}:`,
    sub: '',
    mark: { kind: 'emoji', emoji: shortcode.emoji },
  }));
  const found = [...own, ...standard].slice(0, MAX_EMOJI);
  // Enter takes the first: without a name that begins so, ":pp" is a face.
  const begins = ({ label }: SuggestionItem) => foldForSearch(label).startsWith(`:${foldForSearch(typed)}`);
  // Reordered once more across both kinds: for "kalp" the standard ":kalp:" passes a custom emoji
  // that only contains the word. If no label begins with it, nothing is offered at all.
  return found.some(begins) ? beginnersFirst(found, begins) : [];
}

/**
 * A stable split: inside each half the items keep their order, which callers rely on for what they
 * sorted before.
 */
const beginnersFirst = <Item>(items: readonly Item[], begins: (item: Item) => boolean): Item[] => [
  ...items.filter(begins),
  ...items.filter((item) => !begins(item)),
];

/** The first few in order: sorting thousands of members for that takes too long between two keys. */
function firstOf<Item>(items: readonly Item[], count: number, compare: (a: Item, b: Item) => number): Item[] {
  // Sorted after every step and never longer than count, so each item is compared with a handful
  // of others at most.
  const first: Item[] = [];
  for (const item of items) {
    // Once the list is full, most items of a long input end here after one comparison. On a tie
    // the earlier item stays.
    if (first.length === count && compare(item, first[count - 1]!) >= 0) continue;
    // With a count of 3 and 2, 5, 9 in the list, 4 goes in at place 1 and 9 drops out. No place
    // found means that it belongs at the end.
    const place = first.findIndex((other) => compare(item, other) < 0);
    first.splice(place < 0 ? first.length : place, 0, item);
    if (first.length > count) first.pop();
  }
  return first;
}
