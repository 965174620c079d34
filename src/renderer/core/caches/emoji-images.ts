/** What the picture of a custom emoji may be. */

export const ANIMATED_EMOJI_MAX_BYTES = 256 * 1024;
/** After it was scaled to `EMOJI_MAX_SIZE`. */
export const STATIC_EMOJI_MAX_BYTES = 128 * 1024;
/** The longer edge of a still picture, in pixels. */
export const EMOJI_MAX_SIZE = 128;

/** Whether a WebP file has an animation chunk, which stands near its beginning. */
export const isAnimatedWebp = (bytes: Uint8Array): boolean =>
  String.fromCharCode(...bytes.subarray(12, 64)).includes('ANIM');
