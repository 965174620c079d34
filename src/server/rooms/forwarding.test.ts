import { afterAll, expect, test, vi } from 'vitest';
import { Feed, Outgoing } from './forwarding.ts';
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
      sent.push({ index, timestamp, picture: media.readUInt16BE(2) & 0x7fff, from: media.at(-1)! });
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
  /** 250 packets a second, of which these get lost; the viewer tells of every 25, as browsers do. */
  const play = (
    seconds: number,
    isLost: Partial<Record<'before' | 'behind', (packet: number) => boolean>>,
  ) => {
    const start = sent.length;
    for (const end = number + seconds * 250; number++ < end;) {
      vi.advanceTimersByTime(4);
      const sentBefore = sent.length;
      if (!isLost.before?.(number))
        sizes.forEach((_, size) => show(size as 0 | 1, number, number % 50 === 0, 1000));
      if (number % 25 === 0) outgoing.pulse(performance.now());
      if (!isLost.behind?.(number)) received += sent.length - sentBefore;
      const highest = sent.at(-1)?.index ?? 0;
      const lostInAll = highest - (sent[0]?.index ?? 1) + 1 - received;
      if (number % 25 === 0 && sent.length) outgoing.hear({ ssrc: outgoing.ssrc, lostInAll, highest });
    }
    return sent.slice(start);
  };
  return { sent, outgoing, show, play };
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

test.each([
  ['a twentieth, some at a time', { behind: (packet: number) => packet % 160 < 8 }, 1],
  ['much, but before the server', { before: (packet: number) => packet % 5 === 1 }, 1],
  ['a fifth', { behind: (packet: number) => packet % 5 === 1 }, 0],
])('only who goes on losing much gets the smaller picture: %s', (_, isLost, size) => {
  const { play } = watch();
  expect(play(4, isLost).at(-1)!.from).toBe(size);
});

test('a way that can’t take the only size gets whole pictures now and then, and the stream when it is wider', () => {
  const { play } = watch(false);
  play(1, {});
  play(2, { behind: (packet) => packet % 5 > 1 });
  const slides = play(8, {});
  expect(slides.length).toBeLessThan(6);
  expect(steps(slides, 'index').every((step) => step === 1)).toBe(true);
  play(40, {});
  expect(play(2, {})).toHaveLength(500);
});
