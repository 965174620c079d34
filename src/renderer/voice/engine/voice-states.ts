/** What the server says about who is in voice: others come and go, I am muted, moved or removed. */
import type { ServerFrames } from '../../../domain/frames.ts';
import { PERMISSIONS } from '../../../domain/permissions.ts';
import type { Id, VoiceState } from '../../../domain/records.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { gateway } from '../../core/gateway/index.ts';
import { isWriting } from '../../core/hands.ts';
import { say } from '../../core/say.ts';
import { uiTones } from '../../core/sounds/index.ts';
import {
  channelPermissionsIn,
  type ClientState,
  ClientStore,
  displayNameIn,
  findUser,
  followState,
  setVoiceStateListener,
  valuesOf,
  voiceStateKey,
} from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { toast } from '../../shell/kit/index.ts';
import { tellVoiceEnd } from '../tell-ends.ts';
import type { VoiceEngine } from './voice-engine.ts';

/** After a new connection everybody seems to come; whoever returns soon had only lost theirs. */
const QUIET_MS = 5000;
const RETURNS_WITHIN_MS = 30_000;
/**
 * That a channel or server is gone for me is told up to so long after the removal from it: the server holds such news
 * for more than a second, as rights often change in a series.
 */
const REMOVAL_WAITS_MS = 2000;
const REMOVAL_TOLD_AGAIN_MS = 5000;

export const isQuiet = ({ readyAt, quietUntil }: VoiceEngine, userId: Id): boolean =>
  Date.now() - readyAt < QUIET_MS || (quietUntil.get(userId) ?? 0) > Date.now();

export function followVoiceStates(engine: VoiceEngine): void {
  setVoiceStateListener((userId, before, after) => {
    if (userId !== ClientStore.getState().me?.id) return onOthersState(engine, userId, before, after);
    if (after) return;
    engine.isLeaveTaken = true;
    if (before && before.channel_id === engine.announced) void removedByServer(engine);
  });
}

function onOthersState(
  engine: VoiceEngine,
  userId: Id,
  before: VoiceState | undefined,
  after: VoiceState | undefined,
): void {
  const hasStreamChanged = Boolean(before?.streaming) !== Boolean(after?.streaming);
  if (hasStreamChanged) engine.refreshStreamers();
  if (after?.needs_vp8) engine.followViewers();
  const { serverId, channelId: channel, status } = voiceSessionStore.getState();
  if (!channel || status !== 'connected') return;
  const wasHere = before?.channel_id === channel;
  const isHere = after?.channel_id === channel;

  const { recentLeaves, quietUntil } = engine;
  const now = Date.now();
  if (wasHere && !isHere) {
    for (const [id, { at }] of recentLeaves) if (now - at > RETURNS_WITHIN_MS) recentLeaves.delete(id);
    recentLeaves.set(userId, { channel, at: now });
  } else if (isHere && !wasHere) {
    const left = recentLeaves.get(userId);
    recentLeaves.delete(userId);
    if (left?.channel === channel && now - left.at < RETURNS_WITHIN_MS)
      quietUntil.set(userId, now + QUIET_MS);
  }
  if (engine.isQuiet(userId)) return;
  quietUntil.delete(userId);
  const user = findUser(userId);
  const name = user && displayNameIn(serverId, user);
  if (isHere && !wasHere) {
    uiTones.join();
    if (name) say(translate('{name} sese katıldı', { name }));
  } else if (wasHere && !isHere) {
    uiTones.leave();
    if (name) say(translate('{name} sesten ayrıldı', { name }));
  } else if (isHere && hasStreamChanged) {
    uiTones[after.streaming ? 'streamStart' : 'streamStop']();
    if (name) {
      say(
        after.streaming
          ? translate('{name} yayın açtı', { name })
          : translate('{name} yayını kapattı', { name }),
      );
    }
  }
}

/** A moderator has disconnected me, or the call is over. */
async function removedByServer(engine: VoiceEngine): Promise<void> {
  const { serverId, channelId, status } = voiceSessionStore.getState();
  diagEvent('voice.removed-by-server', { channelId, status });
  await engine.leave(false, false);
  if (serverId && channelId) ClientStore.getState().leaveVoiceView(serverId, channelId);
  engine.tellRemoval(serverId, channelId);
}

/** Says why I am no longer in this channel or call, once the server has said all about it. */
export function tellRemoval(engine: VoiceEngine, serverId: Id | null, channelId: Id | null): void {
  const detailsOf = ({ details }: ClientState) => (serverId ? details[serverId] : undefined);
  const channelOf = (state: ClientState) => detailsOf(state)?.channels.find(({ id }) => id === channelId);
  const before = ClientStore.getState();
  // That it was deleted needs no words here.
  if (!channelId || (detailsOf(before) && !channelOf(before))) return;
  setTimeout(() => {
    const state = ClientStore.getState();
    const isServerGone = serverId !== null && !state.servers.some(({ id }) => id === serverId);
    if (isServerGone || Date.now() - engine.removalToldAt < REMOVAL_TOLD_AGAIN_MS) return;
    engine.removalToldAt = Date.now();
    if (state.gatewayStatus !== 'open') {
      // The room lets go of people whom the server has missed for a while.
      tellVoiceEnd(translate('Ses bağlantısı koptu'), serverId, channelId);
    } else if (isElsewhere()) {
      tellVoiceEnd(translate('Başka bir cihazdan sese bağlandın'), serverId, channelId);
    } else if (serverId === null) toast(translate('Arama sona erdi'));
    else {
      const channel = channelOf(state);
      const mayReturn = channel
        ? channelPermissionsIn(state, channel) & PERMISSIONS.CONNECT
        : !detailsOf(state);
      toast(translate('Ses kanalından çıkarıldın'), {
        description: mayReturn
          ? translate('Tekrar katılmak için kanala tıkla.')
          : translate('Bu ses kanalına bağlanma iznin yok.'),
      });
    }
  }, REMOVAL_WAITS_MS);
}

/** I am in voice, and not with this page. */
function isElsewhere(): boolean {
  const { me, voiceStates } = ClientStore.getState();
  const isIdle = voiceSessionStore.getState().status === 'idle';
  return isIdle && valuesOf(voiceStates).some(({ user_id }) => user_id === me?.id);
}

export function followModeration(engine: VoiceEngine): void {
  followState(['voiceStates'], () => applyModeration(engine));
}

/** Whether moderators have muted or deafened me in the session's server. */
export function applyModeration(engine: VoiceEngine): void {
  const session = voiceSessionStore.getState();
  const { me, voiceStates } = ClientStore.getState();
  const { serverId } = session;
  const mine = me && serverId && voiceStates[voiceStateKey({ server_id: serverId, user_id: me.id })];
  const serverMuted = Boolean(mine && mine.server_muted);
  const serverDeafened = Boolean(mine && mine.server_deafened);
  if (serverMuted === session.serverMuted && serverDeafened === session.serverDeafened) return;
  diagEvent('voice.server-moderation', { serverMuted, serverDeafened });
  session.set({ serverMuted, serverDeafened, ...(serverMuted && { selfSpeaking: false }) });
  if (serverMuted) engine.pushToTalk(false);
  // The room takes the microphone as well, but may need a moment for that.
  if (serverMuted !== session.serverMuted) engine.followMute();
  if (serverDeafened !== session.serverDeafened) engine.applyHearing();
}

export function followGatewayFrames(engine: VoiceEngine): void {
  gateway.onFrame('ready', () => void (engine.readyAt = Date.now()));
  gateway.onFrame('voice_move', (move) => moved(engine, move));
}

/** A moderator wants me in another channel: the page goes there by itself, unless I am writing in this one's chat. */
function moved(engine: VoiceEngine, { server_id, channel_id, by }: ServerFrames['voice_move']): void {
  const { serverId, channelId, status, sharing } = voiceSessionStore.getState();
  if (server_id !== serverId || status === 'idle' || channel_id === channelId) return;
  const { details, lastChannel, selectChannel } = ClientStore.getState();
  const channel = details[server_id]?.channels.find(({ id }) => id === channel_id);
  if (!channel) return;
  if (lastChannel[server_id] === channelId && !isWriting()) selectChannel(server_id, channel_id);
  void engine.join(server_id, channel_id);
  const mover = findMember(details[server_id]!.members, by);
  if (!mover) return;
  const name = mover.nick || mover.user.display_name;
  toast(translate('{name} seni {channel} kanalına taşıdı', { name, channel: channel.name }), {
    description: sharing && translate('Yayının durdu'),
  });
}
