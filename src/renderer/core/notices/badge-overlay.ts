/*
 * Paints the badge on a 32-pixel canvas and returns it as a PNG: a number on a disc, or a plain
 * dot when the count is zero. It never reads `dot`, so the caller decides whether a picture is
 * wanted.
 */
import type { BadgeState } from './badge.ts';

const SIZE = 32;

/** The little picture on the taskbar's button, as a data address. Its colours don't follow the theme. */
export function drawBadgeOverlay({ count }: BadgeState): string | null {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = SIZE;
  const context = canvas.getContext('2d');
  if (!context) return null;
  const disc = (radius: number, color: string) => {
    context.beginPath();
    context.arc(SIZE / 2, SIZE / 2, radius, 0, 2 * Math.PI);
    context.fillStyle = color;
    context.fill();
  };
  if (count) {
    const text = count > 9 ? '9+' : String(count);
    disc(16, '#f0475c');
    context.fillStyle = 'white';
    context.font = `700 ${text.length > 1 ? 17 : 21}px "Segoe UI", system-ui, sans-serif`;
    context.textAlign = 'center';
    context.textBaseline = 'middle';
    context.fillText(text, 16, 17);
  } else {
    // Larger disc first: the smaller one covers its middle and leaves a 4-pixel dark rim.
    disc(13, '#0e0f12');
    disc(9, '#eceef2');
  }
  return canvas.toDataURL('image/png');
}
