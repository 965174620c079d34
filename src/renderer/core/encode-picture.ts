/** What is drawn, as a file: on the page and in workers. */

/**
 * Small, as WebP, or as JPEG where the browser can't write that: Safari would give a PNG, many times as large. Fails
 * where the browser doesn't let what is drawn be read.
 */
export async function encodePicture(
  canvas: OffscreenCanvas,
  quality: number,
  type = 'image/webp',
): Promise<Blob> {
  if (!canReadDrawn()) throw new Error('What is drawn cannot be read.');
  const picture = await canvas.convertToBlob({ type, quality });
  if (picture.type === type) return picture;
  // It knows nothing transparent, and would make that black.
  const context = canvas.getContext('2d')!;
  context.globalCompositeOperation = 'destination-over';
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  return canvas.convertToBlob({ type: 'image/jpeg', quality });
}

/** A browser that hides what tells computers apart gives one colour, or noise, in the place of what is drawn. */
export function canReadDrawn(): boolean {
  const context = new OffscreenCanvas(1, 1).getContext('2d');
  if (!context) return false;
  const colour = [52, 86, 120];
  context.fillStyle = `rgb(${colour.join()})`;
  context.fillRect(0, 0, 1, 1);
  const { data } = context.getImageData(0, 0, 1, 1);
  // Some change it by a little, which nobody sees in a picture.
  return colour.every((value, place) => Math.abs(value - data[place]!) < 8);
}
