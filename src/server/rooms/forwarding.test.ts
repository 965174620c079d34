import { expect, onTestFinished, test, vi } from 'vitest';
import { Feed, Outgoing } from './forwarding.ts';
import type { RtpHeader } from './packets.ts';
import type { Link } from './transport.ts';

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
  return { sent, outgoing, show };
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

test('who goes on losing packets gets the smaller picture', () => {
  const { sent, outgoing, show } = watch();
  show(0, 1, true);
  show(1, 1, true);
  outgoing.hear(60);
  show(1, 2);
  outgoing.hear(60);
  show(1, 3);
  show(0, 2, true);
  show(1, 4, true);
  expect(sent.map(({ from }) => from)).toEqual([0, 1, 1, 1, 0]);
});

test('a way that can’t take the only size gets whole pictures now and then, and the stream when it is wider', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  onTestFinished(() => void vi.useRealTimers());
  vi.advanceTimersByTime(1000);
  const { sent, outgoing, show } = watch(false);
  let number = 0;
  /** Ten pictures a second, each tenth of which needs none before it. */
  const watchFor = (seconds: number, lost: number) => {
    sent.length = 0;
    for (let picture = 0; picture < seconds * 10; picture++) {
      vi.advanceTimersByTime(100);
      show(0, ++number, number % 10 === 1, 10_000);
      outgoing.pulse(performance.now());
      if (number % 10 === 0) outgoing.hear(lost);
    }
    return sent.length;
  };
  expect(watchFor(2, 200)).toBe(20);
  expect(watchFor(20, 10)).toBeLessThan(10);
  expect(steps(sent, 'index').every((step) => step === 1)).toBe(true);
  watchFor(40, 0);
  expect(watchFor(2, 0)).toBe(20);
});
