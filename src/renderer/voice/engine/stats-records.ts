/** Everything that is counted about a room's tracks, for whoever reads the diagnostics log after a bad evening. */
import type { LocalTrack, RemoteTrack, VoiceRoom } from './media-room.ts';
import { entryOf, readStats, type StatsEntry } from './stats-entries.ts';
import { type MicFrames, StatsDeltaSampler } from './stats-samplers.ts';
import type { VoiceEngine } from './voice-engine.ts';

type Values = Record<string, unknown>;

/**
 * Shared by all calls, because a gain needs the counters of the round before. What is logged
 * therefore depends on how long ago the last call was.
 */
const deltas = new StatsDeltaSampler();

export const forgetRecords = (): void => deltas.clear();

/**
 * Gives one record per published track, under keys such as `me.` with the source. A track whose
 * statistics can't be read stays in the result as null, while a publication without a track is
 * left out.
 */
export async function rawRoomStats({ localParticipant, remoteParticipants }: VoiceRoom): Promise<Values> {
  const used = new Set<string>();
  // Notes each key on its way to the sampler, so that the round knows at its end which ones were
  // in use.
  const sample: Sample = (key, ...reading) => {
    used.add(key);
    return deltas.sample(key, ...reading);
  };
  const own = [...localParticipant.trackPublications.values()].map(({ source, track }) => {
    const key = `me.${source}`;
    return track && outboundTrackStats(key, track as LocalTrack, sample).then((stats) => [key, stats]);
  });
  const others = [...remoteParticipants.values()].flatMap(({ identity, trackPublications }) =>
    [...trackPublications.values()].map(({ source, track }) => {
      // The first eight characters of the identity keep the log short.
      const key = `${identity.slice(0, 8)}.${source}`;
      return track && inboundTrackStats(key, track as RemoteTrack, sample).then((stats) => [key, stats]);
    }),
  );
  // At once: a page that is busy answers each of them late.
  const tracks = await Promise.all([...own, ...others]);
  // Has to wait until all tracks are read: the keys are noted only after each report has arrived.
  deltas.retain(used);
  return Object.fromEntries(tracks.filter((entry) => entry !== undefined));
}

type Sample = typeof deltas.sample;

/**
 * With one digit 12.345 becomes 123.45, then 123, then 12.3. NaN and infinite values become
 * undefined, so they never reach the log as numbers.
 */
const rounded = (value: number | undefined, digits = 0): number | undefined =>
  value === undefined || !Number.isFinite(value)
    ? undefined
    : Math.round(value * 10 ** digits) / 10 ** digits;
/**
 * Zero passes through as zero and a missing value stays missing; 0.0234 becomes 23.
 */
const ms = (seconds: number | undefined) => seconds && rounded(seconds * 1000);
const kbit = (bits: number | undefined) => bits && rounded(bits / 1000);
/** Undefined where nothing came to share it among. */
const per = (amount: number, count: number, factor: number, digits = 0) =>
  count > 0 ? rounded((amount / count) * factor, digits) : undefined;
/**
 * Changes when the track is replaced or the stream gets another id, though the key stays the same.
 * The sampler can tell by it that the counters belong to something else.
 */
const identityOf = (track: LocalTrack | RemoteTrack, { id, ssrc }: StatsEntry) =>
  [track.mediaStreamTrack.id, id, ssrc].join(':');

/**
 * Mixes two kinds of values: some are taken as the browser states them at this moment, others are
 * what was gained since the last sample. The second kind is missing when the sampler has nothing
 * to give.
 */
async function outboundTrackStats(key: string, track: LocalTrack, sample: Sample): Promise<Values | null> {
  const entries = await readStats(track);
  if (!entries) return null;
  // A video sent in several layers has one such entry for each, sound usually a single one.
  const layers = entries
    .filter(({ type }) => type === 'outbound-rtp')
    .map((entry) => {
      const limited = entry.qualityLimitationDurations ?? {};
      // Layers are told apart by `rid`; a stream without one goes by its `ssrc`. Counters the
      // browser lacks are sampled as 0.
      const gained = sample(
        `${key}:out:${entry.rid ?? entry.ssrc}`,
        identityOf(track, entry),
        entry.timestamp,
        {
          bytes: entry.bytesSent ?? 0,
          packets: entry.packetsSent ?? 0,
          retx: entry.retransmittedPacketsSent ?? 0,
          nack: entry.nackCount ?? 0,
          pli: entry.pliCount ?? 0,
          bandwidth: limited.bandwidth ?? 0,
          cpu: limited.cpu ?? 0,
          delay: entry.totalPacketSendDelay ?? 0,
          retxBytes: entry.retransmittedBytesSent ?? 0,
          key: entry.keyFramesEncoded ?? 0,
          huge: entry.hugeFramesSent ?? 0,
        },
      );
      const codec = entryOf(entries, entry.codecId);
      // `encMs` is the average since the stream began: 12 seconds for 3000 frames give 4 ms. The
      // bit rates cover the last interval, with `dt` in seconds: 250000 bytes in 2 seconds are
      // 2000000 bits, divided by 2000, so 1000 kbit/s.
      return {
        rid: entry.rid,
        active: entry.active,
        w: entry.frameWidth,
        h: entry.frameHeight,
        fps: entry.framesPerSecond,
        capFps: entryOf(entries, entry.mediaSourceId)?.framesPerSecond,
        target: kbit(entry.targetBitrate),
        limit: entry.qualityLimitationReason,
        limitRes: entry.qualityLimitationResolutionChanges,
        encMs: per(entry.totalEncodeTime ?? 0, entry.framesEncoded ?? 0, 1000, 1),
        codec: codec && `${codec.mimeType} ${codec.sdpFmtpLine ?? ''}`.trim(),
        encoder: entry.encoderImplementation,
        ...(gained && {
          kbps: rounded((gained.bytes * 8) / (gained.dt * 1000)),
          pacerMs: per(gained.delay, gained.packets, 1000, 1),
          retx: gained.retx,
          retxKbps: rounded((gained.retxBytes * 8) / (gained.dt * 1000)),
          nack: gained.nack,
          pli: gained.pli,
          bwLimitedS: rounded(gained.bandwidth, 1),
          cpuLimitedS: rounded(gained.cpu, 1),
          ...(entry.kind === 'video' && { key: gained.key, huge: gained.huge }),
        }),
      };
    });
  // This is what the receiving side reports back. `lost` is a total since the beginning, while
  // `frac` is a share turned into percent: 0.025 becomes 2.5.
  const remote = entries
    .filter(({ type }) => type === 'remote-inbound-rtp')
    .map(({ packetsLost: lost, fractionLost, roundTripTime, jitter }) => ({
      lost,
      frac: fractionLost && rounded(fractionLost * 100, 1),
      rtt: ms(roundTripTime),
      jit: ms(jitter),
    }));
  return { layers, remote, path: selectedTransportPath(entries) };
}

async function inboundTrackStats(key: string, track: RemoteTrack, sample: Sample): Promise<Values | null> {
  const entries = await readStats(track);
  // One stream per received track is assumed: the first entry counts. Without one the record is
  // null.
  const entry = entries?.find(({ type }) => type === 'inbound-rtp');
  if (!entries || !entry) return null;
  const gained = sample(`${key}:in`, identityOf(track, entry), entry.timestamp, {
    bytes: entry.bytesReceived ?? 0,
    lost: entry.packetsLost ?? 0,
    packets: entry.packetsReceived ?? 0,
    delay: entry.jitterBufferDelay ?? 0,
    targetDelay: entry.jitterBufferTargetDelay ?? 0,
    emitted: entry.jitterBufferEmittedCount ?? 0,
    concealed: entry.concealedSamples ?? 0,
    silent: entry.silentConcealedSamples ?? 0,
    events: entry.concealmentEvents ?? 0,
    samples: entry.totalSamplesReceived ?? 0,
    removed: entry.removedSamplesForAcceleration ?? 0,
    inserted: entry.insertedSamplesForDeceleration ?? 0,
    frames: entry.framesReceived ?? 0,
    pauses: entry.pauseCount ?? 0,
    pauseTime: entry.totalPausesDuration ?? 0,
    freezes: entry.freezeCount ?? 0,
    freezeTime: entry.totalFreezesDuration ?? 0,
    dropped: entry.framesDropped ?? 0,
  });
  // `jbMs` divides the delay gained by the samples or frames given out in the same interval: 48
  // seconds over 960 give 50 ms. If nothing was given out, it is undefined.
  const common = {
    jit: ms(entry.jitter),
    path: selectedTransportPath(entries),
    ...(gained && {
      kbps: rounded((gained.bytes * 8) / (gained.dt * 1000)),
      lost: gained.lost,
      packets: gained.packets,
      jbMs: per(gained.delay, gained.emitted, 1000),
    }),
  };
  // Video ends here; what follows concerns sound. `fps` is the browser's own figure, `recvFps` is
  // counted: 60 frames in 2 seconds are 30.
  if (entry.kind === 'video') {
    const { frameWidth: w, frameHeight: h, framesPerSecond: fps, decoderImplementation: decoder } = entry;
    return {
      ...common,
      w,
      h,
      fps,
      decoder,
      ...(gained && {
        recvFps: rounded(gained.frames / gained.dt),
        pauses: gained.pauses,
        pauseS: rounded(gained.pauseTime, 1),
        freezes: gained.freezes,
        freezeS: rounded(gained.freezeTime, 1),
        dropped: gained.dropped,
      }),
    };
  }
  // Not every entry names its playout, so the first one in the report stands in for it.
  const playout = entryOf(entries, entry.playoutId) ?? entries.find(({ type }) => type === 'media-playout');
  // Sampled under its own key, with the identity and time of the playout entry, because its
  // counters run apart from those of the stream.
  const played =
    playout &&
    sample(`${key}:playout`, identityOf(track, playout), playout.timestamp, {
      events: playout.synthesizedSamplesEvents ?? 0,
      time: playout.synthesizedSamplesDuration ?? 0,
      delay: playout.totalPlayoutDelay ?? 0,
      samples: playout.totalSamplesCount ?? 0,
    });
  // Concealment during silence is subtracted, as nobody hears it: 4800 concealed with 3840 silent
  // leave 960, which is 1 % of 96000 samples. `accMs` turns removed samples into time: 480 of
  // 96000 in 2 seconds are 10 ms.
  return {
    ...common,
    ...(gained && {
      concPct: per(gained.concealed - gained.silent, gained.samples, 100, 1),
      concEv: gained.events,
      accMs: per(gained.removed, gained.samples, gained.dt * 1000),
      decMs: per(gained.inserted, gained.samples, gained.dt * 1000),
      jbTargetMs: per(gained.targetDelay, gained.emitted, 1000),
    }),
    ...(played && {
      synth: played.events,
      synthMs: ms(played.time),
      playoutMs: per(played.delay, played.samples, 1000),
    }),
  };
}

/** Which way the media takes. */
function selectedTransportPath(entries: StatsEntry[]): Values | undefined {
  const transport = entries.findLast(({ type }) => type === 'transport');
  const pair = entryOf(entries, transport?.selectedCandidatePairId);
  // Before a connection has chosen its pair there is no path to tell.
  if (!pair) return undefined;
  const local = entryOf(entries, pair.localCandidateId);
  const remote = entryOf(entries, pair.remoteCandidateId);
  // Leaves out what is missing, so a candidate without a relay protocol reads like 'host/udp', and
  // an unknown one is an empty string.
  const words = (...parts: (string | undefined)[]) => parts.filter(Boolean).join('/');
  return {
    rtt: ms(pair.currentRoundTripTime),
    outKbps: kbit(pair.availableOutgoingBitrate),
    inKbps: kbit(pair.availableIncomingBitrate),
    local: words(local?.candidateType, local?.protocol, local?.relayProtocol),
    remote: words(remote?.candidateType, remote?.protocol),
  };
}

/** Counters that some browsers have and the types don't know. */
type CountingTrack = MediaStreamTrack & {
  /**
   * All optional, since a browser may have none of them or only some.
   */
  stats?: { totalFrames?: number; deliveredFrames?: number; latency?: number };
};
type CountingContext = AudioContext & {
  playoutStats?: { fallbackFramesEvents?: number };
  playbackStats?: { underrunEvents?: number };
};

/** How the microphone's sound gets through this computer. */
export function micHealth(engine: VoiceEngine): Values | undefined {
  // The former frame counts are taken out here, before the field is overwritten below.
  const { mic, proc, captureCtx, prevMicFrames: before } = engine;
  if (!mic) return undefined;
  const raw = (mic['_mediaStreamTrack'] as CountingTrack).stats;
  const processed = (proc?.processedTrack as CountingTrack | undefined)?.stats;
  // Missing counters count as 0, so a stage without statistics shows 0 dropped from the second
  // call on.
  const now: MicFrames = {
    rawTotal: raw?.totalFrames ?? 0,
    rawDelivered: raw?.deliveredFrames ?? 0,
    procTotal: processed?.totalFrames ?? 0,
    procDelivered: processed?.deliveredFrames ?? 0,
  };
  engine.prevMicFrames = now;
  // Without an earlier sample the result is NaN, which `rounded` turns into undefined. So the
  // first call reports no drops, where it would otherwise give the total since the microphone was
  // opened.
  const gain = (name: keyof MicFrames) => now[name] - (before?.[name] ?? NaN);
  const playback = engine.playbackCtx as CountingContext | null;
  // Dropped frames are those produced but not delivered: 96000 more in total and 95520 more
  // delivered make 480. The latency of the track is already in milliseconds and is just rounded;
  // those of the audio contexts are in seconds and go through `ms`.
  return {
    rawDropped: rounded(gain('rawTotal') - gain('rawDelivered')),
    procDropped: rounded(gain('procTotal') - gain('procDelivered')),
    rawLatMs: rounded(raw?.latency),
    capRate: engine.capRate.sample(captureCtx, performance.now()),
    capBase: ms(captureCtx?.baseLatency),
    playBase: ms(playback?.baseLatency),
    playOut: ms(playback?.outputLatency ?? 0),
    glitches: playback?.playoutStats?.fallbackFramesEvents,
    voiceUnderruns: playback?.playbackStats?.underrunEvents,
    noise: proc?.noiseInUse,
  };
}
