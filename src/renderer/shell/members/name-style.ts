import type { CSSProperties } from 'react';

/** Paints a name in its role's colour, or from left to right in its two; without one it keeps the text's colour. */
export function nameStyle(color: string | undefined): CSSProperties | undefined {
  if (!color) return undefined;
  const [first, second] = color.split(' ');
  if (!second) return { color: first };
  return {
    backgroundImage: `linear-gradient(to right, ${first}, ${second})`,
    backgroundClip: 'text',
    color: 'transparent',
  };
}
