/** Reading a channel's messages page by page. */
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Id, Message } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { notFound } from '../core/errors.ts';
import { getMessage } from './messages.ts';

export const history: Area = {
  name: 'history',
  routes: [route('GET /api/channels/:channel/messages', listMessages)],
};

type Place = [column: 'created_at' | 'id', value: string];

function listMessages({
  korva,
  user,
  params,
  query,
}: Call<'GET /api/channels/:channel/messages'>): Message[] {
  const channelId = params.channel;
  korva.rights.requireInChannel(channelId, user.id, PERMISSIONS.VIEW_CHANNEL);
  const limit = query.count('limit', 50, 100);

  /** Messages are ordered by their times; one that is gone has left its place in the order of the ids. */
  const placeOf = (id: Id): Place => {
    const row = korva.db.get<{ created_at: string }>(
      'SELECT created_at FROM messages WHERE id = ? AND channel_id = ?',
      id,
      channelId,
    );
    return row ? ['created_at', row.created_at] : ['id', id];
  };
  const idsWhere = (comparison: '<' | '>' | '>=', [column, value]: Place, count: number): Id[] =>
    korva.db
      .all<{ id: Id }>(
        `SELECT id FROM messages WHERE channel_id = ? AND ${column} ${comparison} ?
         ORDER BY created_at ${comparison === '<' ? 'DESC' : 'ASC'} LIMIT ?`,
        channelId,
        value,
        count,
      )
      .map((row) => row.id);
  const before = (place: Place, count: number) => idsWhere('<', place, count).toReversed();

  const page = (): Id[] => {
    if (query.has('around')) {
      const place = placeOf(query.id('around'));
      if (place[0] === 'id') throw notFound('Mesaj bulunamadı.');
      // Half a page must follow the message when there is more: pages take less for the end of the channel.
      const earlier = before(place, Math.ceil(limit / 2) - 1);
      return [...earlier, ...idsWhere('>=', place, Math.floor(limit / 2) + 1)];
    }
    if (query.has('after')) return idsWhere('>', placeOf(query.id('after')), limit);
    return before(query.has('before') ? placeOf(query.id('before')) : ['created_at', '9'], limit);
  };
  return page().map((id) => getMessage(korva, id, user.id));
}
