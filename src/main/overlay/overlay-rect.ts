/** Where the overlay stands on its display. */
import type { OverlayState } from '../../bridge/korva.ts';
import type { Area } from '../window/bounds.ts';

const BASE_W = 280;
const BASE_H = 420;
/** From the top or bottom edge; it touches the side. */
const EDGE_Y = 48;
const SCALE = { sm: 0.85, md: 1, lg: 1.25 };

export function overlayRect(display: Area, { corner, look }: Pick<OverlayState, 'corner' | 'look'>): Area {
  const scale = SCALE[look?.size ?? 'md'];
  const width = Math.round(BASE_W * scale);
  const height = Math.round(BASE_H * scale);
  return {
    x: corner.endsWith('r') ? display.x + display.width - width : display.x,
    y: corner.startsWith('b') ? display.y + display.height - height - EDGE_Y : display.y + EDGE_Y,
    width,
    height,
  };
}

/** The system rounds on scaled displays, so a pixel doesn't count. */
export const isAt = (got: Area, want: Area): boolean =>
  (['x', 'y', 'width', 'height'] as const).every((side) => Math.abs(got[side] - want[side]) <= 1);
