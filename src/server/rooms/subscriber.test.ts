import { TrackInfo, TrackType } from '@livekit/protocol';
import { expect, test } from 'vitest';
import { Feed } from './feed.ts';
import type { Track } from './publisher.ts';
import type { Message } from './room.ts';
import { readOffer } from './sections.ts';
import { Subscriber } from './subscriber.ts';
import type { Link } from './transport.ts';

const offerWith = (codecs: string) =>
  readOffer(`v=0\r\nm=video 9 UDP/TLS/RTP/SAVPF 96 97\r\na=mid:0\r\na=recvonly\r\n${codecs}`).sections[0]!;
const VP8 = 'a=rtpmap:96 VP8/90000\r\n';
const H264 = 'a=rtpmap:97 H264/90000\r\na=fmtp:97 packetization-mode=1\r\n';

test('a page isn’t asked again and again for a place for what it can’t play', () => {
  const link = {} as Link;
  const told: Message[] = [];
  const subscriber = new Subscriber(
    link,
    (message) => told.push(message),
    () => true,
  );
  const info = new TrackInfo({ sid: 'TR_1', type: TrackType.VIDEO });
  subscriber.take({ info, owner: 'PA_1', feed: new Feed('H264', link) } as Track);
  subscriber.askForSections();
  expect(told).toHaveLength(1);

  const negotiate = (codecs: string) => {
    subscriber.begin();
    const { use } = subscriber.fill(offerWith(codecs));
    subscriber.askForSections();
    return use;
  };
  expect(negotiate(VP8)).toBe('rest');
  expect(told).toHaveLength(1);
  // It has fetched what it lacked.
  expect(negotiate(VP8 + H264)).toBe('give');
});
