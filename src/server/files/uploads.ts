/** Reads pictures and sounds that come inside JSON, and checks that they are what they claim to be. */
import { invalid, tooLarge } from '../core/errors.ts';
import type { Fields } from '../core/input.ts';
import { mediaInfo, type MediaInfo } from './media-type.ts';

/** The largest body that a file of so many bytes needs, with room for the other fields. */
export const bodyFor = (bytes: number): number => Math.ceil(bytes / 3) * 4 + 16 * 1024;

interface PictureRules {
  types: readonly string[];
  mostBytes: number;
  /** Of the longer side. */
  mostPixels: number;
  /** The sentence for too many bytes. */
  tooLarge: string;
}

export interface Picture extends MediaInfo {
  data: Buffer;
}

/** A picture whose own header says that it is of an allowed type and size. */
export function readPicture(fields: Fields, rules: PictureRules): Picture {
  const data = readData(fields, rules.mostBytes, rules.tooLarge);
  const info = mediaInfo(data);
  if (!info || !rules.types.includes(info.type)) throw invalid('Bu görsel türü desteklenmiyor.');
  const side = Math.max(info.width ?? 0, info.height ?? 0);
  if (!side || side > rules.mostPixels) throw invalid('Görselin boyutu uygun değil.');
  return { ...info, data };
}

/** The bytes of the field `data`, which come as base64. */
export function readData(fields: Fields, mostBytes: number, message: string): Buffer {
  const text = fields.raw('data');
  if (typeof text !== 'string' || !/^[A-Za-z0-9+/]+={0,2}$/.test(text))
    throw invalid('Dosya eksik ya da hatalı.');
  const data = Buffer.from(text, 'base64');
  if (data.length > mostBytes) throw tooLarge(message);
  return data;
}
