/** A role while it is edited, and what new ones begin with. */
import { PERMISSIONS as P, type ServerPermissions } from '../../../domain/permissions.ts';
import type { Role } from '../../../domain/records.ts';
import type { RoleFields } from '../../core/api/index.ts';
import { ROLE_COLORS } from '../../core/permission-texts.ts';
import { clampGraphemes } from '../../core/text.ts';
import { translate } from '../../core/translate.ts';

export type RoleDraft = Omit<Role, 'id' | 'position'>;

export const roleDraftFrom = ({ id: _id, position: _position, ...fields }: Role): RoleDraft => fields;

/** As the server keeps it. */
export const tidyRole = (draft: RoleDraft): RoleDraft => ({
  ...draft,
  name: draft.name.trim(),
  secondary_color: draft.color && draft.secondary_color,
});

/** True when saving one over the other would change nothing. */
export function isSameRole(one: RoleDraft, other: RoleDraft): boolean {
  const [a, b] = [one, other].map((draft) => {
    const { name, color, secondary_color, permissions, hoist, icon, mentionable } = tidyRole(draft);
    const colors = [color, secondary_color].map((text) => text?.toUpperCase());
    return JSON.stringify([name, colors, permissions, hoist, icon, mentionable]);
  });
  return a === b;
}

export const changedFields = (draft: RoleDraft, base: RoleDraft): Partial<RoleDraft> =>
  Object.fromEntries(
    Object.entries(draft).filter(([field, value]) => value !== base[field as keyof RoleDraft]),
  );

/** What was made of one state of a role, made of another: others may have changed the rest, single rights too. */
export function rebaseRole(draft: RoleDraft, base: RoleDraft, stored: RoleDraft): RoleDraft {
  const bits = draft.permissions ^ base.permissions;
  return {
    ...stored,
    ...changedFields(draft, base),
    permissions: (stored.permissions & ~bits) | (draft.permissions & bits),
  };
}

/** The second colour that goes with a first one. */
export function defaultSecondaryColor(color: string): string {
  const place = ROLE_COLORS.findIndex((other) => other === color.toUpperCase());
  return ROLE_COLORS[place < 0 ? 0 : (place + 3) % ROLE_COLORS.length]!;
}

/** What to make a role of: nobody gives rights that they don't have. */
export const newRoleFields = (
  { name, color, secondary_color, permissions = 0, hoist, icon, mentionable }: RoleFields,
  access: ServerPermissions,
): RoleFields => ({
  name: clampGraphemes(name || translate('yeni rol')),
  ...(color && { color, ...(secondary_color && { secondary_color }) }),
  permissions: permissions & access.perms,
  hoist,
  icon: icon ?? undefined,
  mentionable,
});

interface RoleTemplate extends RoleFields {
  label: string;
  description: string;
}

const ROLE_BASE_PERMISSIONS =
  P.VIEW_CHANNEL | P.CREATE_INVITE | P.SEND_MESSAGES | P.CONNECT | P.SPEAK | P.STREAM;

export const ROLE_TEMPLATES: readonly RoleTemplate[] = [
  {
    label: translate('Boş rol'),
    description: translate('İzni yok; kendin ayarlarsın'),
    name: translate('yeni rol'),
  },
  {
    label: translate('Moderatör'),
    description: translate('Atar, yasaklar, zaman aşımı uygular, mesaj siler'),
    name: translate('Moderatör'),
    color: '#4DA3FF',
    icon: '\u{1F6E1}\uFE0F',
    hoist: true,
    mentionable: true,
    permissions:
      ROLE_BASE_PERMISSIONS |
      P.KICK_MEMBERS |
      P.BAN_MEMBERS |
      P.MODERATE_MEMBERS |
      P.MANAGE_MESSAGES |
      P.MOVE_MEMBERS |
      P.VIEW_AUDIT_LOG,
  },
  {
    label: translate('Üye'),
    description: translate('Yazar, konuşur, yayın açar, davet eder'),
    name: translate('Üye'),
    color: '#2FC2B0',
    permissions: ROLE_BASE_PERMISSIONS,
  },
  {
    label: translate('Misafir'),
    description: translate('Yalnızca okur ve sesi dinler'),
    name: translate('Misafir'),
    color: '#B4B8C2',
    permissions: P.VIEW_CHANNEL | P.CONNECT,
  },
];
