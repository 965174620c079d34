/** What the picture of a custom emoji may be. */

/** Whether a WebP file has an animation chunk, which stands near its beginning. */
export const isAnimatedWebp = (bytes: Uint8Array): boolean =>
  String.fromCharCode(...bytes.subarray(12, 64)).includes('ANIM');
