/*
 * Paints a waveform in one pass: it fits the canvas's pixels to the element's size on screen,
 * wipes them, then fills one bar for each peak, coloured by whether its moment lies in the
 * selection.
 */
import type { Selection } from './selection.ts';

/** Draws a bar for each peak; those outside the selection are faint. `view` is the stretch that the peaks show. */
export function paintWaveform(
  canvas: HTMLCanvasElement,
  peaks: ArrayLike<number>,
  selection: Selection | null,
  [from, to]: readonly [from: number, to: number],
): void {
  const ratio = window.devicePixelRatio || 1;
  const { clientWidth: width, clientHeight: height } = canvas;
  const size = [Math.round(width * ratio), Math.round(height * ratio)] as const;
  // Setting either dimension wipes and reallocates a canvas, so it's done only when the size has
  // really changed.
  if (canvas.width !== size[0] || canvas.height !== size[1]) [canvas.width, canvas.height] = size;
  const context = canvas.getContext('2d');
  if (!context) return;
  context.setTransform(ratio, 0, 0, ratio, 0, 0);
  context.clearRect(0, 0, width, height);

  const theme = getComputedStyle(canvas);
  const bright = theme.getPropertyValue('--color-fg') || '#eceef2';
  const faint = theme.getPropertyValue('--color-faint') || '#848995';
  const count = peaks.length;
  for (let place = 0; place < count; place += 1) {
    // The middle of a column decides: 4 peaks over 0 to 8 s stand for 1, 3, 5 and 7 s.
    const time = from + ((place + 0.5) / count) * (to - from);
    const isChosen = !selection || (time >= selection.start && time <= selection.end);
    context.fillStyle = isChosen ? bright : faint;
    context.globalAlpha = isChosen ? 1 : 0.45;
    // Silence still leaves a line one pixel high; a peak of 1 stops 2 pixels short of both edges.
    const bar = Math.max(1, peaks[place]! * (height - 4));
    context.fillRect((place * width) / count + 0.5, (height - bar) / 2, Math.max(1, width / count - 1), bar);
  }
}
