/** Reading a channel's messages page by page. */
import { PERMISSIONS } from '../domain/permissions.ts';
import type { Id, Message } from '../domain/records.ts';
import { route, type Area, type Call } from './area.ts';
import { notFound } from './errors.ts';
import { getMessage } from './messages.ts';

const PAGE_SIZE = 50;
const LARGEST_PAGE = 100;

export const history: Area = {
  name: 'history',
  routes: [route('GET /api/channels/:channel/messages', listMessages)],
};

function listMessages({ korva, user, params, query }: Call): Message[] {
  const channelId = params.channel!;
  korva.rights.requireInChannel(channelId, user.id, PERMISSIONS.VIEW_CHANNEL);
  // A missing, non-numeric or zero limit falls back to 50 through the ||, and the rest is held
  // between 1 and 100: "-5" gives 1, "20.9" gives 20 and "500" gives 100.
  const limit = Math.min(Math.max(Math.trunc(Number(query.raw('limit'))) || PAGE_SIZE, 1), LARGEST_PAGE);

  const timeOf = (id: Id): string => {
    const row = korva.db.get<{ created_at: string }>(
      'SELECT created_at FROM messages WHERE id = ? AND channel_id = ?',
      id,
      channelId,
    );
    if (!row) throw notFound('Mesaj bulunamadı.');
    return row.created_at;
  };
  // The operator becomes part of the SQL text, so its type admits just these three. For "<" the
  // order has to be descending, or LIMIT would keep the channel's oldest messages instead of those
  // nearest to the time.
  const idsWhere = (comparison: '<' | '>' | '>=', time: string, count: number): Id[] =>
    korva.db
      .all<{ id: Id }>(
        `SELECT id FROM messages WHERE channel_id = ? AND created_at ${comparison} ?
         ORDER BY created_at ${comparison === '<' ? 'DESC' : 'ASC'} LIMIT ?`,
        channelId,
        time,
        count,
      )
      .map((row) => row.id);
  const before = (time: string, count: number) => idsWhere('<', time, count).toReversed();

  const page = (): Id[] => {
    if (query.has('around')) {
      // Half a page must follow the message when there is more: pages take less for the end of the channel.
      const time = timeOf(query.id('around'));
      // With limit 50 this takes 24 earlier messages and the next line takes 26: the message
      // itself and 25 after it. Limit 1 gives 0 and 1, so the message itself is still there.
      const earlier = before(time, Math.ceil(limit / 2) - 1);
      return [...earlier, ...idsWhere('>=', time, Math.floor(limit / 2) + 1)];
    }
    if (query.has('after')) return idsWhere('>', timeOf(query.id('after')), limit);
    return before(query.has('before') ? timeOf(query.id('before')) : '9', limit);
  };
  // The ids are already oldest first, and map keeps that order.
  return page().map((id) => getMessage(korva, id, user.id));
}
