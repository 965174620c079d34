/*
 * Checks the calculations behind a share without opening a connection: its layers and bitrates,
 * the number of encodings, the hints in an SDP answer, the codec order and the reading of stored
 * settings. The expected values are written out and not derived, so a changed preset or limit has
 * to be changed here too.
 */
import { expect, test } from 'vitest';
import { loadSharePrefs, SHARE_DEFAULTS } from '../share-settings.ts';
import { expectedShareEncodings, shareBitrateHints, shareSimulcastLayers } from './share-options.ts';
import { codecOrder, mungeVideoBitrateHints } from './share-transport.ts';

// For 1080p60 the start of 3750 is 7,500,000 / 2000, and a third of that bitrate, 2,500,000, is
// capped at 1,800,000. For 2160p60 half the height, 1080, is capped at 720.
test.each([
  ['720p30', [[640, 360, 450_000]], 1250],
  [
    '1080p30',
    [
      [640, 360, 450_000],
      [960, 540, 1_500_000],
    ],
    2250,
  ],
  [
    '1080p60',
    [
      [640, 360, 450_000],
      [960, 540, 1_800_000],
    ],
    3750,
  ],
  [
    '2160p60',
    [
      [640, 360, 450_000],
      [1280, 720, 1_800_000],
    ],
    12_500,
  ],
] as const)('%s has these smaller pictures, and starts with this bitrate', (preset, layers, start) => {
  const sizes = shareSimulcastLayers(preset).map(({ width, height, encoding }) => [
    width,
    height,
    encoding.maxBitrate,
  ]);
  expect([sizes, shareBitrateHints(preset)]).toEqual([layers, { min: 100, start }]);
});

// A longer side of 800 lies between the limits 480 and 960, so two are sent. An unknown size
// counts as 0 and gives one; 720p30 has a single smaller layer, so 1280 still gives two.
test.each([
  ['1080p60', false, 1920, 1080, 1],
  ['1080p60', true, 1920, 1080, 3],
  ['1080p60', true, 800, 450, 2],
  ['1080p60', true, undefined, undefined, 1],
  ['720p30', true, 1280, 720, 2],
] as const)('%s with layers %s of %s × %s is sent as %i', (preset, layers, width, height, count) =>
  expect(expectedShareEncodings(preset, layers, width, height)).toBe(count),
);

test('hints reach the pictures of an answer, and nothing else in it', () => {
  const answer = (...video: string[]) =>
    ['v=0', 'm=audio 9 RTP 111', 'a=rtpmap:111 opus/48000', 'm=video 9 RTP 96 97 98', ...video, ''].join(
      '\r\n',
    );
  // Payload 96 has no fmtp line and must gain one, 97 is a repair codec and stays as it is, and 98
  // must lose its old start hint but keep max-fr.
  const before = answer(
    'a=rtpmap:96 H264/90000',
    'a=rtpmap:97 rtx/90000',
    'a=fmtp:97 apt=96',
    'a=rtpmap:98 VP8/90000',
    'a=fmtp:98 x-google-start-bitrate=1;max-fr=30',
  );
  const hints = 'x-google-min-bitrate=1500;x-google-max-bitrate=40000';
  expect(mungeVideoBitrateHints(before, { min: 1500, max: 40_000 })).toBe(
    answer(
      'a=rtpmap:96 H264/90000',
      `a=fmtp:96 ${hints}`,
      'a=rtpmap:97 rtx/90000',
      'a=fmtp:97 apt=96',
      'a=rtpmap:98 VP8/90000',
      `a=fmtp:98 max-fr=30;${hints}`,
    ),
  );
});

test('what graphics cards encode comes first, what only the processor does is left out', () => {
  const codec = (mimeType: string, sdpFmtpLine?: string) => ({ mimeType, clockRate: 90_000, sdpFmtpLine });
  const vp8 = codec('video/VP8');
  const loose = codec('video/H264', 'packetization-mode=0;profile-level-id=42001f');
  const software = codec('video/H264', 'packetization-mode=1;profile-level-id=42e01f');
  const hardware = codec('video/H264', 'packetization-mode=1;profile-level-id=42001F');
  // The upper-case F must match as well. Without a profile in packetization-mode=1, as in the next
  // line, there is no order at all.
  expect(codecOrder([vp8, loose, software, hardware])).toEqual([hardware, loose, vp8]);
  expect(codecOrder([vp8, loose, software])).toBeNull();
});

// Broken JSON falls back to the defaults; an unknown preset or a layers value of the wrong type is
// dropped without losing its valid neighbours.
test.each([
  ['{', {}],
  ['{"preset":"8k","mode":"detail"}', { mode: 'detail' }],
  ['{"follow":false,"layers":1}', { follow: false }],
])('of the stored settings %s what can be used counts', (stored, expected) => {
  localStorage.setItem('korva.share', stored);
  expect(loadSharePrefs()).toEqual({ ...SHARE_DEFAULTS, ...expected });
});
