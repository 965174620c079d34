import type { Role } from '../../../domain/records.ts';
import { Tooltip } from '../../shell/kit/index.ts';
import { EmojiGlyph } from '../markdown/emoji.tsx';

/** The emoji of a role, after the name of who has it. */
export const RoleIcon = ({ role }: { role: Pick<Role, 'name' | 'icon'> }) =>
  role.icon && (
    <Tooltip label={role.name}>
      <span role="img" aria-label={role.name} className="role-icon">
        <EmojiGlyph value={role.icon} size={16} />
      </span>
    </Tooltip>
  );
