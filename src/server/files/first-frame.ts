/** The first picture of an animation as a picture of its own, cut out without decoding anything. */

/** Nothing when the file isn't an animation that can be read. */
export function firstFrame(data: Buffer, type: string): Buffer | undefined {
  try {
    return type === 'image/gif' ? firstGifFrame(data) : firstWebpFrame(data);
  } catch (error) {
    if (error instanceof RangeError) return undefined;
    throw error;
  }
}

const colorTableSize = (flags: number): number => (flags & 0x80 ? 3 * 2 ** ((flags & 7) + 1) : 0);

function firstGifFrame(data: Buffer): Buffer {
  const head = 13 + colorTableSize(data.readUInt8(10));
  /** Where a chain of blocks, each led by its length, ends. */
  const afterBlocks = (from: number): number => {
    let at = from;
    for (let size = data.readUInt8(at); size; size = data.readUInt8(at)) at += size + 1;
    return at + 1;
  };
  // Tells which colour is see-through.
  let control = Buffer.alloc(0);
  for (let at = head; ;) {
    const kind = data.readUInt8(at);
    if (kind === 0x2c) {
      const pixels = at + 10 + colorTableSize(data.readUInt8(at + 9)) + 1;
      return Buffer.concat([
        data.subarray(0, head),
        control,
        data.subarray(at, afterBlocks(pixels)),
        Buffer.of(0x3b),
      ]);
    }
    if (kind !== 0x21) throw new RangeError('no picture');
    const end = afterBlocks(at + 2);
    if (data.readUInt8(at + 1) === 0xf9) control = Buffer.from(data.subarray(at, end));
    at = end;
  }
}

function firstWebpFrame(data: Buffer): Buffer | undefined {
  for (let at = 12; at + 8 <= data.length;) {
    const size = data.readUInt32LE(at + 4);
    if (data.toString('latin1', at, at + 4) === 'ANMF') {
      // Position, size and duration come before the frame's own chunks.
      const frame = data.subarray(at + 8 + 16, at + 8 + size);
      const head = Buffer.alloc(30);
      head.write('RIFF\0\0\0\0WEBPVP8X', 'latin1');
      head.writeUInt32LE(22 + frame.length, 4);
      head.writeUInt32LE(10, 16);
      head.writeUInt8(frame.toString('latin1', 0, 4) === 'VP8 ' ? 0 : 0x10, 20);
      data.copy(head, 24, at + 8 + 6, at + 8 + 12);
      return Buffer.concat([head, frame]);
    }
    at += 8 + size + (size % 2);
  }
  return undefined;
}
