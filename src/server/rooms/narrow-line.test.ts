/** What a page behind a narrow line is sent of the others' pictures, and how their voices fare beside them. */
import { TrackInfo, TrackSource, TrackType } from '@livekit/protocol';
import { afterAll, expect, test, vi } from 'vitest';
import { Feed } from './feed.ts';
import { readCount, writeRtpHeader, type RtpHeader } from './packets.ts';
import type { Track } from './publisher.ts';
import { EXTENSIONS, readOffer } from './sections.ts';
import { Subscriber } from './subscriber.ts';
import type { Link } from './transport.ts';

vi.useFakeTimers({ toFake: ['performance'] });
vi.advanceTimersByTime(1000);
afterAll(() => void vi.useRealTimers());

const STEP_MS = 5;
const PICTURE_MS = 50;
const VOICES = 3;
const VOICE_BYTES = 160;
const PACKET_BYTES = 1100;
const QUEUE_MS = 250;
/** Bits a second. */
const CAMERA = [160_000, 450_000, 1_700_000];
const SCREEN = 6_000_000;

const sectionOf = (mid: number) =>
  readOffer(
    [
      'v=0\r\nm=video 9 UDP/TLS/RTP/SAVPF 96',
      `a=mid:${mid}\r\na=recvonly\r\na=rtpmap:96 VP8/90000`,
      `a=extmap:3 ${EXTENSIONS.count}\r\n`,
    ].join('\r\n'),
  ).sections[0]!;

type Kind = 'camera' | 'screen';

/** Sends pictures whose last byte tells their size, a whole one whenever it's asked for. */
function source(kind: Kind) {
  let [isWhole, picture, rate] = [true, 0, SCREEN];
  const feed = new Feed('VP8', { sendReports: () => (isWhole = true) } as unknown as Link);
  const sizes = (kind === 'camera' ? CAMERA : [SCREEN]).map((_, size) => feed.add(size, size));
  const next = sizes.map(() => 0);
  const show = () => {
    picture++;
    // Pages send less at once, and more little by little.
    rate = Math.min(rate * 1.01, SCREEN, feed.most);
    for (const incoming of sizes) {
      const bits = kind === 'camera' ? CAMERA[incoming.size]! : rate;
      const bytes = (bits * PICTURE_MS * (isWhole ? 5 : 1)) / 8000;
      for (let at = 0; at < bytes; at += PACKET_BYTES) {
        const header = { marker: at + PACKET_BYTES >= bytes, timestamp: picture * 4500 } as RtpHeader;
        const media = Buffer.alloc(Math.max(12, Math.min(PACKET_BYTES, bytes - at)), incoming.size);
        media.set([at ? 0x80 : 0x90, 0xe0, 0x80, picture, picture, 0x20, isWhole ? 0 : 1]);
        feed.receive(incoming, header, media, next[incoming.size]!++);
      }
    }
    isWhole = false;
  };
  return { feed, sizes, show };
}

function watch(kinds: readonly Kind[]) {
  let [carries, freeAt] = [Infinity, 0];
  /** When it comes; never, when the line's queue is full. */
  const enter = (bytes: number): number | undefined => {
    const now = performance.now();
    if (freeAt - now > QUEUE_MS) return undefined;
    freeAt = Math.max(now, freeAt) + (bytes * 8000) / carries;
    return freeAt;
  };
  const onTheWay: { number: number; at: number | undefined }[] = [];
  /** The sizes of the pictures that came whole, by stream. */
  const seen = new Map<number, number[]>();
  const link = {
    isConnected: true,
    seal(...[marker, type, index, time, ssrc, media, count]: Parameters<Link['seal']>) {
      const packet = Buffer.concat([Buffer.alloc(20), media]);
      writeRtpHeader(packet, marker, type, index, time, ssrc, count);
      return packet;
    },
    send(packet: Buffer) {
      const at = enter(packet.length);
      onTheWay.push({ number: readCount(packet), at });
      if (at !== undefined && packet[1]! >= 0x80) seen.get(packet.readUInt32BE(8))!.push(packet.at(-1)!);
    },
    sendReports: (reports: Buffer[]) => reports.forEach(({ length }) => enter(length)),
  } as unknown as Link;
  const subscriber = new Subscriber(
    link,
    () => {},
    () => true,
  );
  const sources = kinds.map(source);
  for (const [place, { feed }] of sources.entries()) {
    const isScreen = kinds[place] === 'screen';
    const info = new TrackInfo({
      sid: `TR_${place}`,
      type: TrackType.VIDEO,
      source: isScreen ? TrackSource.SCREEN_SHARE : TrackSource.CAMERA,
    });
    subscriber.take({ info, owner: `PA_${place}`, feed } as Track);
    subscriber.fill(sectionOf(place));
    for (const { ssrc } of feed.outgoing) seen.set(ssrc, []);
  }
  let now = 0;
  const pass = () => {
    vi.advanceTimersByTime(STEP_MS);
    now += STEP_MS;
    for (const [place, { show }] of sources.entries()) if (now % PICTURE_MS === place * STEP_MS) show();
    if (now % 100 === 0) {
      const newest = onTheWay.findLastIndex(({ at = Infinity }) => at <= performance.now());
      for (const { number, at } of onTheWay.splice(0, newest + 1)) subscriber.line.arrived(number, at);
      subscriber.pulse(performance.now());
    }
    if (now % 1000 === 0)
      for (const { sizes } of sources) for (const one of sizes) one.reception(performance.now());
  };
  /** How the line is used for so long: the sizes one after the other, pictures a second, and voices lost, in percent. */
  return (seconds: number, bits: number) => {
    carries = bits;
    for (const sizes of seen.values()) sizes.length = 0;
    let lost = 0;
    for (const end = now + seconds * 1000; now < end;) {
      pass();
      if (now % 20 === 0)
        for (let voice = 0; voice < VOICES; voice++) if (enter(VOICE_BYTES) === undefined) lost++;
    }
    const pictures = [...seen.values()];
    return {
      sizes: pictures.map((sizes) => sizes.filter((size, at) => size !== sizes[at - 1])),
      rates: pictures.map((sizes) => sizes.length / seconds),
      lost: (100 * lost) / (VOICES * 50 * seconds),
    };
  };
}

test.each<[Kind[], bits: number, moving: number]>([
  [['camera', 'camera', 'camera'], 1_000_000, 3],
  [['camera', 'camera', 'camera'], 500_000, 1],
  [['camera', 'screen'], 1_000_000, 2],
])(
  '%j on a line of %i bits a second: %i go on calmly, and all are large when it is wide',
  (kinds, bits, moving) => {
    const send = watch(kinds);
    send(5, Infinity);
    send(5, bits);
    const narrow = send(60, bits);
    expect(narrow.lost).toBeLessThan(0.5);
    expect(narrow.rates.filter((rate) => rate > 19)).toHaveLength(moving);
    // The others show a new picture now and then.
    expect(Math.min(...narrow.rates)).toBeGreaterThan(0.1);
    // Up and down again, twice in this minute, and then still more rarely.
    expect(narrow.sizes.flat().length - kinds.length).toBeLessThanOrEqual(4);
    send(8, Infinity);
    const largest = kinds.map((kind) => [kind === 'camera' ? 2 : 0]);
    expect(send(2, Infinity)).toMatchObject({ sizes: largest, lost: 0 });
  },
);
