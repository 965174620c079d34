import { accounts } from './accounts/accounts.ts';
import { achievements } from './accounts/achievements.ts';
import { email } from './accounts/email.ts';
import { feedback } from './accounts/feedback.ts';
import { notes } from './accounts/notes.ts';
import { ownAccount } from './accounts/own-account.ts';
import { presence } from './accounts/presence.ts';
import { profileMedia } from './accounts/profile-media.ts';
import { profiles } from './accounts/profiles.ts';
import { resets } from './accounts/resets.ts';
import { sessions } from './accounts/sessions.ts';
import { settings } from './accounts/settings.ts';
import { twoStep } from './accounts/two-step.ts';
import type { Area } from './area.ts';
import { botDirectory } from './bots/bot-directory.ts';
import { bots } from './bots/bots.ts';
import { auditLog } from './communities/audit-log.ts';
import { bans } from './communities/bans.ts';
import { categories } from './communities/categories.ts';
import { channelSettings } from './communities/channel-settings.ts';
import { channels } from './communities/channels.ts';
import { deletedChannels } from './communities/deleted-channels.ts';
import { deletedServers } from './communities/deleted-servers.ts';
import { events } from './communities/events.ts';
import { invites } from './communities/invites.ts';
import { joining } from './communities/joining.ts';
import { leaving } from './communities/leaving.ts';
import { memberSettings } from './communities/member-settings.ts';
import { members } from './communities/members.ts';
import { moderation } from './communities/moderation.ts';
import { overwrites } from './communities/overwrites.ts';
import { roles } from './communities/roles.ts';
import { rules } from './communities/rules.ts';
import { serverPayload } from './communities/server-payload.ts';
import { servers } from './communities/servers.ts';
import { sight } from './communities/sight.ts';
import { blocks } from './conversations/blocks.ts';
import { calls } from './conversations/calls.ts';
import { conversations } from './conversations/conversations.ts';
import { friends } from './conversations/friends.ts';
import { gateway } from './core/gateway.ts';
import { onceOnly } from './core/once.ts';
import { art } from './files/art.ts';
import { attachments } from './files/attachments.ts';
import { emojis } from './files/emojis.ts';
import { storage } from './files/storage.ts';
import { announcements } from './messages/announcements.ts';
import { deleting } from './messages/deleting.ts';
import { editing } from './messages/editing.ts';
import { forumPosts } from './messages/forum-posts.ts';
import { forums } from './messages/forums.ts';
import { forwarding } from './messages/forwarding.ts';
import { history } from './messages/history.ts';
import { linkCards } from './messages/link-cards.ts';
import { messages } from './messages/messages.ts';
import { pins } from './messages/pins.ts';
import { polls } from './messages/polls.ts';
import { reactions } from './messages/reactions.ts';
import { readStates } from './messages/read-states.ts';
import { saved } from './messages/saved.ts';
import { search } from './messages/search.ts';
import { writing } from './messages/writing.ts';
import { games } from './games/games.ts';
import { rooms } from './rooms/rooms.ts';
import { entrySounds } from './voice/entry-sounds.ts';
import { media } from './voice/media.ts';
import { sounds } from './voice/sounds.ts';
import { streamPreviews } from './voice/stream-previews.ts';
import { voiceStates } from './voice/voice-states.ts';
import { voiceStatus } from './voice/voice-status.ts';
import { voice } from './voice/voice.ts';

/** All areas. Tables are made in this order: an area stands after those whose tables its own refer to. */
export const areas: readonly Area[] = [
  accounts,
  sessions,
  twoStep,
  email,
  resets,
  ownAccount,
  notes,
  settings,
  feedback,
  profiles,
  friends,
  blocks,
  servers,
  roles,
  members,
  rules,
  auditLog,
  channels,
  conversations,
  calls,
  messages,
  attachments,
  polls,
  reactions,
  history,
  pins,
  editing,
  deleting,
  forwarding,
  saved,
  linkCards,
  art,
  profileMedia,
  writing,
  emojis,
  sounds,
  search,
  readStates,
  joining,
  leaving,
  memberSettings,
  categories,
  channelSettings,
  deletedChannels,
  deletedServers,
  overwrites,
  sight,
  invites,
  bans,
  moderation,
  storage,
  forumPosts,
  forums,
  announcements,
  events,
  voiceStates,
  voiceStatus,
  games,
  voice,
  rooms,
  media,
  entrySounds,
  streamPreviews,
  serverPayload,
  presence,
  bots,
  botDirectory,
  achievements,
  onceOnly,
  gateway,
];
