import { accounts } from './accounts.ts';
import { achievements } from './achievements.ts';
import { announcements } from './announcements.ts';
import type { Area } from './area.ts';
import { art } from './art.ts';
import { attachments } from './attachments.ts';
import { auditLog } from './audit-log.ts';
import { bans } from './bans.ts';
import { blocks } from './blocks.ts';
import { botDirectory } from './bot-directory.ts';
import { bots } from './bots.ts';
import { calls } from './calls.ts';
import { categories } from './categories.ts';
import { channelSettings } from './channel-settings.ts';
import { channels } from './channels.ts';
import { conversations } from './conversations.ts';
import { editing } from './editing.ts';
import { email } from './email.ts';
import { emojis } from './emojis.ts';
import { entrySounds } from './entry-sounds.ts';
import { events } from './events.ts';
import { feedback } from './feedback.ts';
import { forumPosts } from './forum-posts.ts';
import { forums } from './forums.ts';
import { forwarding } from './forwarding.ts';
import { friends } from './friends.ts';
import { gateway } from './gateway.ts';
import { history } from './history.ts';
import { invites } from './invites.ts';
import { joining } from './joining.ts';
import { leaving } from './leaving.ts';
import { linkCards } from './link-cards.ts';
import { memberSettings } from './member-settings.ts';
import { members } from './members.ts';
import { messages } from './messages.ts';
import { moderation } from './moderation.ts';
import { notes } from './notes.ts';
import { overwrites } from './overwrites.ts';
import { ownAccount } from './own-account.ts';
import { pins } from './pins.ts';
import { polls } from './polls.ts';
import { presence } from './presence.ts';
import { profileMedia } from './profile-media.ts';
import { profiles } from './profiles.ts';
import { reactions } from './reactions.ts';
import { readStates } from './read-states.ts';
import { resets } from './resets.ts';
import { roles } from './roles.ts';
import { rules } from './rules.ts';
import { saved } from './saved.ts';
import { search } from './search.ts';
import { serverPayload } from './server-payload.ts';
import { servers } from './servers.ts';
import { sessions } from './sessions.ts';
import { settings } from './settings.ts';
import { sight } from './sight.ts';
import { sounds } from './sounds.ts';
import { storage } from './storage.ts';
import { streamPreviews } from './stream-previews.ts';
import { twoStep } from './two-step.ts';
import { voiceStates } from './voice-states.ts';
import { voiceStatus } from './voice-status.ts';
import { voice } from './voice.ts';
import { writing } from './writing.ts';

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
  voice,
  entrySounds,
  streamPreviews,
  serverPayload,
  presence,
  bots,
  botDirectory,
  achievements,
  gateway,
];
