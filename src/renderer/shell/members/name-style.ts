import type { CSSProperties } from 'react';

/** Paints a name in its role's colour, or from left to right in its two; without one it keeps the text's colour. */
export function nameStyle(color: string | undefined): CSSProperties | undefined {
  if (!color) return undefined;
  const [first, second] = color.split(' ');
  if (!second) return { color: roleDisplayColor(first!) };
  return {
    backgroundImage: `linear-gradient(to right, ${roleDisplayColor(first!)}, ${roleDisplayColor(second)})`,
    backgroundClip: 'text',
    color: 'transparent',
  };
}

/** A role's colour as it is drawn: never so dark that it is lost on the window's dark ground. */
export const roleDisplayColor = (color: string): string => `oklch(from ${color} max(l, 0.6) c h)`;
