import type { Role } from '../../../domain/records.ts';
import { roleDisplayColor } from './name-style.ts';

/** Stands before a role's name; grey for one without a colour. */
export const RoleDot = ({ role: { color } }: { role: Pick<Role, 'color'> }) => (
  <i
    aria-hidden
    className="size-2.5 flex-none rounded-full bg-faint"
    style={{ background: color ? roleDisplayColor(color) : undefined }}
  />
);
