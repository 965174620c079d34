import { AddTrackRequest, TrackSource, TrackType } from '@livekit/protocol';
import { expect, test } from 'vitest';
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
