import { afterAll, expect, test, vi } from 'vitest';
import { Feed } from './feed.ts';
import { Outgoing } from './outgoing.ts';
import type { RtpHeader } from './packets.ts';
import type { Link } from './transport.ts';

vi.useFakeTimers({ toFake: ['performance'] });
vi.advanceTimersByTime(1000);
afterAll(() => void vi.useRealTimers());

interface Sent {
  index: number;
  timestamp: number;
  picture: number;
  /** The last byte of the payload tells where the packet came from. */
  from: number;
}

/** One camera in two sizes or one, and one receiver; what the receiver gets is written down. */
function watch(hasTwoSizes = true) {
  const sent: Sent[] = [];
  const link = {
    isConnected: true,
    seal(_marker: boolean, _type: number, index: number, timestamp: number, _ssrc: number, media: Buffer) {
      const picture = media.length ? media.readUInt16BE(2) & 0x7fff : 0;
      sent.push({ index, timestamp, picture, from: media.at(-1) ?? -1 });
      return media;
    },
    send() {},
    sendReports() {},
  } as unknown as Link;
  const feed = new Feed('VP8', link);
  const outgoing = new Outgoing(feed, link);
  outgoing.payloadType = 96;
  const sizes = [feed.add(1, 0), ...(hasTwoSizes ? [feed.add(2, 2)] : [])];
  /** A picture of one packet. Its count and time stamps begin elsewhere for each size. */
  const show = (size: 0 | 1, number: number, isKeyFrame = false, bytes = 0) => {
    const index = number + size * 5000;
    const header = { marker: true, timestamp: index * 3000, isPadded: false } as RtpHeader;
    const descriptor = [0x90, 0xe0, 0x80 | (index >> 8), index & 0xff, number & 0xff, 0x20];
    const payload = Buffer.from([...descriptor, isKeyFrame ? 0 : 1, ...new Uint8Array(bytes + 1), size]);
    feed.receive(sizes[size]!, header, payload, index);
  };
  let number = 0;
  let received = 0;
  /** 250 packets a second, of which some get lost; the viewer reports on every 25, as browsers do. */
  const play = (seconds: number, isLost: Partial<Record<'before' | 'behind', number>> = {}) => {
    const start = sent.length;
    for (const end = number + seconds * 250; number < end;) {
      number++;
      vi.advanceTimersByTime(4);
      const now = performance.now();
      const sentBefore = sent.length;
      if (number % isLost.before! !== 1)
        sizes.forEach((_, size) => show(size as 0 | 1, number, number % 50 === 0, 500 * (size + 1)));
      if (number % 25 === 0) outgoing.pulse(now);
      if (number % 250 === 0) for (const size of sizes) size.reception(now);
      if (number % isLost.behind! !== 1) received += sent.length - sentBefore;
      const highest = sent.at(-1)?.index ?? 0;
      const lostInAll = highest - (sent[0]?.index ?? 1) + 1 - received;
      if (number % 25 === 0 && sent.length) outgoing.hear({ ssrc: outgoing.ssrc, lostInAll, highest });
    }
    return sent.slice(start);
  };
  return { feed, sent, outgoing, show, play };
}

const steps = (sent: Sent[], field: 'index' | 'picture') =>
  sent.slice(1).map((packet, at) => packet[field] - sent[at]![field]);

test('a change of size waits for a whole picture, and looks unbroken to the receiver', () => {
  const { sent, show } = watch();
  show(0, 10, true);
  show(0, 11);
  show(1, 20);
  show(0, 12);
  show(1, 21, true);
  show(0, 13);
  show(1, 22);
  // Late ones: of before the change, and one that has come already.
  show(1, 19);
  show(1, 22);
  expect(sent.map(({ from }) => from)).toEqual([0, 0, 0, 1, 1]);
  expect(steps(sent, 'index')).toEqual([1, 1, 1, 1]);
  expect(steps(sent, 'picture')).toEqual([1, 1, 1, 1]);
  expect(sent.every(({ timestamp }, at) => !at || timestamp > sent[at - 1]!.timestamp)).toBe(true);
});

test('what only fills the line up between two pictures goes to nobody, and nobody waits for it', () => {
  const { feed, sent, show } = watch(false);
  const [camera] = feed.sizes;
  const fill = (index: number, picture: number) => {
    const header = { marker: false, timestamp: picture * 3000, isPadded: true } as RtpHeader;
    feed.receive(camera!, header, Buffer.from([0, 0, 3]), index);
  };
  show(0, 10, true);
  fill(12, 10);
  fill(13, 10);
  show(0, 14);
  show(0, 16);
  show(0, 15);
  fill(17, 16);
  // What is missing here may have been a filling or a picture: nobody sends it again.
  show(0, 19);
  for (let asked = 0; asked < 3; asked++) {
    vi.advanceTimersByTime(150);
    feed.askForMissing(performance.now(), camera!);
  }
  const first = sent[0]!.index;
  expect(sent.map(({ index }) => index - first)).toEqual([0, 1, 3, 2, 5, 4]);
  expect(sent.map(({ from }) => from)).toEqual([0, 0, 0, 0, 0, -1]);
});

test('a sender’s clock that begins anew keeps nobody from the reports', () => {
  const { feed, outgoing, show } = watch(false);
  show(0, 10, true);
  feed.sizes[0]!.report = { ntp: 2n ** 64n - 1n, timestamp: 0, at: performance.now() };
  vi.advanceTimersByTime(1000);
  expect(outgoing.report(performance.now())).toHaveLength(1);
});

test('a receiver has lost only what got lost behind the server', () => {
  const { outgoing, play } = watch(false);
  play(3, { before: 5 });
  expect(outgoing.lost).toBe(0);
  play(3, { behind: 5 });
  expect(outgoing.lost).toBeCloseTo(0.2);
});

test('a narrow line gets the size that it takes, and the larger one when it is wider', () => {
  const { outgoing, play } = watch();
  const seen = () => play(2).at(-1)!.from;
  expect(seen()).toBe(1);
  outgoing.allow(1_500_000);
  expect(seen()).toBe(0);
  outgoing.allow(2_500_000);
  expect(seen()).toBe(1);
});

test('where there is one size its source is asked for less, and a much narrower line gets single pictures', () => {
  const { feed, outgoing, play } = watch(false);
  play(2);
  outgoing.allow(700_000);
  expect(feed.most).toBe(700_000);
  expect(play(2)).toHaveLength(500);
  outgoing.allow(200_000);
  const slides = play(8);
  expect(slides.length).toBeLessThan(6);
  expect(steps(slides, 'index').every((step) => step === 1)).toBe(true);
  outgoing.allow(Infinity);
  play(1);
  expect(play(2)).toHaveLength(500);
});
