/** What a file really is, told by its first bytes. Only what is listed here is ever shown in place. */

export interface MediaInfo {
  type: string;
  width: number | null;
  height: number | null;
  animated: boolean;
}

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
    return { type: 'image/gif', width: data.readUInt16LE(6), height: data.readUInt16LE(8), animated: true };
  }
  if (text(data, 0, 4) === 'RIFF' && text(data, 8, 12) === 'WEBP') {
    return { type: 'image/webp', ...webpSize(data), animated: isAnimatedWebp(data) };
  }
  if (data.readUIntBE(0, 3) === 0xffd8ff) return { type: 'image/jpeg', ...jpegSize(data), animated: false };
  if (text(data, 4, 8) === 'ftyp' && /^avi[fs]$/.test(text(data, 8, 12))) {
    const size = data.indexOf('ispe');
    const [width, height] =
      size < 0 ? [null, null] : [data.readUInt32BE(size + 8), data.readUInt32BE(size + 12)];
    return { type: 'image/avif', width, height, animated: text(data, 8, 12) === 'avis' };
  }
  return undefined;
}

const isAnimatedWebp = (data: Buffer) => text(data, 12, 16) === 'VP8X' && (data.readUInt8(20) & 2) !== 0;

function webpSize(data: Buffer): { width: number | null; height: number | null } {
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
      return { width: null, height: null };
  }
}

function jpegSize(data: Buffer): { width: number | null; height: number | null } {
  for (let at = 2; at + 9 < data.length && data[at] === 0xff; at += 2 + data.readUInt16BE(at + 2)) {
    const marker = data[at + 1]!;
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);
    if (isFrame) return { width: data.readUInt16BE(at + 7), height: data.readUInt16BE(at + 5) };
  }
  return { width: null, height: null };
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
