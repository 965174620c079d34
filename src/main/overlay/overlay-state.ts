/** Checks what the page wants drawn over a game: it holds names and pictures of other people. */
import type { OverlayMember, OverlayState } from '../../bridge/korva.ts';

/**
 * Counted before the members are checked, so entries without an id use up places too.
 */
const MOST_MEMBERS = 99;

type Unchecked = Record<string, unknown>;

/** Nothing when there is no list of members. */
export function checkOverlayState(received: unknown): OverlayState | undefined {
  // `Object` turns null and undefined into an empty object, so taking the fields apart can't
  // throw.
  const { visible, corner, onlySpeaking, look, display, members } = Object(received) as Unchecked;
  if (!Array.isArray(members)) return undefined;
  // `look` is left out unless an object came, since spreading false or null adds nothing;
  // `overlayRect` then takes the size 'md'.
  return {
    visible: visible === true,
    corner: oneOf(['tl', 'tr', 'bl', 'br'] as const, corner) ?? 'tl',
    onlySpeaking: onlySpeaking === true,
    ...(typeof look === 'object' && look && { look: checkLook(look as Unchecked) }),
    display: typeof display === 'string' && /^\d{1,20}$/.test(display) ? display : 'primary',
    members: members.slice(0, MOST_MEMBERS).flatMap(checkMember),
  };
}

/**
 * Numbers in strings don't count: an opacity of '50' becomes 100. Avatars are shown unless the
 * page says exactly false.
 */
const checkLook = ({ opacity, size, avatars }: Unchecked): OverlayState['look'] => ({
  opacity: Number.isFinite(opacity) ? (opacity as number) : 100,
  size: oneOf(['sm', 'md', 'lg'] as const, size) ?? 'md',
  avatars: avatars !== false,
});

/**
 * Gives a list of one or none, so that `flatMap` drops a member without an id.
 */
function checkMember(received: unknown): OverlayMember[] {
  const member = Object(received) as Unchecked;
  // Text that is too long is cut, not refused; anything but a string becomes empty.
  const text = (field: string, length: number) => {
    const value = member[field];
    return typeof value === 'string' ? value.slice(0, length) : '';
  };
  const id = text('id', 64);
  const avatar = text('avatar', 2048);
  const color = text('color', 32);
  if (!id) return [];
  return [
    {
      id,
      name: text('name', 64),
      avatar: /^https?:\/\//i.test(avatar) ? avatar : null,
      color: /^#[0-9a-f]{3,8}$/i.test(color) ? color : '#5c6370',
      initials: text('initials', 4),
      speaking: member.speaking === true,
      muted: member.muted === true,
      deafened: member.deafened === true,
    },
  ];
}

const oneOf = <T extends string>(values: readonly T[], value: unknown): T | undefined =>
  values.find((candidate) => candidate === value);
