/*
 * Draws one avatar for a two-person conversation and two overlapping ones for a group. A group's
 * pair shares the square of the given size, the first at the top left and the second at the bottom
 * right, set off by a ring in the colour of the surface.
 */
import type { DmChannel } from '../../../domain/records.ts';
import { Avatar, Users } from '../kit/index.ts';

interface DmAvatarProps {
  dm: Pick<DmChannel, 'kind' | 'recipients'>;
  size?: number;
  /** The colour of the surface under it. */
  ring?: string;
}

const GROUP_SHARE = 0.72;

/** The picture of a conversation: the other person with their presence, or two of a group. */
export function DmAvatar({ dm, size = 32, ring = 'var(--color-side)' }: DmAvatarProps) {
  // Either may be missing: a group with one recipient shows that one at full size, and without
  // recipients the Users icon stands in.
  const [first, second] = dm.recipients;
  if (dm.kind === 'dm' && first)
    return <Avatar user={first} size={size} status="offline" statusRing={ring} />;
  // At 32 this is 23 (23.04 rounded), at 48 it is 35, so the two overlap in the middle.
  const small = Math.round(size * GROUP_SHARE);
  return (
    <span className="relative inline-block flex-none" style={{ width: size, height: size }}>
      {first ? (
        <Avatar user={first} size={second ? small : size} className="absolute! top-0 left-0" />
      ) : (
        <span className="grid size-full place-items-center rounded-full bg-elev-2 text-muted">
          <Users size={Math.round(size / 2)} aria-hidden />
        </span>
      )}
      {second && (
        <span
          className="absolute right-0 bottom-0 flex rounded-full"
          style={{ boxShadow: `0 0 0 2px ${ring}` }}
        >
          <Avatar user={second} size={small} />
        </span>
      )}
    </span>
  );
}
