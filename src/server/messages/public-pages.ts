/** Fetches pages and pictures from the internet, and from nowhere else: nothing of this computer or its network is reachable. */
import { lookup } from 'node:dns';
import http, { type IncomingMessage } from 'node:http';
import https from 'node:https';
import { BlockList, isIP, type LookupFunction } from 'node:net';
import type { Transform } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { createBrotliDecompress, createGunzip, createInflate } from 'node:zlib';

const MOST_REDIRECTS = 4;
const MOST_BYTES = 512 * 1024;
const MOST_PICTURE_BYTES = 10 * 1024 * 1024;
const MOST_MS = 6000;

export interface FetchedPage extends Pick<Found, 'url' | 'type'> {
  /** The page's beginning. */
  text: string;
}

/** Thrown for an address that will never give a page: a repeated try is no use. */
export class NoPage extends Error {}

export async function fetchPublicPage(address: string, isAllowed = isPublicAddress): Promise<FetchedPage> {
  const { url, type, response } = await follow(address, isAllowed);
  if (/html/.test(type)) return { url, type, text: await readStart(response) };
  response.destroy();
  return { url, type, text: '' };
}

/** Nothing where there is no picture, or one that is too large. */
export async function fetchPublicPicture(
  address: string,
  isAllowed = isPublicAddress,
): Promise<Buffer | undefined> {
  const { type, response } = await follow(address, isAllowed);
  const chunks: Buffer[] = [];
  let left = type.startsWith('image/') ? MOST_PICTURE_BYTES : 0;
  // Ended early, the loop ends the connection too.
  for await (const chunk of response as AsyncIterable<Buffer>) {
    left -= chunk.length;
    if (left < 0) return undefined;
    chunks.push(chunk);
  }
  return Buffer.concat(chunks);
}

interface Found {
  /** Where the last redirect led. */
  url: string;
  type: string;
  response: IncomingMessage;
}

/** Follows redirects; every address on the way must be public, as a name and as what the name stands for. */
async function follow(address: string, isAllowed: typeof isPublicAddress): Promise<Found> {
  const signal = AbortSignal.timeout(MOST_MS);
  let url = address;
  for (let step = 0; step <= MOST_REDIRECTS; step++) {
    const response = await open(url, isAllowed, signal);
    const { statusCode = 0, headers } = response;
    if (statusCode >= 300 && statusCode < 400 && headers.location) {
      response.destroy();
      url = new URL(headers.location, url).href;
      continue;
    }
    if (statusCode >= 500 || statusCode === 429) throw new Error(`status ${statusCode}`);
    if (statusCode !== 200) throw new NoPage(`status ${statusCode}`);
    const type = headers['content-type']?.split(';')[0]!.trim().toLowerCase() ?? '';
    return { url, type, response };
  }
  throw new NoPage('too many redirects');
}

function open(
  address: string,
  isAllowed: typeof isPublicAddress,
  signal: AbortSignal,
): Promise<IncomingMessage> {
  const url = URL.canParse(address) ? new URL(address) : undefined;
  if (!url || !/^https?:$/.test(url.protocol) || url.username || url.password)
    throw new NoPage('no web address');
  const host = url.hostname.replace(/^\[|\]$/g, '');
  // Names are checked below, at the very look-up that the connection uses.
  if (isIP(host) && !isAllowed(host)) throw new NoPage('not public');
  const lookupPublic: LookupFunction = (name, options, done) => {
    lookup(name, { ...options, all: true }, (error, found) => {
      if (error) return done(error, '');
      const refused = !found.length || found.some((one) => !isAllowed(one.address));
      if (refused) return done(new NoPage('not public'), '');
      return options.all ? done(null, found) : done(null, found[0]!.address, found[0]!.family);
    });
  };
  const headers = {
    accept: 'text/html,*/*;q=0.5',
    'accept-language': 'tr,en;q=0.8',
    'accept-encoding': 'gzip, deflate, br',
    'user-agent': 'Mozilla/5.0 (compatible; Korva link preview)',
  };
  return new Promise((resolve, reject) => {
    const { get } = url.protocol === 'https:' ? https : http;
    get(url, { lookup: lookupPublic, headers, signal, agent: false }, resolve).on('error', reject);
  });
}

const UNPACKERS: Record<string, () => Transform> = {
  gzip: createGunzip,
  deflate: createInflate,
  br: createBrotliDecompress,
};

async function readStart(response: IncomingMessage): Promise<string> {
  const unpack = UNPACKERS[response.headers['content-encoding'] ?? '']?.();
  const chunks: Buffer[] = [];
  let size = 0;
  const collect = async (source: AsyncIterable<Buffer>) => {
    for await (const chunk of source) {
      chunks.push(chunk);
      size += chunk.length;
      if (size >= MOST_BYTES) break;
    }
  };
  try {
    await (unpack ? pipeline(response, unpack, collect) : pipeline(response, collect));
  } catch (error) {
    // The rest of a long page is left unread, which ends the connection early.
    if (size < MOST_BYTES) throw error;
  }
  const bytes = Buffer.concat(chunks).subarray(0, MOST_BYTES);
  const charset = /charset=["']?([\w-]+)/i.exec(
    `${response.headers['content-type']} ${bytes.toString('latin1', 0, 2048)}`,
  )?.[1];
  try {
    return new TextDecoder(charset).decode(bytes);
  } catch {
    return bytes.toString();
  }
}

const reserved = new BlockList();
for (const [net, prefix] of [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.0.0.0', 24],
  ['192.0.2.0', 24],
  ['192.88.99.0', 24],
  ['192.168.0.0', 16],
  ['198.18.0.0', 15],
  ['198.51.100.0', 24],
  ['203.0.113.0', 24],
  ['224.0.0.0', 3],
] as const) {
  reserved.addSubnet(net, prefix, 'ipv4');
}
// Of IPv6 only the global addresses are public, without those that lead back to IPv4 ones or to examples.
const global = new BlockList();
global.addSubnet('2000::', 3, 'ipv6');
for (const [net, prefix] of [
  ['2001::', 23],
  ['2001:db8::', 32],
  ['2002::', 16],
  ['3fff::', 20],
] as const) {
  reserved.addSubnet(net, prefix, 'ipv6');
}

export function isPublicAddress(address: string): boolean {
  const family = isIP(address);
  if (family === 4) return !reserved.check(address, 'ipv4');
  return family === 6 && global.check(address, 'ipv6') && !reserved.check(address, 'ipv6');
}
