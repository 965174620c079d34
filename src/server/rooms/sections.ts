/**
 * The language in which a page and the server agree on what goes where (SDP). Only the page makes offers; each has
 * sections in a lasting order, and each section carries one track, one way.
 */
import { parse, type MediaDescription } from 'sdp-transform';
import type { Codec } from './codecs.ts';
import { writeName } from './packets.ts';
import type { Credentials } from './transport.ts';

export interface Offer {
  /** What the page calls itself on the way to the port; a new name asks for a new way. */
  pageName: string;
  fingerprint: string;
  sections: Section[];
}

export interface Section {
  mid: string;
  kind: 'audio' | 'video' | 'data';
  /** What the page wants to do here. */
  use: 'send' | 'receive' | 'nothing' | 'closed';
  /** The page's own name of the track that it sends. */
  trackId: string;
  /** The layers that it sends, the smallest first; none for a single one. */
  layers: string[];
  /** The single stream's number, where the page tells it beforehand; 0 otherwise. */
  ssrc: number;
  /** The numbers by which the page knows its codecs. */
  payloads: ReadonlyMap<string, number>;
  media: MediaDescription;
}

/** The header extensions by which the server finds out what a packet belongs to, how loud it is and what got lost. */
export const EXTENSIONS = {
  mid: 'urn:ietf:params:rtp-hdrext:sdes:mid',
  layer: 'urn:ietf:params:rtp-hdrext:sdes:rtp-stream-id',
  level: 'urn:ietf:params:rtp-hdrext:ssrc-audio-level',
  /** Counts all packets of the line. */
  count: 'http://www.ietf.org/id/draft-holmer-rmcat-transport-wide-cc-extensions-01',
} as const;

const KNOWN_EXTENSIONS: string[] = Object.values(EXTENSIONS);

/** What larger layers are called, from the smallest to the largest. */
export const LAYERS = ['q', 'h', 'f'];

/** Lines that say something here; browsers write a third more. */
const READ_LINE =
  /^(?:m=|a=(?:ice-ufrag|fingerprint|mid|msid|ssrc|rid|rtpmap|fmtp|extmap|bundle-only|sendrecv|sendonly|recvonly|inactive)(?::|$))/;
/** As many as 60 voices and as many cameras take. */
const MOST_LINES = 6000;

export function readOffer(sdp: string): Offer {
  const lines = sdp.split(/\r?\n/).filter((line) => READ_LINE.test(line));
  if (lines.length > MOST_LINES) throw new Error('An offer is too long.');
  const offer = parse(lines.join('\r\n'));
  const first = offer.media.find((media) => media.iceUfrag);
  const fingerprint = first?.fingerprint ?? offer.fingerprint;
  return {
    pageName: String(first?.iceUfrag ?? offer.iceUfrag ?? ''),
    fingerprint: fingerprint?.type.toLowerCase() === 'sha-256' ? String(fingerprint.hash) : '',
    sections: offer.media.map(readSection),
  };
}

function readSection(media: MediaDescription): Section {
  const direction = media.direction ?? 'sendrecv';
  const isOpen = media.port !== 0 || media.bundleOnly !== undefined;
  const layers = (media.rids ?? []).filter((rid) => rid.direction === 'send').map((rid) => String(rid.id));
  return {
    mid: String(media.mid),
    kind: media.type === 'audio' || media.type === 'video' ? media.type : 'data',
    use: !isOpen
      ? 'closed'
      : direction.startsWith('send')
        ? 'send'
        : direction === 'recvonly'
          ? 'receive'
          : 'nothing',
    trackId: String(media.msid ?? '')
      .split(' ')
      .at(-1)!,
    layers: layers.toSorted((a, b) => LAYERS.indexOf(a) - LAYERS.indexOf(b)),
    // What fits into no packet would make every report about it fail.
    ssrc: layers.length ? 0 : Number(media.ssrcs?.[0]?.id) >>> 0,
    payloads: readPayloads(media),
    media,
  };
}

/** Pages list the forms of a codec that they like best first. */
function readPayloads({ rtp, fmtp }: MediaDescription): Map<string, number> {
  const formats = new Map(fmtp.map(({ payload, config }) => [payload, config]));
  const payloads = new Map<string, number>();
  for (const { codec, payload } of rtp) {
    const name = String(codec).toLowerCase();
    const isWhole = name !== 'h264' || formats.get(payload)?.includes('packetization-mode=1');
    if (isWhole && !payloads.has(name)) payloads.set(name, payload);
  }
  return payloads;
}

export const payloadOf = ({ payloads }: Section, codec: Codec): number | undefined =>
  payloads.get(codec.toLowerCase());

/**
 * The number of the extension that counts packets; 0 for a page that neither tells nor hears when they come. Only
 * pictures are counted: a voice is too small to fill a line, and pages would add packets to it to try the line out.
 */
export const countOf = ({ kind, media }: Section): number =>
  (kind === 'video' && media.ext?.find(({ uri }) => uri === EXTENSIONS.count)?.value) || 0;

/** The word by which a packet tells its section; 0 where it can't. */
export function placeOf({ mid, media }: Section): number {
  const id = media.ext?.find(({ uri }) => uri === EXTENSIONS.mid)?.value;
  return id && id < 15 && /^\w{1,3}$/.test(mid) ? writeName(id, mid) : 0;
}

const formatOf = (media: MediaDescription, payload: number): string =>
  media.fmtp.find((format) => format.payload === payload)?.config ?? '';

/** What the server does with a section. */
export type Reply =
  | { use: 'take'; codec: Codec; sound?: { isStereo: boolean; pauses: boolean } }
  | { use: 'give'; codec: Codec; ssrc: number; stream: string; track: string }
  | { use: 'rest' };

export interface Server {
  credentials: Credentials;
  fingerprint: string;
  /** Where the port is reached. */
  addresses: readonly string[];
  port: number;
}

export function writeAnswer(offer: Offer, replies: readonly Reply[], server: Server): string {
  const open = offer.sections.filter((section) => section.use !== 'closed');
  return [
    'v=0',
    `o=- ${Date.now()} 1 IN IP4 127.0.0.1`,
    's=-',
    't=0 0',
    `a=group:BUNDLE ${open.map((section) => section.mid).join(' ')}`,
    'a=ice-lite',
    'a=msid-semantic: WMS *',
    ...offer.sections.flatMap((section, index) => writeSection(section, replies[index]!, server)),
    '',
  ].join('\r\n');
}

function writeSection(section: Section, reply: Reply, server: Server): string[] {
  const { media, mid } = section;
  if (section.use === 'closed') {
    return [
      `m=${media.type} 0 ${media.protocol} ${media.payloads}`,
      'c=IN IP4 0.0.0.0',
      `a=mid:${mid}`,
      'a=inactive',
    ];
  }
  const way = [
    'c=IN IP4 0.0.0.0',
    `a=mid:${mid}`,
    `a=ice-ufrag:${server.credentials.name}`,
    `a=ice-pwd:${server.credentials.password}`,
    `a=fingerprint:sha-256 ${server.fingerprint}`,
    'a=setup:passive',
    ...server.addresses.map(
      (address, index) =>
        `a=candidate:${index + 1} 1 udp ${2130706431 - index} ${address} ${server.port} typ host`,
    ),
    'a=end-of-candidates',
  ];
  if (section.kind === 'data') {
    return [`m=${media.type} 9 ${media.protocol} ${media.payloads}`, ...way, 'a=sctp-port:5000'];
  }
  const codec = reply.use === 'rest' ? undefined : reply.codec;
  const payload = (codec && payloadOf(section, codec)) ?? media.rtp[0]!.payload;
  return [
    `m=${media.type} 9 ${media.protocol} ${payload}`,
    ...way,
    'a=rtcp-mux',
    'a=rtcp-rsize',
    ...writeCodec(section, payload, reply),
    // What isn't named here, free sections included, the page won't use in a later one either.
    ...(media.ext ?? [])
      .filter(({ uri, value }) => KNOWN_EXTENSIONS.includes(uri) && value < 15)
      .filter(({ uri }) => section.kind === 'video' || uri !== EXTENSIONS.count)
      .map(({ uri, value }) => `a=extmap:${value} ${uri}`),
    ...writeDirection(section, reply),
  ];
}

function writeCodec(section: Section, payload: number, reply: Reply): string[] {
  const { media, kind } = section;
  const { codec, rate, encoding } = media.rtp.find((form) => form.payload === payload)!;
  const feedback = kind === 'audio' ? ['nack'] : ['nack', 'nack pli', 'ccm fir', 'goog-remb'];
  if (countOf(section)) feedback.push('transport-cc');
  const format =
    reply.use === 'take' && reply.sound
      ? [
          'minptime=10;useinbandfec=1',
          ...(reply.sound.pauses ? ['usedtx=1'] : []),
          ...(reply.sound.isStereo ? ['stereo=1', 'maxaveragebitrate=510000'] : []),
        ].join(';')
      : // What the page hints to itself there is not for the server to repeat.
        formatOf(media, payload)
          .split(';')
          .filter((part) => !part.includes('x-google'))
          .join(';');
  return [
    `a=rtpmap:${payload} ${codec}/${rate}${encoding ? `/${encoding}` : ''}`,
    ...(format ? [`a=fmtp:${payload} ${format}`] : []),
    ...feedback.map((kind) => `a=rtcp-fb:${payload} ${kind}`),
  ];
}

function writeDirection({ layers }: Section, reply: Reply): string[] {
  if (reply.use === 'rest') return ['a=inactive'];
  if (reply.use === 'give') {
    return [
      'a=sendonly',
      `a=msid:${reply.stream} ${reply.track}`,
      `a=ssrc:${reply.ssrc} cname:${reply.stream.split('|')[0]}`,
    ];
  }
  return [
    'a=recvonly',
    ...layers.map((layer) => `a=rid:${layer} recv`),
    ...(layers.length ? [`a=simulcast:recv ${layers.join(';')}`] : []),
  ];
}
