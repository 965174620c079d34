/** A person's profile, as one other person sees it. */
import type { Id, ProfileConnection, UserProfile } from '../../domain/records.ts';
import { route, type Area } from '../area.ts';
import { columnsOf } from '../core/database.ts';
import type { Korva } from '../core/korva.ts';
import { noteOn } from './notes.ts';
import { getUser, toUser, userColumns, type UserRow } from './people.ts';
import { seenPresence } from './presence.ts';

/**
 * Puts together one answer from the user's row, presence, the viewer's note and what the two
 * people share. The profile query computes the badges in SQL, while mutualFriends and
 * mutualServers join the rows of both people. One's own profile shows nothing mutual: the friends
 * query rules it out itself, and for servers profileFor doesn't ask at all.
 */
const MOST_FRIENDS = 50;
/** So many accounts count as the first ones. */
const EARLY = 100;

export const profiles: Area = {
  name: 'profiles',
  routes: [
    route('GET /api/users/:user/profile', ({ korva, user, params }) =>
      profileFor(korva, params.user, user.id),
    ),
  ],
};

interface ProfileRow extends Pick<UserProfile, 'bio' | 'banner' | 'banner_color' | 'created_at'> {
  pronouns: string | null;
  theme_colors: string | null;
  connections: string;
  is_early: number;
  is_founder: number;
  is_bot_dev: number;
}

/**
 * The is_ columns are SQL conditions that come back as 0 or 1. For is_early the people with a
 * smaller id are counted: somebody with 99 before them is early, somebody with 100 is not, and
 * bots neither count nor qualify.
 */
const profileColumns = columnsOf<ProfileRow>({
  bio: true,
  banner: true,
  banner_color: true,
  created_at: true,
  pronouns: true,
  theme_colors: true,
  connections: true,
  is_early: 'bot = 0 AND (SELECT count(*) FROM users AS u WHERE u.bot = 0 AND u.id < users.id) < ?',
  is_founder: 'EXISTS (SELECT 1 FROM servers WHERE owner_id = users.id)',
  is_bot_dev: 'EXISTS (SELECT 1 FROM bots WHERE owner_id = users.id)',
});

function profileFor(korva: Korva, userId: Id, viewerId: Id): UserProfile {
  const { db } = korva;
  const user = getUser(db, userId);
  // EARLY is bound first because the placeholder of is_early stands in the column list, ahead of
  // the one in WHERE.
  const row = db.get<ProfileRow>(`SELECT ${profileColumns} FROM users WHERE id = ?`, EARLY, userId)!;
  const friends = mutualFriends(korva, userId, viewerId);
  // Takes online out, so that spreading the rest doesn't put it into the answer.
  const { online: _, ...seen } = seenPresence(korva, userId);
  return {
    user,
    ...seen,
    bio: row.bio,
    ...(row.pronouns && { pronouns: row.pronouns }),
    banner: row.banner,
    banner_color: row.banner_color,
    theme_colors: JSON.parse(row.theme_colors ?? 'null') as UserProfile['theme_colors'],
    badges: [
      ...(row.is_early ? (['early'] as const) : []),
      ...(row.is_founder ? (['founder'] as const) : []),
      ...(row.is_bot_dev ? (['bot_dev'] as const) : []),
    ],
    connections: JSON.parse(row.connections) as ProfileConnection[],
    created_at: row.created_at,
    note: noteOn(korva, viewerId, userId)?.note ?? '',
    mutual_friends: friends.slice(0, MOST_FRIENDS),
    mutual_friends_capped: friends.length > MOST_FRIENDS,
    mutual_servers: userId === viewerId ? [] : mutualServers(korva, userId, viewerId),
  };
}

/**
 * Asks for one row more than is shown, which tells whether there are others: 51 rows give 50
 * friends and the capped mark, exactly 50 give no mark. Both friendships must have the status
 * 'friend'.
 */
const mutualFriends = ({ db }: Korva, userId: Id, viewerId: Id) =>
  db
    .all<UserRow>(
      `SELECT ${userColumns()} FROM friendships AS theirs
       JOIN friendships AS own ON own.friend_id = theirs.friend_id AND own.status = 'friend'
       JOIN users ON users.id = theirs.friend_id
       WHERE theirs.user_id = ? AND own.user_id = ? AND theirs.status = 'friend' AND theirs.user_id <> own.user_id
       ORDER BY display_name LIMIT ?`,
      userId,
      viewerId,
      MOST_FRIENDS + 1,
    )
    .map(toUser);

type MutualServer = UserProfile['mutual_servers'][number];

/**
 * The nick is the one the profile's owner has there, but the order follows when the viewer joined.
 * There is no guard for one's own id here, which would match all of one's own servers, so the
 * caller has to leave that case out.
 */
const mutualServers = ({ db }: Korva, userId: Id, viewerId: Id) =>
  db.all<MutualServer>(
    `SELECT ${columnsOf<MutualServer>({
      id: 'servers.id',
      name: true,
      icon: true,
      icon_color: true,
      nick: 'theirs.nick',
    })} FROM members AS theirs
     JOIN members AS own USING (server_id) JOIN servers ON servers.id = server_id
     WHERE theirs.user_id = ? AND own.user_id = ? AND deleted = 0 ORDER BY own.joined_at`,
    userId,
    viewerId,
  );
