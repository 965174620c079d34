/** Polls: questions that a message asks, and the votes on them. */
import { MAX_POLL_OPTIONS, POLL_HOURS, POLL_OPTION_MAX, POLL_QUESTION_MAX } from '../../domain/limits.ts';
import type { Id, Poll, PollDraft, PollOption } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { every } from '../core/clock.ts';
import { forbidden, invalid, notFound } from '../core/errors.ts';
import { inSeconds, now } from '../core/times.ts';
import type { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { requireUsableEmoji } from '../files/emojis.ts';
import { requireMessage } from './message-places.ts';
import { requireTakingPart } from './writing.ts';

/**
 * Keeps each poll beside the message that asks it, and one row for each option that somebody
 * ticked. Counts are never stored: pollOf works them out from the votes at each reading, so
 * whatever changes a poll writes first and then reads it again. A poll ends by its author's
 * request or by a repeated look for those whose time is up, and both go through endPoll. Votes and
 * endings reach the channel's viewers through sendPoll, without anybody's marks, while pollByVoter
 * prepares marked polls for updates of the whole message.
 */
export const polls: Area = {
  name: 'polls',
  migrations: [
    `CREATE TABLE polls (
       message_id TEXT PRIMARY KEY REFERENCES messages ON DELETE CASCADE,
       question TEXT NOT NULL,
       options TEXT NOT NULL,
       multi INTEGER NOT NULL,
       expires_at TEXT NOT NULL,
       ended_at TEXT
     );
     CREATE INDEX running_polls ON polls (expires_at) WHERE ended_at IS NULL;
     CREATE TABLE votes (
       message_id TEXT NOT NULL REFERENCES polls ON DELETE CASCADE,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       option INTEGER NOT NULL,
       PRIMARY KEY (message_id, user_id, option)
     ) WITHOUT ROWID;`,
  ],
  routes: [
    route('PUT /api/messages/:message/poll/votes', vote),
    route('POST /api/messages/:message/poll/end', ({ korva, user, params }): Poll => {
      const { id, author_id } = requireMessage(korva, params.message, user.id);
      if (author_id !== user.id) throw forbidden('Anketi yalnızca açan kişi bitirebilir.');
      const poll = requirePoll(korva, id, user.id);
      // Ending a poll twice changes nothing and tells nobody; the caller just gets the poll as it
      // stands.
      if (!poll.ended) endPoll(korva, id);
      return requirePoll(korva, id, user.id);
    }),
  ],
  start: (korva) =>
    every(1, 'polls', korva, () => {
      // Times are compared as text, so they must be written in a form that sorts by time. As the
      // stored time decides, polls that ran out while the server was down are found as well.
      const over = korva.db.all<{ message_id: Id }>(
        'SELECT message_id FROM polls WHERE ended_at IS NULL AND expires_at <= ?',
        now(),
      );
      for (const { message_id } of over) endPoll(korva, message_id);
    }),
};

export function readPollDraft(fields: Fields): PollDraft {
  const message = 'Ankette bir soru ve 2–10 seçenek olmalı.';
  const options = fields.list(
    'options',
    (option) => ({
      text: option.text('text', { min: 1, max: POLL_OPTION_MAX, message }),
      emoji: option.has('emoji') ? option.textOrNull('emoji', { max: 80 }) : null,
    }),
    { max: MAX_POLL_OPTIONS, message },
  );
  // The list is given only an upper bound above, so too few options are refused here.
  if (options.length < 2) throw invalid(message);
  return {
    question: fields.text('question', { min: 1, max: POLL_QUESTION_MAX, message }),
    options,
    multi: fields.flag('multi'),
    duration: fields.oneOf('duration', POLL_HOURS),
  };
}

/**
 * The message must be stored first, since the poll's row refers to it; postMessage keeps that
 * order.
 */
export function createPoll(korva: Korva, messageId: Id, authorId: Id, draft: PollDraft): void {
  for (const { emoji } of draft.options) if (emoji) requireUsableEmoji(korva, authorId, emoji);
  // Options are stored as one JSON list, and an option's position in it becomes its id. The
  // duration is in hours: 24 becomes 86400 seconds from now.
  korva.db.insert('polls', {
    message_id: messageId,
    question: draft.question,
    options: JSON.stringify(draft.options),
    multi: Number(draft.multi),
    expires_at: inSeconds(draft.duration * 3600),
  });
}

/** The poll of a message, if it asks one, with the marks of this person. */
export function pollOf({ db }: Korva, messageId: Id, userId: Id | null): Poll | undefined {
  const row = db.get<Pick<Poll, 'question' | 'expires_at' | 'ended_at'> & { options: string; multi: number }>(
    'SELECT question, options, multi, expires_at, ended_at FROM polls WHERE message_id = ?',
    messageId,
  );
  if (!row) return undefined;
  // IS gives 0 or 1 also when the person is null, where = would give null. The maximum is 1 as
  // soon as one of the option's votes is theirs. Options without votes have no row here and get
  // their zero below.
  const votes = db.all<{ option: number; votes: number; me: number }>(
    `SELECT option, count(*) AS votes, max(user_id IS ?2) AS me FROM votes WHERE message_id = ?1 GROUP BY option`,
    messageId,
    userId,
  );
  // Votes can't simply be added up for this: two people who each tick two options give four votes
  // but are two voters.
  const { voters } = db.get<{ voters: number }>(
    'SELECT count(DISTINCT user_id) AS voters FROM votes WHERE message_id = ?',
    messageId,
  )!;
  // The index is the id that votes refer to, so the stored order must not change once somebody has
  // voted.
  const options = (JSON.parse(row.options) as Pick<PollOption, 'text' | 'emoji'>[]).map((option, id) => {
    const cast = votes.find((v) => v.option === id);
    return { id, ...option, votes: cast?.votes ?? 0, me: cast?.me === 1 };
  });
  // The spread row still holds options as text and multi as a number; the fields after it replace
  // both, so they must come later.
  return { ...row, options, multi: row.multi === 1, voters, ended: row.ended_at !== null };
}

/** The poll with the marks of each person; those who voted alike get the same object. */
export function pollByVoter({ db }: Korva, messageId: Id, poll: Poll): (userId: Id) => Poll {
  const votes = db.all<{ user_id: Id; choices: string }>(
    'SELECT user_id, group_concat(option) AS choices FROM votes WHERE message_id = ? GROUP BY user_id',
    messageId,
  );
  const choicesOf = new Map(votes.map((row) => [row.user_id, row.choices]));
  // Whoever hasn't voted gets the given poll itself, so it must have been read for nobody, with no
  // option marked.
  const polls = new Map<string, Poll>([['', poll]]);
  return (userId) => {
    const choices = choicesOf.get(userId) ?? '';
    // The joined choices, such as 0,2, are the key. They are split before the comparison so that
    // whole ids are compared, not parts of the text.
    const marked = polls.get(choices) ?? {
      ...poll,
      options: poll.options.map((option) => ({ ...option, me: choices.split(',').includes(`${option.id}`) })),
    };
    // Kept so that the next person with the same choices gets this very object: sendMessageUpdate
    // builds one message for each distinct poll object.
    polls.set(choices, marked);
    return marked;
  };
}

function requirePoll(korva: Korva, messageId: Id, userId: Id | null): Poll {
  const poll = pollOf(korva, messageId, userId);
  if (!poll) throw notFound('Anket bulunamadı.');
  return poll;
}

/**
 * Replaces all of a person's choices at once: what isn't sent is taken back, and an empty list
 * withdraws the vote.
 */
function vote({ korva, user, params, body }: Call<'PUT /api/messages/:message/poll/votes'>): Poll {
  const { db } = korva;
  const place = requireMessage(korva, params.message, user.id);
  requireTakingPart(korva, place, user.id);
  const { id, channel_id } = place;
  const poll = requirePoll(korva, id, user.id);
  // The time is checked too, because a poll that has run out counts as running in the table until
  // endPoll reaches it.
  if (poll.ended || poll.expires_at <= now()) throw forbidden('Anket bitti.');
  const sent = body.raw('options');
  if (!Array.isArray(sent)) throw invalid('İstek eksik ya da hatalı.');
  const choices = poll.options.map((option) => option.id).filter((option) => sent.includes(option));
  // Each distinct value sent must be an option's id. In a poll of three, [0, 0, 2] gives two
  // choices for two values and passes; [0, 7] gives one for two and is refused, as is the text "0"
  // in place of the number.
  if (choices.length !== new Set(sent).size) throw invalid('Bu ankette böyle bir seçenek yok.');
  if (choices.length > 1 && !poll.multi) throw invalid('Bu ankette yalnızca bir seçenek işaretlenebilir.');
  // Old votes go first, or they would stay beside the new ones and clash with those ticked again.
  db.run('DELETE FROM votes WHERE message_id = ? AND user_id = ?', id, user.id);
  for (const option of choices) db.insert('votes', { message_id: id, user_id: user.id, option });
  sendPoll(korva, channel_id, id, user.id, choices);
  return requirePoll(korva, id, user.id);
}

function endPoll(korva: Korva, messageId: Id): void {
  const { db } = korva;
  // A poll found shortly after its time still ends at expires_at, and one ended early by its
  // author ends now.
  db.run('UPDATE polls SET ended_at = min(?, expires_at) WHERE message_id = ?', now(), messageId);
  const place = db.get<{ channel_id: Id }>('SELECT channel_id FROM messages WHERE id = ?', messageId)!;
  // No person and no choices: an ending changes nobody's marks.
  sendPoll(korva, place.channel_id, messageId, null, null);
}

/** Pages keep their own marks here, so one text does for everybody. */
function sendPoll(
  korva: Korva,
  channelId: Id,
  messageId: Id,
  userId: Id | null,
  choices: number[] | null,
): void {
  // Read anew, so votes or the ending must be written before this is called.
  const poll = requirePoll(korva, messageId, null);
  const change = { channel_id: channelId, message_id: messageId, poll, user_id: userId, choices };
  korva.hub.send(korva.rights.viewers(channelId), 'poll_update', change);
}
