/** Finding messages by their words, authors, files and days. */
import { MAX_SEARCH_RESULTS, SEARCH_PAGE_SIZE } from '../../domain/limits.ts';
import type { Id, Message } from '../../domain/records.ts';
import { slowRoute, type Area, type Call } from '../area.ts';
import { seenIds } from '../communities/channels.ts';
import { everyPiece } from '../core/clock.ts';
import type { Value } from '../core/database.ts';
import { invalid } from '../core/errors.ts';
import type { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { BY_OTHERS, CALLS_USER } from './mentions.ts';
import { getMessage } from './messages.ts';
import {
  CLEAR_UP_LATER,
  indexMessage,
  MESSAGES_TO_RENEW,
  SEARCH_TABLES,
  searchWords,
} from './search-index.ts';

export const search: Area = {
  name: 'search',
  migrations: [SEARCH_TABLES, CLEAR_UP_LATER, MESSAGES_TO_RENEW],
  routes: [slowRoute('GET /api/search', findMessages)],
  // Works off the list of messages that a migration left to be indexed again.
  start: (korva) =>
    everyPiece(
      3600,
      'words',
      korva,
      async () => korva.db.all<{ id: Id }>('SELECT id FROM messages_to_renew'),
      ({ id }) => {
        // A message may have been deleted since the list was made; then only its line in the list
        // goes.
        if (korva.db.get('SELECT 1 FROM messages WHERE id = ?', id)) indexMessage(korva, id);
        // Comes after the indexing, so a message whose turn is cut short stays on the list. Doing
        // it twice does no harm, as indexMessage replaces what was there.
        korva.db.run('DELETE FROM messages_to_renew WHERE id = ?', id);
      },
    ),
};

/**
 * Builds one SELECT from the filters given, reads ids up to the limit and loads full messages for
 * the asked page only.
 */
async function findMessages({
  korva,
  user,
  query,
}: Call<'GET /api/search'>): Promise<{ messages: Message[]; total: number }> {
  // Comes first, so a search without a scope is refused even when its words would find nothing.
  const searched = searchedChannels(korva, user.id, query);
  // Each word is looked up once: a line of a hundred equal letters would keep everybody waiting.
  const words = [...new Set(searchWords(query.has('q') ? query.text('q', { max: 500 }) : ''))];
  // A search for signs only finds nothing, rather than everything.
  if (query.has('q') && !words.length) return { messages: [], total: 0 };

  // Days and pins don't count as narrow: with those alone, SQLite may still use an index on
  // channel_id.
  const isNarrow =
    words.length > 0 || (['author_id', 'has', 'mentions'] as const).some((name) => query.has(name));
  // The plus keeps SQLite from going through whole channels where something rarer leads to the messages.
  const places = `${isNarrow ? '+' : ''}channel_id IN (SELECT value FROM json_each(?2))`;
  // Notices of kind 'join' are never found, whatever the filters.
  const conditions = ["kind <> 'join'", places];
  // The first two places are fixed: ?1 is the person, to whom the shared mention conditions refer,
  // and ?2 the channels. Filters follow from ?3.
  const values: Value[] = [user.id, JSON.stringify(searched)];
  // Takes a condition with exactly one question mark, as only the first is replaced. The value is
  // pushed before the number is read, so the first filter added becomes ?3 and the next ?4.
  const where = (condition: string, value: Value) => {
    values.push(value);
    conditions.push(condition.replace('?', `?${values.length}`));
  };
  if (words.length) {
    // Quotes make every word plain text for FTS5, the star matches beginnings, and a space between
    // terms means that all must occur: cay dem becomes "cay"* "dem"*.
    const match = words.map((word) => `"${word}"*`).join(' ');
    where(
      `id IN (SELECT message_id FROM searched_messages WHERE number IN
         (SELECT rowid FROM message_words WHERE message_words MATCH ?))`,
      match,
    );
  }
  if (query.has('author_id')) where('author_id = ?', query.id('author_id'));
  // A message at exactly this time is found, while one at exactly the time of before isn't, so
  // ranges that meet share no message.
  if (query.has('after')) where('created_at >= ?', query.time('after'));
  if (query.has('before')) where('created_at < ?', query.time('before'));
  // The fragment goes into the SQL as it stands; oneOf keeps the choice to the three keys of HAS.
  if (query.has('has')) conditions.push(HAS[query.oneOf('has', ['file', 'image', 'link'])]);
  if (query.raw('pinned') === '1') conditions.push('pinned_at IS NOT NULL');
  if (query.raw('mentions') === 'me')
    conditions.push(`${BY_OTHERS} AND id IN (SELECT message_id FROM mentions WHERE ${CALLS_USER})`);

  // The id settles the order of messages with equal times, so that pages neither repeat nor skip
  // them.
  const order = query.raw('sort') === 'asc' ? 'ASC' : 'DESC';
  const start = query.count('offset', 0, MAX_SEARCH_RESULTS, 0);
  const end = start + query.count('limit', SEARCH_PAGE_SIZE, SEARCH_PAGE_SIZE);
  const sql = `SELECT id, channel_id FROM messages WHERE ${conditions.join(' AND ')}
    ORDER BY created_at ${order}, id ${order} LIMIT ?${values.length + 1}`;
  // Reads from the first result, not from the offset, so total is the same on every page and never
  // above MAX_SEARCH_RESULTS. That limit is bound last, after the values of the filters.
  const found = await korva.db.read<{ id: Id; channel_id: Id }>(user.id, sql, ...values, MAX_SEARCH_RESULTS);
  return {
    messages: found.slice(start, end).flatMap((row) => shownMessage(korva, row, user.id) ?? []),
    total: found.length,
  };
}

/** Nothing for what has gone, or gone from this person's sight, since it was found. */
function shownMessage(korva: Korva, { id, channel_id }: { id: Id; channel_id: Id }, userId: Id) {
  // The search was awaited, so a message or the right to see it may have gone meanwhile. Such a
  // row is dropped from the page but still counted in total.
  const isThere = korva.db.get('SELECT 1 FROM messages WHERE id = ?', id);
  return isThere && korva.rights.canView(channel_id, userId) ? getMessage(korva, id, userId) : undefined;
}

const HAS = {
  file: 'id IN (SELECT message_id FROM attachments)',
  image: `id IN (SELECT message_id FROM attachments WHERE content_type LIKE 'image/%')`,
  link: `(content LIKE '%http://_%' OR content LIKE '%https://_%')`,
};

/** Every channel of the asked scope that this person can see. */
function searchedChannels(korva: Korva, userId: Id, query: Fields): Id[] {
  // The narrowest scope given wins: a channel, then a server, then everything with all=1.
  const { db } = korva;
  const list = (): { id: Id; place: Id }[] => {
    // Only this one channel is searched; the posts of a forum aren't added.
    if (query.has('channel_id')) return [{ id: query.id('channel_id'), place: query.id('channel_id') }];
    const place = 'coalesce(parent_id, id) AS place';
    if (query.has('server_id')) {
      // Voice channels are left out unless voice=1 asks for them.
      const kinds = query.raw('voice') === '1' ? '' : "AND kind <> 'voice'";
      return db.all(`SELECT id, ${place} FROM channels WHERE server_id = ? ${kinds}`, query.id('server_id'));
    }
    if (query.raw('all') !== '1') throw invalid('Nerede aranacağı belli değil.');
    return db.all(
      `SELECT id, ${place} FROM channels WHERE server_id IN (SELECT server_id FROM members WHERE user_id = ?1)
       UNION ALL SELECT channel_id, channel_id FROM recipients WHERE user_id = ?1`,
      userId,
    );
  };
  // The list says only what was asked for; seenIds narrows it to what the person sees.
  return seenIds(korva, userId, list());
}
