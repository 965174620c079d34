const HEAD_BYTES = 64 * 1024;
const RIFF_HEADER = 12;
const CHUNK_HEADER = 8;

/** Whether a picture moves: every GIF, and the WebP files that say so in their first chunks. */
export async function isAnimatedFile(file: Blob): Promise<boolean> {
  if (file.type === 'image/gif') return true;
  if (file.type !== 'image/webp') return false;
  const head = new DataView(await file.slice(0, HEAD_BYTES).arrayBuffer());
  for (let at = RIFF_HEADER; at + CHUNK_HEADER <= head.byteLength;) {
    const name = String.fromCharCode(...new Uint8Array(head.buffer, at, 4));
    if (name === 'ANIM') return true;
    // The picture itself
    if (name === 'VP8 ' || name === 'VP8L') return false;
    const size = head.getUint32(at + 4, true);
    at += CHUNK_HEADER + size + (size % 2);
  }
  return false;
}
