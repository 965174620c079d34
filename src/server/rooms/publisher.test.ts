import { AddTrackRequest, TrackSource, TrackType } from '@livekit/protocol';
import { expect, test } from 'vitest';
import type { Outgoing } from './outgoing.ts';
import { Publisher } from './publisher.ts';
import { readOffer } from './sections.ts';
import type { Link } from './transport.ts';

test('a stream’s number for which no packet has room ends nobody’s reports', () => {
  const reports: Buffer[] = [];
  const link = { sendReports: (some: Buffer[]) => reports.push(...some) } as unknown as Link;
  const publisher = new Publisher('PA', link, () => {});
  publisher.announce(new AddTrackRequest({ cid: 'x', type: TrackType.VIDEO, source: TrackSource.CAMERA }));
  const sdp = 'm=video 9 x 96\r\na=sendonly\r\na=rtpmap:96 VP8/90000\r\na=ssrc:1099511627777 cname:x';
  expect(publisher.take(readOffer(sdp).sections[0]!)).toEqual({ use: 'take', codec: 'VP8' });
  publisher.pulse(1000);
  expect(reports).toHaveLength(1);
});

test('pictures get no more than their narrowest viewer takes, however much sound there is beside them', () => {
  const reports: Buffer[] = [];
  const link = { sendReports: (some: Buffer[]) => reports.push(...some) } as unknown as Link;
  const publisher = new Publisher('PA', link, () => {});
  const tracks = [
    { type: TrackType.AUDIO, source: TrackSource.MICROPHONE, codec: 'opus/48000', rate: 64_000 },
    { type: TrackType.AUDIO, source: TrackSource.SCREEN_SHARE_AUDIO, codec: 'opus/48000', rate: 128_000 },
    { type: TrackType.VIDEO, source: TrackSource.SCREEN_SHARE, codec: 'VP8/90000', rate: 400_000 },
  ];
  for (const [mid, { type, source, codec, rate }] of tracks.entries()) {
    publisher.announce(new AddTrackRequest({ cid: `${mid}`, type, source }));
    const kind = type === TrackType.AUDIO ? 'audio' : 'video';
    const sdp = `m=${kind} 9 x 96\r\na=mid:${mid}\r\na=sendonly\r\na=rtpmap:96 ${codec}\r\na=ssrc:${mid + 5} cname:x`;
    publisher.take(readOffer(sdp).sections[0]!);
    const incoming = publisher.incoming(mid + 5)!;
    incoming.reception(1000);
    incoming.bytes = rate / 8;
    incoming.reception(2000);
  }
  const [, , screen] = publisher.tracks.values();
  screen!.feed!.outgoing.add({ allowed: 400_000, wanted: 0 } as Outgoing);
  publisher.pulse(2000);
  const number = reports.at(-1)!.readUIntBE(17, 3);
  const most = (number & 0x3ffff) * 2 ** (number >> 18);
  // Pages take their sounds, and the headers of those packets, off this first.
  expect(most - 64_000 - 128_000).toBeGreaterThan(400_000);
  expect(most - 64_000 - 128_000).toBeLessThan(480_000);
});
