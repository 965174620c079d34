/*
 * Works out what the signed-in user may do with a person in the open server, and gives it as three
 * groups of menu rows: nickname, roles, then voice with moderation. The hook reads the server, the
 * member and their voice state from ClientStore, so the rows follow changes there. Role rows go
 * through editMemberRoles, which shows a change at once; voice rows send a request and show their
 * new state only when the store has it.
 */
import { PhoneOff } from 'lucide-react';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Id, Role, User } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { ClientStore, useServerPermissions, voiceStateKey } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import { type MaybeItem, toast } from '../kit/index.ts';
import { RoleDot } from '../members/RoleDot.tsx';
import { assignableRoles, editMemberRoles, mayActOn } from './member-roles.ts';
import { moderationMenuItems, nicknameMenuItem } from './moderation-items.tsx';

const P = PERMISSIONS;

/** What I may do with a person in the server that is open, oneself included; the groups of a menu. */
export function useModeration(user: User): MaybeItem[][] {
  const serverId = ClientStore((state) => state.currentServerId);
  const server = ClientStore((state) => state.servers.find(({ id }) => id === serverId));
  const roles = ClientStore((state) => state.details[serverId ?? '']?.roles);
  const member = ClientStore((state) => findMember(state.details[serverId ?? '']?.members, user.id));
  const meId = ClientStore((state) => state.me?.id);
  const voice = ClientStore(
    (state) => state.voiceStates[voiceStateKey({ server_id: serverId, user_id: user.id })],
  );
  // The last hook. The early return must stay below it, because React needs the same hooks in the
  // same order on every draw.
  const mine = useServerPermissions(serverId);
  // Without an open server, its loaded details or a member record of this person there are no
  // groups at all, not even for renaming.
  if (!server || !roles || !member || !meId) return [];

  const isMe = user.id === meId;
  // True for oneself too, so with the right one may mute oneself in the server or change one's own
  // lower roles. The rows of moderationMenuItems check rank again and leave oneself out.
  const mayAct = mayActOn(server, mine, roles, member, meId);
  const may = (right: number) => mayAct && hasPermission(mine, right);
  // When nothing can be given, the whole group is empty, so its heading goes as well.
  const givable = mayAct ? assignableRoles(mine, roles) : [];

  return [
    [nicknameMenuItem(server, mine, roles, member, meId)],
    givable.length
      ? [
          { kind: 'label', label: translate('Roller') },
          ...givable.map((role) => roleItem(server.id, user.id, role, member.roles.includes(role.id))),
        ]
      : [],
    [
      voice !== undefined &&
        may(P.MUTE_MEMBERS) && {
          label: translate('Sunucuda sustur'),
          checked: voice.server_muted,
          keepOpen: true,
          // Sends the opposite of the state last drawn. The menu stays open, and the tick moves
          // once the voice state in the store changes.
          onSelect: () =>
            void moderateVoice(
              restApi.voiceModerate(server.id, user.id, { mute: !voice.server_muted }),
              translate('Susturma değiştirilemedi'),
            ),
        },
      voice !== undefined &&
        may(P.DEAFEN_MEMBERS) && {
          label: translate('Sunucuda sağırlaştır'),
          checked: voice.server_deafened,
          keepOpen: true,
          onSelect: () =>
            void moderateVoice(
              restApi.voiceModerate(server.id, user.id, { deafen: !voice.server_deafened }),
              translate('Sağırlaştırma değiştirilemedi'),
            ),
        },
      voice !== undefined &&
        !isMe &&
        may(P.MOVE_MEMBERS) && {
          label: translate('Ses kanalından çıkar'),
          icon: <PhoneOff size={16} />,
          danger: true,
          // The two rows above show their outcome by a tick; this one has none, so it passes a
          // text for success.
          onSelect: () =>
            void moderateVoice(
              restApi.disconnect(server.id, user.id),
              translate('Sesten çıkarılamadı'),
              translate('{name} ses kanalından çıkarıldı', { name: user.display_name }),
            ),
        },
      ...moderationMenuItems(server, mine, roles, member, meId),
    ],
  ];
}

const roleItem = (serverId: Id, userId: Id, role: Role, isHeld: boolean): MaybeItem => ({
  label: role.name,
  lead: <RoleDot role={role} />,
  checked: isHeld,
  keepOpen: true,
  // Decides by `held`, the roles in the store at the moment of the click, and not by `isHeld` from
  // the last draw. With a and b held, choosing b leaves a, and choosing c gives a, b, c.
  onSelect: () =>
    editMemberRoles(
      serverId,
      userId,
      (held) => (held.includes(role.id) ? held.filter((id) => id !== role.id) : [...held, role.id]),
      translate('Rol değiştirilemedi'),
    ),
});

/** The store hears of it from the server. */
async function moderateVoice(request: Promise<unknown>, failure: string, success?: string): Promise<void> {
  // The request was already started by the caller. Its rejection ends here, which is why the
  // handlers may drop the promise.
  try {
    await request;
    // Muting and deafening pass no success text and stay silent when they work.
    if (success) toast(success);
  } catch (error) {
    toast.error(failure, { description: apiErrorText(error, '') });
  }
}
