/*
 * Feeds hand-made counter readings through the samplers, the warning rule and whole measuring
 * rounds, and checks the figures that come out. The first tests call a sampler or `netWarning`
 * directly; most of the later ones drive `collectStats` with fake tracks whose counters are
 * multiples of one shared `time`. `tick` moves that clock on by four seconds and measures once, so
 * a rate needs two ticks: the first only leaves a reading to compare with. The engine `voice` and
 * the session store are shared between tests, which is why `beforeEach` puts both back.
 */
import { beforeEach, expect, test } from 'vitest';
import { IDLE_VOICE_SESSION, NO_JITTER, voiceSessionStore } from '../../core/voice/index.ts';
import { newGovernorState } from './governor.ts';
import { voice } from './index.ts';
import { type LocalAudioTrack, Track, type VoiceRoom } from './media-room.ts';
import { micBitrate } from './mic-options.ts';
import { ReceiveAudioSampler, type ReceiveReading, StatsDeltaSampler } from './stats-samplers.ts';
import { collectStats, netWarning } from './stats.ts';

const session = () => voiceSessionStore.getState();

/** Somebody's sound after a second like this, with a reading before it in which nothing had come yet. */
const receive = (second: Partial<ReceiveReading>, trackId = 'ses') => {
  // Everything starts at zero, so the numbers in a test row are themselves the gains.
  const nothing = { bytes: 0, packets: 0, lost: 0, duration: 0, concealed: 0, silent: 0, jbDelay: 0 };
  const before: ReceiveReading = { ...nothing, streamId: 's', timestamp: 0, jitter: 0.01, jbEmitted: 0 };
  const sampler = new ReceiveAudioSampler();
  sampler.sample('k', 'ses', before);
  // One second of sound is more than the half second the sampler wants before it gives a concealed
  // share.
  return sampler.sample('k', trackId, { ...before, timestamp: 1000, duration: 1, ...second });
};
/**
 * 32 000 bit/s in 50 packets is well over both thresholds, so in these rows only the other field
 * decides.
 */
const SPEAKS = { bytes: 4000, packets: 50 };
const INACTIVE = { active: false, jitter: null, bufferDelay: null, concealed: null };

// Six packets a second are under the limit of 6.25 and seven are over it, while 1200 bytes make
// 9600 bit/s, enough both times. 1440 made-up samples of 48 000 are 3 percent, which counts
// without a flowing stream only if packets were lost too. 2880 seconds of delay over 48 000
// samples are 60 ms for each.
test.each<[string, Partial<ReceiveReading>, object, string?]>([
  ['six packets', { bytes: 1200, packets: 6 }, INACTIVE],
  ['seven packets', { bytes: 1200, packets: 7 }, { active: true, jitter: 10 }],
  ['nothing, and sound made up', { concealed: 1440 }, INACTIVE],
  ['nothing, as packets were lost', { concealed: 1440, lost: 20 }, { active: true, concealed: 3 }],
  ['made-up silence', { ...SPEAKS, concealed: 4800, silent: 4800 }, { concealed: 0 }],
  ['a filled buffer', { ...SPEAKS, jbDelay: 2880, jbEmitted: 48_000 }, { bufferDelay: 60 }],
  ['an absurd jitter', { ...SPEAKS, jitter: 2.5 }, { active: true, jitter: null }],
  ['a counter that began anew', { ...SPEAKS, silent: -1 }, INACTIVE],
  ['another track', SPEAKS, INACTIVE, 'yeni'],
])('a second with %s', (_, second, expected, trackId) =>
  expect(receive(second, trackId)).toMatchObject(expected),
);

const person = (id: string, flagged: boolean, active = true) => ({ id, flagged, active });

// A silent person is left out, so in the third row only one speaker remains, too few to blame my
// own line. In the last row `up` wins over `down`, yet nobody is named.
test.each([
  ['one of two', false, [person('a', true), person('b', false)], { ids: ['a'], warn: null }],
  ['everybody', false, [person('a', true), person('b', true)], { ids: [], warn: 'down' }],
  ['the only one', false, [person('a', true), person('b', false, false)], { ids: ['a'], warn: null }],
  ['everybody, and I am', true, [person('a', true), person('b', true)], { ids: [], warn: 'up' }],
])('unsteady: %s', (_, me, voices, expected) => expect(netWarning(me, voices)).toEqual(expected));

test('what a counter has gained is known only from the same counter, and never less than nothing', () => {
  const deltas = new StatsDeltaSampler();
  const sample = (identity: string, time: number, bytes: number, lost = 0) =>
    deltas.sample('k', identity, time, { bytes, lost });
  // The fallen counter at 4000 gives nothing. The reading with NaN is not kept, so the one at 7000
  // is compared with 5000: two seconds and 10 bytes.
  expect([
    sample('a', 1000, 10, 5),
    sample('a', 3000, 30, 4),
    sample('a', 4000, 5),
    sample('b', 5000, 50),
    sample('b', 6000, Number.NaN),
    sample('b', 7000, 60),
  ]).toEqual([
    undefined,
    { dt: 2, bytes: 20, lost: -1 },
    undefined,
    undefined,
    undefined,
    { dt: 2, bytes: 10, lost: 0 },
  ]);
});

// A room whose tracks count what a test says, four seconds at a time

let time = 0;
let jitter = 0.01;
const report = (...entries: object[]) =>
  new Map(entries.map((entry, i) => [i, { timestamp: time * 1000, ssrc: 1, ...entry }]));
const tracks = (source: Track.Source, track: object) => new Map([['t', { source, track }]]);

/**
 * In each tick of four seconds 100 packets and 20 000 bytes go out, which is 40 kbit/s, and 5 more
 * packets are lost.
 */
const microphone = {
  _mediaStreamTrack: {},
  getRTCStatsReport: async () =>
    report(
      { type: 'outbound-rtp', kind: 'audio', id: 'o', packetsSent: time * 25, bytesSent: time * 5000 },
      { type: 'remote-inbound-rtp', localId: 'o', packetsLost: time * 1.25, jitter, roundTripTime: 0.05 },
    ),
  sender: { getParameters: () => ({ encodings: [{ maxBitrate: 64_000 }] }) },
};
/**
 * With `unsteady` false the jitter stays at 1 ms. One steady speaker keeps `netWarning` from
 * putting it down to my own line, which would name nobody.
 */
const voiceOf = (identity: string, unsteady = true) => ({
  identity,
  audioTrackPublications: tracks(Track.Source.Microphone, {
    mediaStreamTrack: { id: identity },
    getRTCStatsReport: async () =>
      report({
        type: 'inbound-rtp',
        kind: 'audio',
        id: 'i',
        packetsReceived: time * 50,
        bytesReceived: time * 5000,
        jitter: unsteady ? jitter : 0.001,
      }),
  }),
  trackPublications: new Map(),
});
/**
 * 100 000 bytes a second are 800 kbit/s, far above what counts as a picture that stands still.
 */
const screen = {
  mediaStreamTrack: { id: 'ekran', getSettings: () => ({ width: 1280, height: 720 }) },
  getSenderStats: async () => [
    {
      streamId: 'v',
      bytesSent: time * 100_000,
      framesSent: time * 30,
      frameWidth: 1280,
      frameHeight: 720,
      qualityLimitationReason: 'none',
    },
  ],
};
const room = {
  localParticipant: {
    identity: 'ben',
    trackPublications: new Map(),
    getTrackPublication: () => ({ videoTrack: screen }),
  },
  remoteParticipants: new Map([
    ['ali', voiceOf('ali')],
    ['ece', voiceOf('ece', false)],
  ]),
} as unknown as VoiceRoom;

/**
 * Calls `collectStats` directly, without the timer of `startStats`, so four seconds pass only in
 * the counters. Pictures are timed by the real `performance.now()`.
 */
async function tick(count = 1): Promise<void> {
  for (let i = 0; i < count; i++) {
    time += 4;
    await collectStats(voice, room);
    // A page's clock is coarse: two looks at the same moment would measure nothing.
    for (const now = performance.now(); performance.now() === now;);
  }
}

// Readings left by the test before would serve as a base for this one, so `stopStats` drops them.
// The function returned here is run by vitest after each test.
beforeEach(() => {
  [time, jitter] = [0, 0.01];
  voiceSessionStore.setState({ ...IDLE_VOICE_SESSION, status: 'connected' });
  voice.stopStats();
  voice.room = room;
  voice.mic = microphone as unknown as LocalAudioTrack;
  return () => {
    voice.room = voice.mic = voice.shareGov = null;
  };
});

test('the connection in numbers; a muted microphone says nothing about it, and nobody is heard while deafened', async () => {
  await tick();
  expect(session().stats).toMatchObject({ rtt: 50, codecTarget: 64, loss: null, bitrate: null });
  await tick();
  expect(session().stats).toMatchObject({ bitrate: 40, sendJitter: 10, jitter: 10 });
  expect(session().stats.loss).toBeCloseTo((5 / 105) * 100);
  // The packets go on counting, so the bitrate stays, but a muted microphone does not count as
  // sending and its jitter is dropped.
  session().set({ muted: true, deafened: true });
  await tick();
  expect(session().stats).toMatchObject({ bitrate: 40, sendJitter: null, jitter: null, concealed: null });
});

test('on a line that loses, a voice takes less, until that has lasted', () => {
  const { sendLoss } = voice;
  const lasts = (percent: number, times: number) => {
    for (let i = 0; i < times; i++) sendLoss.sample(percent);
    return micBitrate(voice);
  };
  // One percent is under the limit of 3, five is over it. The fifteenth calm reading lifts the
  // lower bitrate and doubles the wait, so next time it takes thirty.
  expect([lasts(1, 1), lasts(5, 1), lasts(0, 14), lasts(0, 1)]).toEqual([64, 32, 32, 64]);
  // It was well only because less was sent.
  expect([lasts(5, 1), lasts(0, 29), lasts(0, 1)]).toEqual([32, 32, 64]);
});

test('somebody is marked as unsteady after four bad readings, until four good ones', async () => {
  jitter = 0.035;
  session().set({ muted: true });
  // The first tick has nothing to compare with and is not scored, so four ticks make a score of 3
  // and the fifth makes the 4 that flags.
  await tick(4);
  expect(session().jittery).toBe(NO_JITTER);
  await tick();
  const { jittery } = session();
  expect(jittery).toEqual({ ali: true });
  jitter = 0.01;
  await tick(3);
  // `toBe` checks that the very same object is kept while the names in it do not change.
  expect(session().jittery).toBe(jittery);
  await tick();
  expect(session().jittery).toBe(NO_JITTER);
});

test('my own stream, from the second look at the same source on', async () => {
  session().set({
    videoTracks: { ben: screen as never },
    sharing: { preset: '720p30', mode: 'motion', layers: false, audio: false, hasAudio: false, inVp8: false },
  });
  const shown = () => session().shareStats.ben;
  await tick();
  expect(shown()).toBeUndefined();
  await tick();
  expect(shown()).toMatchObject({ width: 1280, height: 720, codec: 'H264', idle: false });
  expect(shown()).not.toHaveProperty('limit');
  voice.shareGov = { ...newGovernorState('720p30'), applied: 1 };
  await tick();
  expect(shown()).toMatchObject({ limit: 'bandwidth' });
  // Without its last reading the picture starts over, and one look gives no rate.
  voice.prevVideo.delete('ben');
  await tick();
  expect(shown()).toBeUndefined();
});

test('what was measured in a room that has gone is nobody’s', async () => {
  // `tick` runs up to its first await before the next line takes the room away, so the reports
  // arrive for a room that is no longer current.
  const measuring = tick(2);
  voice.room = null;
  await measuring;
  expect(session().stats.rtt).toBeNull();
});
