/** Making, changing and deleting channels. */
import { BITRATE, CHANNEL_NAME_MAX, CHANNEL_TOPIC_MAX, SLOWMODE_OPTIONS } from '../../domain/limits.ts';
import { PERMISSIONS, isPrivateChannel } from '../../domain/permissions.ts';
import type { Channel, Id } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import type { Value } from '../core/database.ts';
import { portionsOf, someAtOnce } from '../core/clock.ts';
import { conflict, forbidden, invalid, notFound } from '../core/errors.ts';
import { timeOf } from '../core/ids.ts';
import type { Korva } from '../core/korva.ts';
import { readName } from '../core/names.ts';
import { getForumPost, removePosts } from '../messages/forum-posts.ts';
import { startReadingChannel } from '../messages/read-states.ts';
import { leaveVoice, peopleInVoice } from '../voice/voice-states.ts';
import { audit, changedPairs, showEntriesOf } from './audit-log.ts';
import { createChannel, getCategory, getChannel } from './channels.ts';
import { deleteChannels } from './deleted-channels.ts';
import { leaveEventChannel } from './events.ts';
import { requireLetIn, seesCategory } from './finishing.ts';
import { getServer, updateServer } from './servers.ts';
import { beforeCategoryChange, knowingViewers } from './sight.ts';

const { MANAGE_CHANNELS, MANAGE_MESSAGES } = PERMISSIONS;
/**
 * This limit is for all servers of one owner together, and the message in `requireFewChannels`
 * repeats the number.
 */
const MOST_CHANNELS = 1000;
/**
 * A forum post is a channel too, but its kind isn't in this list, so this route can't make one.
 */
const KINDS = ['text', 'voice', 'announcement', 'forum'] as const;
const NAME_MESSAGE = 'Kanal adı 1–32 karakter olmalı.';

export const channelSettings: Area = {
  name: 'channel-settings',
  routes: [
    route('POST /api/servers/:server/channels', makeChannel),
    route('PATCH /api/channels/:channel', changeChannel),
    route('DELETE /api/channels/:channel', ({ korva, user, params }) => {
      const channel = getChannel(korva, params.channel);
      // Only access to the channel is asked here, because authors may delete their own posts
      // without a special right. `deleteChannel` asks for the right to manage channels itself, and
      // for posts the held rights tell whether the user moderates.
      const held = korva.rights.requireInChannel(channel.id, user.id);
      if (channel.kind === 'forum_post')
        deletePost(korva, channel.id, user.id, (held & MANAGE_MESSAGES) !== 0);
      else deleteChannel(korva, channel, user.id);
    }),
  ],
};

function makeChannel({ korva, user, params, body }: Call<'POST /api/servers/:server/channels'>): Channel {
  const { hub, rights } = korva;
  const serverId = params.server;
  rights.requireInServer(serverId, user.id, MANAGE_CHANNELS);
  const name = readName(body, 'name', CHANNEL_NAME_MAX, NAME_MESSAGE);
  const kind = body.oneOf('kind', KINDS);
  const categoryId = body.has('category_id') ? body.idOrNull('category_id') : null;
  const category = categoryId && getCategory(korva, categoryId);
  // A category of another server and one that the user doesn't see get the same answer, so neither
  // is given away.
  if (category && !(category.server_id === serverId && seesCategory(korva, category, user.id))) {
    throw notFound('Kategori bulunamadı.');
  }
  // Somebody may see a category only through one of its channels. They could then make a channel
  // here that they can't see themselves.
  if (category) requireLetIn(korva, category, user.id);
  requireFewChannels(korva, serverId);
  const channel = createChannel(korva, serverId, name, kind, categoryId);
  const viewers = rights.viewers(channel.id);
  // Later portions may take a while, so the starting time comes from the channel's id and not from
  // the clock. It is the same for all viewers, however late their portion is.
  someAtOnce('new channel', korva, portionsOf(viewers, 200), (some) =>
    startReadingChannel(korva, some, channel.id, timeOf(channel.id)),
  );
  hub.send(viewers, 'channel_create', channel);
  audit(korva, serverId, user.id, 'channel_create', {
    target: name,
    channelId: channel.id,
    details: { kind },
  });
  return channel;
}

/** Of all servers of one owner: members' connections begin with the channels of all that they are in. */
function requireFewChannels({ db }: Korva, serverId: Id): void {
  const { count } = db.get<{ count: number }>(
    `SELECT count(*) AS count FROM channels JOIN servers ON servers.id = server_id
     WHERE owner_id = (SELECT owner_id FROM servers WHERE id = ?) AND deleted = 0 AND +parent_id IS NULL`,
    serverId,
  )!;
  // The count is taken before the new channel is made. With 600 channels in one server and 400 in
  // another of the same owner, neither gets one more. Deleted channels and forum posts don't
  // count.
  if (count >= MOST_CHANNELS) {
    throw conflict('Bir kişinin sunucularında toplam en çok 1000 kanal olabilir. Önce birini sil.');
  }
}

function changeChannel({ korva, user, params, body }: Call<'PATCH /api/channels/:channel'>): Channel {
  // `before` stays as it was read and is compared with the stored channel at the end.
  const before = requireManaged(korva, params.channel, user.id);
  // Only fields that were sent get into the patch, so the others keep their values. An invalid
  // field throws before the update, and then nothing of the patch is stored.
  const patch: Record<string, Value> = {};
  if (body.has('name')) patch.name = readName(body, 'name', CHANNEL_NAME_MAX, NAME_MESSAGE);
  if (body.has('topic')) {
    patch.topic = body.textOrNull('topic', {
      max: CHANNEL_TOPIC_MAX,
      message: 'Kanal konusu en fazla 1024 karakter olabilir.',
    });
  }
  if (body.has('slowmode')) patch.slowmode = body.oneOf('slowmode', SLOWMODE_OPTIONS);
  if (body.has('bitrate')) {
    patch.bitrate = body.integer('bitrate', BITRATE);
    // The bitrate must suit a voice channel and be a multiple of the step; a remainder other than
    // 0 counts as true and is refused.
    if (before.kind !== 'voice' || Number(patch.bitrate) % BITRATE.step)
      throw invalid('Bu bit hızı seçilemez.');
  }
  korva.db.update('channels', before.id, patch);
  const after = sendChannel(korva, before.id);
  // Only name and bitrate are recorded with their values. If just the topic or the slow mode
  // changes, the entry says no more than that the channel was changed.
  const details = { kind: after.kind, ...changedPairs(before, after, ['name', 'bitrate']) };
  audit(korva, after.server_id, user.id, 'channel_update', {
    target: after.name,
    channelId: after.id,
    details,
  });
  return after;
}

function deleteChannel(korva: Korva, channel: Channel, userId: Id): void {
  const { db, hub, rights } = korva;
  requireManaged(korva, channel.id, userId);
  const { id, server_id: serverId, kind, name } = channel;
  const otherText = "SELECT 1 FROM channels WHERE server_id = ? AND kind = 'text' AND id <> ?";
  // Only a text channel can be refused here, when no other one is found. The remaining kinds don't
  // count as a replacement.
  if (kind === 'text' && !db.get(otherText, serverId, id)) {
    throw forbidden('Sunucunun son metin kanalı silinemez.');
  }
  // Whoever saw the category only through this channel may lose sight of it, so this has to run
  // while the channel is still there. The same goes for the viewers asked for in the next line.
  if (channel.category_id) beforeCategoryChange(korva, serverId, [channel.category_id]);
  hub.send(rights.viewers(id), 'channel_delete', { server_id: serverId, id });
  for (const occupant of peopleInVoice(korva, id)) leaveVoice(korva, occupant);
  leaveEventChannel(korva, id);
  deleteChannels(korva, [id]);

  // The server may still point to the channel as its AFK or system channel. The two are checked
  // separately because one channel can be both.
  const { afk_channel_id, system_channel_id } = getServer(korva, serverId);
  if (afk_channel_id === id) updateServer(korva, serverId, { afk_channel_id: null });
  if (system_channel_id === id) updateServer(korva, serverId, { system_channel_id: null });
  // The entry has to be written before `showEntriesOf`, which then opens it together with the
  // older ones. In the other order this entry would keep the id of a channel that is gone.
  // `channel` was read before the deletion and still tells whether it was private.
  audit(korva, serverId, userId, 'channel_delete', { target: name, channelId: id, details: { kind } });
  if (!isPrivateChannel(channel)) showEntriesOf(korva, channel);
}

function deletePost(korva: Korva, postId: Id, userId: Id, isModerator: boolean): void {
  const post = getForumPost(korva, postId, null);
  const { author, author_id, title, server_id, forum_id } = post;
  // Authors who delete their own post leave no entry. For a moderator the entry carries the
  // forum's id, so it is readable by those who see the forum. If the author is missing,
  // `target_name` is undefined and JSON leaves it out.
  if (author_id !== userId) {
    if (!isModerator) throw forbidden();
    audit(korva, server_id, userId, 'channel_delete', {
      target: title,
      channelId: forum_id,
      details: { kind: 'forum_post', target_name: author?.display_name },
    });
  }
  removePosts(korva, [post]);
}

/** The channel (no forum post), for those who see it and manage channels. */
function requireManaged(korva: Korva, channelId: Id, userId: Id): Channel {
  korva.rights.requireInChannel(channelId, userId, MANAGE_CHANNELS);
  const channel = getChannel(korva, channelId);
  if (channel.kind === 'forum_post') throw notFound('Kanal bulunamadı.');
  return channel;
}

/** Shows a changed channel to everybody who sees it. */
export function sendChannel(korva: Korva, channelId: Id): Channel {
  // Read after the change was stored, so what is sent and what the caller gets back are the same
  // new state.
  const channel = getChannel(korva, channelId);
  korva.hub.send(knowingViewers(korva, channel), 'channel_update', channel);
  return channel;
}
