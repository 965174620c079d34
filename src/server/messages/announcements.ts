/** Announcement channels: other channels follow them and get a copy of what is published. */
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { ChannelKind, CrosspostSource, FollowLink, Id } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { inPieces, someAtOnce } from '../core/clock.ts';
import { columnsOf } from '../core/database.ts';
import { conflict, forbidden, invalid, notFound } from '../core/errors.ts';
import { now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { requireMessage } from './message-places.ts';
import { getMessage, postMessage, sendMessageUpdate } from './messages.ts';
import { requireTakingPart } from './writing.ts';

const { MANAGE_CHANNELS, MANAGE_MESSAGES, SEND_MESSAGES } = PERMISSIONS;
const HOURLY = 10;
const DELIVERED_AT_ONCE = 5;

export const announcements: Area = {
  name: 'announcements',
  migrations: [
    `CREATE TABLE follows (
       source_id TEXT NOT NULL REFERENCES channels ON DELETE CASCADE,
       target_id TEXT NOT NULL REFERENCES channels ON DELETE CASCADE,
       PRIMARY KEY (source_id, target_id)
     );
     CREATE INDEX follows_by_target ON follows (target_id);`,
    // Copies that are still to be made: a server that ends before goes on with them when it starts.
    `CREATE TABLE deliveries (
       message_id TEXT NOT NULL REFERENCES messages ON DELETE CASCADE,
       target_id TEXT NOT NULL REFERENCES channels ON DELETE CASCADE,
       PRIMARY KEY (message_id, target_id)
     ) WITHOUT ROWID;`,
  ],
  routes: [
    route('POST /api/channels/:source/followers', follow),
    route('GET /api/channels/:source/followers', ({ korva, user, params }) => {
      requireKind(korva, params.source, user.id, 'announcement', MANAGE_CHANNELS);
      // Lists the channels that follow this one; the next route swaps the two columns to list
      // those that a channel follows. The names go straight into the SQL text, which is why
      // listLinks accepts just these two literals.
      return listLinks(korva, 'target_id', 'source_id', params.source);
    }),
    route('GET /api/channels/:channel/follows', ({ korva, user, params }) => {
      korva.rights.requireInChannel(params.channel, user.id, MANAGE_CHANNELS);
      return listLinks(korva, 'source_id', 'target_id', params.channel);
    }),
    route('DELETE /api/channels/:target/follows/:source', ({ korva, user, params }) => {
      const [target, source] = [params.target, params.source];
      // The rights in both channels are merged, so MANAGE_CHANNELS at either end is enough to cut
      // the link. Someone with no rights in either gets "not found" instead of "forbidden".
      // Removing a link that does not exist passes quietly.
      const held = korva.rights.inChannel(target, user.id) | korva.rights.inChannel(source, user.id);
      if (!held) throw notFound();
      if (!(held & MANAGE_CHANNELS)) throw forbidden();
      korva.db.run('DELETE FROM follows WHERE source_id = ? AND target_id = ?', source, target);
    }),
    route('POST /api/messages/:message/publish', publish),
  ],
  start(korva) {
    // Rows still in the table are copies nobody has begun, as deliver removes a row before it
    // posts. The copying is not awaited, so starting up does not wait for it.
    const left = korva.db.all<Delivery>('SELECT * FROM deliveries');
    void inPieces('crossposts', korva, left, (copy) => deliver(korva, copy));
    return () => {};
  },
};

/**
 * Rights are checked before the kind, so a person without them learns nothing about what kind of
 * channel it is. A channel of the wrong kind is reported as not found.
 */
function requireKind({ db, rights }: Korva, channelId: Id, userId: Id, kind: ChannelKind, right = 0): void {
  rights.requireInChannel(channelId, userId, right);
  if (!db.get('SELECT 1 FROM channels WHERE id = ? AND kind = ?', channelId, kind)) {
    throw notFound('Kanal bulunamadı.');
  }
}

/** The channels at one end of the links whose other end is this channel. */
const listLinks = (
  { db }: Korva,
  end: 'source_id' | 'target_id',
  otherEnd: 'source_id' | 'target_id',
  channelId: Id,
): FollowLink[] =>
  db.all<FollowLink>(
    `SELECT ${columnsOf<FollowLink>({
      channel_id: end,
      server_name: 'servers.name',
      server_icon: 'servers.icon',
      server_icon_color: 'servers.icon_color',
      channel_name: 'channels.name',
    })} FROM follows JOIN channels ON channels.id = ${end} JOIN servers ON servers.id = server_id
     WHERE ${otherEnd} = ? ORDER BY server_name, channel_name`,
    channelId,
  );

function follow({ korva, user, params, body }: Call<'POST /api/channels/:source/followers'>): {
  target: Omit<FollowLink, 'channel_id'>;
} {
  const source = params.source;
  const target = body.id('channel_id');
  requireKind(korva, source, user.id, 'announcement');
  requireKind(korva, target, user.id, 'text', MANAGE_CHANNELS | SEND_MESSAGES);
  // The primary key makes a repeated pair an ignored insert; the falsy result of run then means
  // that the link was already there.
  if (!korva.db.run('INSERT OR IGNORE INTO follows VALUES (?, ?)', source, target)) {
    throw conflict('Bu kanal duyuruları zaten takip ediyor.');
  }
  // The link was inserted just above and its target was found by requireKind, so the search has a
  // match. channel_id is left out because the request itself named it.
  const { channel_id: _, ...link } = listLinks(korva, 'target_id', 'source_id', source).find(
    (one) => one.channel_id === target,
  )!;
  return { target: link };
}

function publish({ korva, user, params }: Call<'POST /api/messages/:message/publish'>): {
  delivered: number;
} {
  const { db, limits } = korva;
  const place = requireMessage(korva, params.message, user.id);
  const channelId = place.channel_id;
  // sourceOf finds announcement channels only, so an undefined result also tells that the message
  // is in another kind of channel.
  if (!sourceOf(korva, channelId)) throw invalid('Yalnızca duyuru kanalındaki mesajlar yayınlanabilir.');
  if (place.author_id !== user.id && !(place.held & MANAGE_MESSAGES)) throw forbidden();
  requireTakingPart(korva, place, user.id);
  const message = getMessage(korva, place.id, null);
  if (message.poll) throw invalid('Anketler yayınlanamaz.');
  if (message.published_at) throw conflict('Bu mesaj zaten yayınlandı.');
  // Taken after every check that can refuse, so that refused attempts do not use up the allowance.
  // The key holds the channel and not the user, so everybody publishing there shares the ten.
  limits.take(`publish ${channelId}`, HOURLY, 3600, 'Bir kanalda saatte en çok 10 duyuru yayınlanabilir.');

  // Set before the update goes out, so that the message is already published when
  // sendMessageUpdate runs. It also makes a second attempt end in the conflict above.
  db.update('messages', place.id, { published_at: now() });
  sendMessageUpdate(korva, place.id);
  // Fixes the list of receivers at this moment: a channel that follows later gets no copy of this
  // message. Storing the rows before any copying starts is what lets start() finish the work after
  // a restart.
  db.run('INSERT INTO deliveries SELECT ?, target_id FROM follows WHERE source_id = ?', place.id, channelId);
  const copies = db.all<Delivery>('SELECT * FROM deliveries WHERE message_id = ?', place.id);
  someAtOnce('crossposts', korva, copies, (copy) => deliver(korva, copy), DELIVERED_AT_ONCE);
  // Counts the copies that are due, not those already made: with seven followers it is 7, even
  // while two are still waiting.
  return { delivered: copies.length };
}

/** How an announcement channel is named where its messages are published. */
const sourceOf = ({ db }: Korva, channelId: Id): CrosspostSource | undefined =>
  db.get(
    `SELECT ${columnsOf<CrosspostSource>({
      server_name: 'servers.name',
      server_icon: 'icon',
      server_icon_color: 'icon_color',
      channel_name: 'channels.name',
    })} FROM channels JOIN servers ON servers.id = server_id WHERE channels.id = ? AND kind = 'announcement'`,
    channelId,
  );

/**
 * A row of the deliveries table, which exists only while its copy is still to be made.
 */
interface Delivery {
  message_id: Id;
  target_id: Id;
}

/** Copies a message into a channel that follows, unless one of them or the link has gone meanwhile. */
function deliver(korva: Korva, { message_id, target_id }: Delivery): void {
  const { db } = korva;
  // Removing the row claims the copy: whoever finds it gone stops here, so a follower gets the
  // message at most once. A deleted message or target channel takes its rows along by cascade and
  // ends here as well, before getMessage would look for it.
  if (!db.run('DELETE FROM deliveries WHERE message_id = ? AND target_id = ?', message_id, target_id)) return;
  // Read at the time of copying, so an edit made after publishing shows in the copies that were
  // still waiting.
  const { author, content, channel_id } = getMessage(korva, message_id, null);
  const crosspost = sourceOf(korva, channel_id);
  const isWanted = db.get(
    'SELECT 1 FROM follows WHERE source_id = ? AND target_id = ?',
    channel_id,
    target_id,
  );
  // The source is no longer an announcement channel, or the target stopped following after
  // publishing. The row is already gone, so the copy is dropped for good and not tried again at
  // the next start.
  if (!crosspost || !isWanted) return;
  postMessage(korva, {
    channelId: target_id,
    author,
    content,
    kind: 'crosspost',
    crosspost,
    isSentOn: true,
    filesOf: message_id,
  });
}
