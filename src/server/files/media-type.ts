/** What a file really is, told by its first bytes. Only what is listed here is ever shown in place. */

/** As pages unfold it; nothing where these bytes don't tell. */
interface PictureSize {
  width: number | null;
  height: number | null;
}

export interface MediaInfo extends PictureSize {
  type: string;
  animated: boolean;
}

const UNTOLD: PictureSize = { width: null, height: null };

/** Nothing for everything that isn't a picture, video or sound that browsers show. */
export function mediaInfo(data: Buffer): MediaInfo | undefined {
  try {
    return pictureInfo(data) ?? playableInfo(data);
  } catch (error) {
    // A header that ends too early is none.
    if (error instanceof RangeError) return undefined;
    throw error;
  }
}

const text = (data: Buffer, from: number, to: number) => data.toString('latin1', from, to);

function pictureInfo(data: Buffer): MediaInfo | undefined {
  if (text(data, 0, 8) === '\x89PNG\r\n\x1a\n' && text(data, 12, 16) === 'IHDR') {
    const [control, pixels] = [data.indexOf('acTL'), data.indexOf('IDAT')];
    const animated = control > 0 && (pixels < 0 || control < pixels);
    return { type: 'image/png', width: data.readUInt32BE(16), height: data.readUInt32BE(20), animated };
  }
  if (/^GIF8[79]a$/.test(text(data, 0, 6))) {
    return { type: 'image/gif', ...gifSize(data), animated: true };
  }
  if (text(data, 0, 4) === 'RIFF' && text(data, 8, 12) === 'WEBP') {
    return { type: 'image/webp', ...webpSize(data), animated: isAnimatedWebp(data) };
  }
  if (data.readUIntBE(0, 3) === 0xffd8ff) return { type: 'image/jpeg', ...jpegSize(data), animated: false };
  // It may hold many sizes, and only whoever unfolds it knows which of them counts.
  if (text(data, 4, 12) === 'ftypavif') return { type: 'image/avif', ...UNTOLD, animated: false };
  return undefined;
}

const isAnimatedWebp = (data: Buffer) => text(data, 12, 16) === 'VP8X' && (data.readUInt8(20) & 2) !== 0;

/** The first frame makes the whole picture larger when it is larger than the picture says. */
function gifSize(data: Buffer): PictureSize {
  const flags = data.readUInt8(10);
  let at = 13 + (flags & 0x80 ? 6 << (flags & 7) : 0);
  while (data[at] === 0x21) {
    for (at += 2; data[at];) at += 1 + data[at]!;
    at += 1;
  }
  if (data[at] !== 0x2c || at + 9 > data.length) return UNTOLD;
  const reach = (offset: number) => data.readUInt16LE(at + offset) + data.readUInt16LE(at + offset + 4);
  return {
    width: Math.max(data.readUInt16LE(6), reach(1)),
    height: Math.max(data.readUInt16LE(8), reach(3)),
  };
}

function webpSize(data: Buffer): PictureSize {
  switch (text(data, 12, 16)) {
    case 'VP8X':
      return { width: data.readUIntLE(24, 3) + 1, height: data.readUIntLE(27, 3) + 1 };
    case 'VP8L': {
      const bits = data.readUInt32LE(21);
      return { width: (bits & 0x3fff) + 1, height: ((bits >>> 14) & 0x3fff) + 1 };
    }
    case 'VP8 ':
      return { width: data.readUInt16LE(26) & 0x3fff, height: data.readUInt16LE(28) & 0x3fff };
    default:
      return UNTOLD;
  }
}

/** Reads on behind what has no length or no meaning, as browsers do. */
function jpegSize(data: Buffer): PictureSize {
  let at = 2;
  while (at + 9 < data.length) {
    const marker = data[at + 1]!;
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);
    const hasLength = marker > 1 && (marker < 0xd0 || marker > 0xd8);
    if (data[at] !== 0xff || marker === 0xff || marker === 0) at += 1;
    else if (isFrame) return { width: data.readUInt16BE(at + 7), height: data.readUInt16BE(at + 5) };
    else at += hasLength ? 2 + data.readUInt16BE(at + 2) : 2;
  }
  return UNTOLD;
}

const VIDEO_BRANDS = /^(?:iso[m2-9]|mp4[12]|avc1|M4V |MSNV|dash|f4v )$/;

function playableInfo(data: Buffer): MediaInfo | undefined {
  const type = playableType(data);
  return type ? { type, width: null, height: null, animated: false } : undefined;
}

function playableType(data: Buffer): string | undefined {
  const start = text(data, 0, 4);
  if (text(data, 4, 8) === 'ftyp') {
    const brand = text(data, 8, 12);
    if (brand === 'M4A ' || brand === 'M4B ') return 'audio/mp4';
    return VIDEO_BRANDS.test(brand) ? 'video/mp4' : undefined;
  }
  if (start === '\x1aE\xdf\xa3') return data.subarray(0, 64).includes('webm') ? 'video/webm' : undefined;
  if (start === 'OggS') return 'audio/ogg';
  if (start === 'fLaC') return 'audio/flac';
  if (start === 'RIFF' && text(data, 8, 12) === 'WAVE') return 'audio/wav';
  if (start.startsWith('ID3')) return 'audio/mpeg';
  const [sync, layer, rates] = [data.readUInt16BE(0), (data.readUInt8(1) >> 1) & 3, data.readUInt8(2)];
  if ((sync & 0xfff6) === 0xfff0) return 'audio/aac';
  const isFrame = (sync & 0xffe0) === 0xffe0 && (layer === 1 || layer === 2) && rates >> 4 !== 15;
  return isFrame ? 'audio/mpeg' : undefined;
}
