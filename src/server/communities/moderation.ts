/** What moderators do to single members: kicks, time-outs, and their voice. */
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { AuditAction, Id } from '../../domain/records.ts';
import { getUser } from '../accounts/people.ts';
import { route, type Area, type Call } from '../area.ts';
import { conflict, forbidden, invalid, notFound } from '../core/errors.ts';
import { inSeconds } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { leaveVoice, sendVoiceState, voiceStateOf, type VoiceRow } from '../voice/voice-states.ts';
import { audit } from './audit-log.ts';
import { REASON_RULES } from './bans.ts';
import { removeMember } from './leaving.ts';
import { updateMember } from './member-settings.ts';
import { getMember, sendMemberUpdate } from './members.ts';

const P = PERMISSIONS;
const LONGEST_TIMEOUT = 28 * 86_400;

export const moderation: Area = {
  name: 'moderation',
  routes: [
    route('POST /api/servers/:server/members/:user/kick', (call) => {
      const { korva, user, query } = call;
      const { serverId, userId } = requireTarget(call, P.KICK_MEMBERS);
      const reason = query.has('reason') ? query.textOrNull('reason', REASON_RULES) : null;
      const target = getUser(korva.db, userId);
      removeMember(korva, serverId, userId, 'kicked');
      const action = target.bot ? 'bot_remove' : 'member_kick';
      audit(korva, serverId, user.id, action, { target: target.display_name, reason });
    }),
    route('PUT /api/servers/:server/members/:user/timeout', timeOut),
    route('PATCH /api/servers/:server/members/:user/voice', moderateVoice),
    route('POST /api/servers/:server/members/:user/disconnect', (call) => {
      const { korva, user } = call;
      const { serverId, userId } = requireTarget(call, P.MOVE_MEMBERS);
      requireInVoice(korva, serverId, userId);
      leaveVoice(korva, userId);
      audit(korva, serverId, user.id, 'member_disconnect', {
        target: getUser(korva.db, userId).display_name,
      });
    }),
    route('POST /api/servers/:server/members/:user/move', move),
  ],
};

/** The member acted on, for those who have the right and the rank; nobody acts on themselves. */
function requireTarget(
  { korva, user, params }: Call<'POST /api/servers/:server/members/:user/disconnect'>,
  right: number,
): { serverId: Id; userId: Id } {
  const [serverId, userId] = [params.server, params.user];
  korva.rights.requireInServer(serverId, user.id, right);
  if (!korva.rights.isMember(serverId, userId)) throw notFound('Bu kişi sunucuda değil.');
  if (userId === user.id) throw forbidden('Bunu kendine yapamazsın.');
  korva.rights.requireRank(serverId, user.id, userId);
  return { serverId, userId };
}

function requireInVoice(korva: Korva, serverId: Id, userId: Id): VoiceRow {
  const state = voiceStateOf(korva, userId);
  if (state?.server_id !== serverId) throw conflict('Bu kişi artık ses kanalında değil.');
  return state;
}

function timeOut(call: Call<'PUT /api/servers/:server/members/:user/timeout'>): void {
  const { korva, user, body } = call;
  const { serverId, userId } = requireTarget(call, P.MODERATE_MEMBERS);
  const seconds = body.integer('seconds', { max: LONGEST_TIMEOUT });
  const reason = body.has('reason') ? body.textOrNull('reason', REASON_RULES) : null;
  if (seconds && korva.rights.inServer(serverId, userId).perms & P.ADMINISTRATOR) {
    throw forbidden('Yöneticilere zaman aşımı uygulanamaz.');
  }
  updateMember(korva, serverId, userId, { timeout_until: seconds ? inSeconds(seconds) : null });
  if (seconds && voiceStateOf(korva, userId)?.server_id === serverId) leaveVoice(korva, userId);
  const { user: target } = sendMemberUpdate(korva, serverId, userId, ['timeout_until']);
  const facts = { target: target.display_name, reason };
  if (seconds) audit(korva, serverId, user.id, 'member_timeout', { ...facts, details: { seconds } });
  else audit(korva, serverId, user.id, 'member_timeout_remove', facts);
}

/** The marks stay with the member until they are lifted, also while they are out of voice. */
function moderateVoice({
  korva,
  user,
  params,
  body,
}: Call<'PATCH /api/servers/:server/members/:user/voice'>): void {
  const [serverId, userId] = [params.server, params.user];
  const isMute = body.has('mute');
  const on = body.flag(isMute ? 'mute' : 'deafen');
  korva.rights.requireInServer(serverId, user.id, isMute ? P.MUTE_MEMBERS : P.DEAFEN_MEMBERS);
  const { user: target } = getMember(korva, serverId, userId);
  if (userId !== user.id) korva.rights.requireRank(serverId, user.id, userId);
  const state = requireInVoice(korva, serverId, userId);
  updateMember(korva, serverId, userId, { [isMute ? 'server_muted' : 'server_deafened']: Number(on) });
  sendVoiceState(korva, userId, state);
  const action: AuditAction = `member_server_${on ? '' : 'un'}${isMute ? 'mute' : 'deafen'}`;
  audit(korva, serverId, user.id, action, { target: target.display_name });
}

/** Asks the member's page to go to another channel; it joins there by itself. */
function move({ korva, user, params, body }: Call<'POST /api/servers/:server/members/:user/move'>): void {
  const [serverId, userId] = [params.server, params.user];
  korva.rights.requireInServer(serverId, user.id, P.MOVE_MEMBERS);
  const { user: target } = getMember(korva, serverId, userId);
  if (target.bot) throw invalid('Botlar taşınamaz.');
  requireInVoice(korva, serverId, userId);
  const channelId = body.id('channel_id');
  const sql = "SELECT 1 FROM channels WHERE id = ? AND server_id = ? AND kind = 'voice'";
  if (!korva.db.get(sql, channelId, serverId)) throw notFound('Ses kanalı bulunamadı.');
  korva.rights.requireInChannel(channelId, user.id, P.CONNECT);
  if (!(korva.rights.inChannel(channelId, userId) & P.CONNECT)) {
    throw forbidden('Bu kişi o kanala giremez.');
  }
  korva.hub.send([userId], 'voice_move', { server_id: serverId, channel_id: channelId, by: user.id });
}
