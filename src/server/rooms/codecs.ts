/** What the server reads of the media that it passes on: where pictures begin, and how VP8 counts them. */

export type Codec = 'opus' | 'VP8' | 'H264';

interface Vp8Descriptor {
  picture: number;
  pictureAt: number;
  /** All bits of the picture's number; 0 without one. */
  pictureMask: number;
  base: number;
  baseAt: number;
  end: number;
}

/** The bytes before a piece of a VP8 picture; nothing when the piece isn't whole. */
export function readVp8(payload: Buffer): Vp8Descriptor | undefined {
  const found: Vp8Descriptor = { picture: 0, pictureAt: 0, pictureMask: 0, base: 0, baseAt: 0, end: 1 };
  if (payload.length < 8) return undefined;
  if (!(payload[0]! & 0x80)) return found;
  const parts = payload[1]!;
  found.end = 2;
  if (parts & 0x80) {
    found.pictureAt = found.end;
    found.pictureMask = payload[found.end]! & 0x80 ? 0x7fff : 0x7f;
    found.picture =
      found.pictureMask === 0x7f ? payload[found.end]! : payload.readUInt16BE(found.end) & 0x7fff;
    found.end += found.pictureMask === 0x7f ? 1 : 2;
  }
  if (parts & 0x40) {
    found.baseAt = found.end;
    found.base = payload[found.end++]!;
  }
  if (parts & 0x30) found.end++;
  return found;
}

const PART_OF_UNIT = 28;

/** Whether no packet of the same picture comes before this one. */
export function beginsPicture(codec: Codec, payload: Buffer): boolean {
  if (codec === 'opus' || payload.length < 2) return false;
  if (codec === 'VP8') return (payload[0]! & 0x17) === 0x10;
  return (payload[0]! & 0x1f) !== PART_OF_UNIT || payload[1]! >= 0x80;
}

const SEQUENCE_PARAMETERS = 7;
const SEVERAL_UNITS = 24;

/** Whether a picture begins here that needs none before it. */
export function startsKeyFrame(codec: Codec, payload: Buffer): boolean {
  if (codec === 'VP8') {
    const descriptor = readVp8(payload);
    // The first byte tells that a picture begins, the first one after the descriptor that it stands alone.
    return !!descriptor && (payload[0]! & 0x17) === 0x10 && (payload[descriptor.end]! & 1) === 0;
  }
  const kind = payload.length > 3 ? payload[0]! & 0x1f : 0;
  return (kind === SEVERAL_UNITS ? payload[3]! & 0x1f : kind) === SEQUENCE_PARAMETERS;
}
