/** Whom an overwrite is about: a role or a member. */
import type { Id, Member, Role } from '../../../domain/records.ts';
import { Avatar } from '../../shell/kit/index.ts';
import { RoleDot } from '../../shell/members/index.ts';

/**
 * The `kind` decides which record comes along, so checking it is enough to reach `role` or
 * `member` without a cast.
 */
export type OverwriteTarget =
  | { kind: 'role'; id: Id; role: Role }
  | { kind: 'member'; id: Id; member: Member };

export const roleTarget = (role: Role): OverwriteTarget => ({ kind: 'role', id: role.id, role });
/**
 * The id is that of the user inside the member.
 */
export const memberTarget = (member: Member): OverwriteTarget => ({
  kind: 'member',
  id: member.user.id,
  member,
});

export const overwriteTargetName = (target: OverwriteTarget): string => {
  if (target.kind === 'member') return target.member.user.display_name;
  return target.role.position ? target.role.name : '@everyone';
};

export const OverwriteTargetMarker = ({ target, small }: { target: OverwriteTarget; small?: boolean }) => (
  <span className={small ? 'flex w-4 justify-center' : 'flex w-5.5 flex-none justify-center'}>
    {target.kind === 'member' ? (
      <Avatar user={target.member.user} size={small ? 16 : 22} />
    ) : (
      <RoleDot role={target.role} />
    )}
  </span>
);
