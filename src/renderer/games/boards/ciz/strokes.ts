/** How a stroke looks. Boards of any size show the same drawing. */
import { CIZ_ERASER, type Stroke, strokePointCount } from '../../../../domain/games/ciz.ts';

export const CIZ_COLORS = [
  '#1d1d1f',
  '#ffffff',
  '#8a8f98',
  '#e53935',
  '#fb8c00',
  '#fdd835',
  '#43a047',
  '#26c6da',
  '#1e88e5',
  '#8e24aa',
  '#ec407a',
  '#6d4c41',
] as const;

export const CIZ_COLOR_NAMES = [
  'Siyah',
  'Beyaz',
  'Gri',
  'Kırmızı',
  'Turuncu',
  'Sarı',
  'Yeşil',
  'Turkuaz',
  'Mavi',
  'Mor',
  'Pembe',
  'Kahverengi',
] as const;

/** What the eraser paints with. */
export const CIZ_PAPER = '#fffdf7';

/** In thousandths of the board's width. */
const CIZ_WIDTHS = [5, 12, 28] as const;
export const CIZ_WIDTH_NAMES = ['İnce', 'Orta', 'Kalın'] as const;

const ERASER_IS_WIDER = 1.8;

/** In pixels of the page. */
export function strokeWidth(color: number, size: number, boardWidth: number): number {
  const factor = color === CIZ_ERASER ? ERASER_IS_WIDER : 1;
  return ((CIZ_WIDTHS[size] ?? CIZ_WIDTHS[0]) * factor * boardWidth) / 1000;
}

/** Paints what comes after the points that are painted already. */
export function paintStroke(
  surface: CanvasRenderingContext2D,
  stroke: Stroke,
  from: number,
  width: number,
  height: number,
): void {
  const count = strokePointCount(stroke);
  if (from >= count) return;
  const [color = 0, size = 0] = stroke;
  const paint = color === CIZ_ERASER ? CIZ_PAPER : (CIZ_COLORS[color] ?? CIZ_COLORS[0]);
  const thickness = strokeWidth(color, size, width);
  const x = (point: number) => (stroke[2 + 2 * point]! * width) / 1000;
  const y = (point: number) => (stroke[3 + 2 * point]! * height) / 1000;
  surface.beginPath();
  if (count === 1) {
    surface.fillStyle = paint;
    surface.arc(x(0), y(0), thickness / 2, 0, 2 * Math.PI);
    surface.fill();
    return;
  }
  const first = Math.max(0, from - 1);
  surface.moveTo(x(first), y(first));
  for (let point = first + 1; point < count; point++) surface.lineTo(x(point), y(point));
  Object.assign(surface, { strokeStyle: paint, lineWidth: thickness, lineCap: 'round', lineJoin: 'round' });
  surface.stroke();
}

/** The server's list has this stroke with all its points. */
export const strokeConfirmed = (strokes: readonly Stroke[], stroke: Stroke): boolean =>
  strokes
    .slice(-4)
    .some(
      (held) => held.length >= stroke.length && [0, 1, 2, 3].every((part) => held[part] === stroke[part]),
    );
