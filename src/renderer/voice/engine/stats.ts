/** Measures, every few seconds, how voices and pictures travel, and says when a connection is unsteady. */
import type { Id } from '../../../domain/records.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import {
  EMPTY_VOICE_STATS,
  isEffectivelyDeafened,
  isEffectivelyMuted,
  NO_JITTER,
  type VideoStreamStats,
  type VoiceStats,
  voiceSessionStore,
} from '../../core/voice/index.ts';
import { presetCodec } from '../share-settings.ts';
import { Track, type VoiceRoom } from './media-room.ts';
import { micBitrate } from './mic-options.ts';
import { playerKey } from './playback.ts';
import { entryOf, readStats, type StatsEntry, streamIdOf } from './stats-entries.ts';
import { forgetRecords, micHealth, rawRoomStats } from './stats-records.ts';
import { isActiveStream, jitterMs, type ReceiveReading, type VideoReading } from './stats-samplers.ts';
import type { VoiceEngine } from './voice-engine.ts';

const PERIOD_MS = 4000;
/** While all is well, so rarely everything is written down. */
const RECORD_EVERY = 3;
/** bit/s. Less is a picture that stands still. */
const IDLE_BELOW = 30_000;

const session = () => voiceSessionStore.getState();

/**
 * Measures the room the engine is in at this moment; without one, only an older timer is cleared.
 * Readings from before are kept, as only `stopStats` drops them.
 */
export function startStats(engine: VoiceEngine): void {
  const { room } = engine;
  clearTimeout(engine.statsTimer);
  engine.statsTick = 0;
  // A round that is awaiting its reports has no timer left to clear. It compares this number when
  // it ends, and sets no new timer if a start or stop has come in between.
  engine.statsGen += 1;
  const { statsGen } = engine;
  if (!room) return;
  // Each timer is set only when the round before has ended, so two rounds of one chain cannot
  // overlap and mix up the last readings. A failed round is written down and the chain goes on.
  const measureLater = () => {
    engine.statsTimer = setTimeout(async () => {
      await collectStats(engine, room).catch((error: unknown) => diagEvent('stats.failed', { error }));
      if (engine.statsGen === statsGen && engine.room === room) measureLater();
    }, PERIOD_MS);
  };
  measureLater();
}

/** Ends the measuring and forgets every reading. */
export function stopStats(engine: VoiceEngine): void {
  engine.statsGen += 1;
  clearTimeout(engine.statsTimer);
  engine.prevRecv.clear();
  engine.netWatch.clear();
  engine.sendLoss.clear();
  engine.prevSend = null;
  engine.prevVideo.clear();
  engine.prevMicFrames = null;
  engine.capRate.reset();
  forgetRecords();
  // The figures in `stats` and `shareStats` stay as last measured; only the marks and the warning
  // are taken back.
  session().set({ jittery: NO_JITTER, netWarn: null });
}

/**
 * One round: microphone, voices and pictures are measured side by side, then judged and published
 * in a single `set`. `netWatch` and `sendLoss` count rounds and not seconds, so calling this more
 * often would make them flag and recover sooner.
 */
export async function collectStats(engine: VoiceEngine, room: VoiceRoom): Promise<void> {
  const isStale = () => engine.room !== room;
  const [sent, received, shareStats] = await Promise.all([
    measureMic(engine),
    measureReceived(engine, room, isStale),
    collectVideoStats(engine, room, isStale),
  ]);
  // The room may have been left while the reports were awaited, and its figures must not reach the
  // session.
  if (isStale()) return;
  const isSendUnsteady = sent.isSending && engine.netWatch.sample('me', sent.stats.sendJitter ?? null, true);

  // Silence tells nothing about the line, so it must not add to the calm rounds that lift the
  // lower bitrate.
  if (sent.isSending) engine.sendLoss.sample(sent.stats.loss ?? 0);
  // Comes after the loss was sampled, since that can change the bitrate wanted. The queued call
  // asks for it again, so it applies what is right when it runs.
  if (engine.mic && micBitrate(engine) !== engine.micKbps) {
    engine.queueSettings('voice.bitrate-failed', () => engine.applyBitrate(micBitrate(engine)));
  }

  // The comparisons after the `set` below need the warning and the marks as they were before it.
  const before = session();
  const { ids, warn } = netWarning(isSendUnsteady, received.voices);
  // Equal length and every id present mean the same people. The old object is then kept, so its
  // identity changes only when its content does.
  const isSame = ids.length === Object.keys(before.jittery).length && ids.every((id) => before.jittery[id]);
  const jittery = isSame
    ? before.jittery
    : ids.length > 0
      ? Object.fromEntries(ids.map((id) => [id, true as const]))
      : NO_JITTER;
  // What could not be measured this time falls back to the empty value instead of keeping the
  // number of the round before.
  const stats: VoiceStats = { ...EMPTY_VOICE_STATS, ...sent.stats, ...received.stats };
  before.set({ stats, shareStats, jittery, netWarn: warn });
  // Announced when a warning appears or turns from one direction to the other, not while it lasts.
  // Its end is only written down.
  if (warn && warn !== before.netWarn) engine.announceNetWarn(warn);
  if (warn !== before.netWarn || !isSame) {
    diagEvent('net.jitter', { warn, jittery: ids.map((id) => id.slice(0, 8)) });
  }

  const isTroubled =
    (stats.loss ?? 0) > 1 ||
    (stats.concealed ?? 0) > 1 ||
    Object.values(shareStats).some(({ limit }) => limit !== undefined);
  // The counter moves only in rounds without trouble: of those the first, fourth and seventh are
  // recorded, while a troubled round is recorded every time.
  if (!isTroubled && engine.statsTick++ % RECORD_EVERY !== 0) return;
  const raw = await rawRoomStats(room);
  if (!isStale()) diagEvent('stats', { ui: stats, mic: micHealth(engine), raw });
}

/** How my voice goes out. */
async function measureMic(engine: VoiceEngine): Promise<{ stats: Partial<VoiceStats>; isSending: boolean }> {
  // Held on to so that a microphone exchanged during the await is noticed. Its entries are then
  // dropped before they can replace `prevSend`.
  const { mic } = engine;
  const entries = await readStats(mic ?? undefined);
  const out = entries?.find(({ type, kind }) => type === 'outbound-rtp' && kind === 'audio');
  if (!entries || !out || engine.mic !== mic) return { stats: {}, isSending: false };
  // Loss, jitter and round trip are what the receiving end reports about my stream. The two
  // entries are linked by `remoteId` or, failing that, by `localId` from the other side.
  const remote =
    entryOf(entries, out.remoteId) ??
    entries.find(({ type, localId }) => type === 'remote-inbound-rtp' && localId === out.id);
  const codec = entryOf(entries, out.codecId)?.mimeType;
  const maxBitrate = mic?.sender?.getParameters().encodings?.[0]?.maxBitrate;
  const stats: Partial<VoiceStats> = {
    codecTarget: maxBitrate === undefined ? null : Math.round(maxBitrate / 1000),
    red: codec === undefined ? null : codec.toLowerCase() === 'audio/red',
    rtt: remote?.roundTripTime === undefined ? null : Math.round(remote.roundTripTime * 1000),
  };

  const before = engine.prevSend;
  const now = {
    streamId: streamIdOf(out),
    sent: out.packetsSent ?? 0,
    lost: remote?.packetsLost ?? 0,
    bytes: out.bytesSent ?? 0,
    ts: out.timestamp,
  };
  // Kept even if it cannot be compared, so that a new stream or a counter that began anew is the
  // base for the next round.
  engine.prevSend = now;
  const isComparable =
    before?.streamId === now.streamId && now.sent >= before.sent && now.bytes >= before.bytes;
  if (!isComparable) return { stats, isSending: false };
  const packets = now.sent - before.sent;
  // The count of lost packets can fall when some arrive late, and that must not become a negative
  // loss.
  const lost = Math.max(0, now.lost - before.lost);
  const bytes = now.bytes - before.bytes;
  const seconds = (now.ts - before.ts) / 1000;
  // With 100 sent and 5 lost this is 5 / 105, about 4.8 percent. Where nothing was sent or lost it
  // is 0 and not unknown.
  stats.loss = packets + lost > 0 ? (lost / (packets + lost)) * 100 : 0;
  if (seconds > 0) stats.bitrate = Math.round((bytes * 8) / seconds / 1000);
  const isSending = isActiveStream(bytes, packets, seconds) && !isEffectivelyMuted(session());
  const jitter = jitterMs(remote?.jitter);
  if (isSending && jitter !== null) stats.sendJitter = Math.round(jitter);
  return { stats, isSending };
}

interface Voice {
  id: Id;
  flagged: boolean;
  active: boolean;
}

/** How everybody else's sound comes in: the worst of it, and who is how. */
async function measureReceived(
  { prevRecv, netWatch }: VoiceEngine,
  room: VoiceRoom,
  isStale: () => boolean,
): Promise<{ stats: Partial<VoiceStats>; voices: Voice[] }> {
  // Forgetting the readings makes the first round after deafening a new base, so no rate spans the
  // time in between.
  if (isEffectivelyDeafened(session())) {
    prevRecv.clear();
    return { stats: {}, voices: [] };
  }
  const tracks = [...room.remoteParticipants.values()].flatMap(({ identity, audioTrackPublications }) =>
    [...audioTrackPublications.values()].flatMap(({ source, track }) =>
      track ? [{ identity, source, track }] : [],
    ),
  );
  // The reports keep the order of `tracks`, which is what pairs them by index below.
  const reports = await Promise.all(tracks.map(({ track }) => readStats(track)));
  const worst: Partial<Record<'jitter' | 'bufferDelay' | 'concealed', number>> = {};
  const voices: Voice[] = [];
  // Checked before the samplers are touched, or readings of a room that has gone would be put back
  // after `stopStats` emptied them.
  if (isStale()) return { stats: {}, voices };
  for (const [i, { identity, source, track }] of tracks.entries()) {
    const reading = audioReceiveStats(reports[i] ?? []);
    if (!reading) continue;
    const sample = prevRecv.sample(playerKey(identity, source), track.mediaStreamTrack.id, reading);
    // Each figure is the worst on its own, so the three may come from different people. A `null`
    // leaves the worst as it is.
    for (const name of ['jitter', 'bufferDelay', 'concealed'] as const) {
      const value = sample[name];
      if (value !== null) worst[name] = Math.max(worst[name] ?? 0, value);
    }
    // Other sounds count towards the worst figures above, but only a microphone decides whether
    // somebody is marked as unsteady.
    if (source !== Track.Source.Microphone) continue;
    const flagged = netWatch.sample(identity, sample.jitter, sample.active);
    voices.push({ id: identity, flagged, active: sample.active });
  }
  const rounded = (value: number | undefined) => (value === undefined ? null : Math.round(value));
  return {
    stats: {
      concealed: worst.concealed ?? null,
      jitter: rounded(worst.jitter),
      bufferDelay: rounded(worst.bufferDelay),
    },
    voices,
  };
}

/**
 * Counters that are missing become 0, but `jitter` and `jbDelay` stay undefined, so that an
 * unknown time is not shown as a perfect one.
 */
function audioReceiveStats(entries: StatsEntry[]): ReceiveReading | null {
  const entry = entries.find(({ type, kind }) => type === 'inbound-rtp' && kind === 'audio');
  return (
    (entry && {
      streamId: streamIdOf(entry),
      timestamp: entry.timestamp,
      bytes: entry.bytesReceived ?? 0,
      packets: entry.packetsReceived ?? 0,
      lost: entry.packetsLost ?? 0,
      duration: entry.totalSamplesDuration ?? 0,
      concealed: entry.concealedSamples ?? 0,
      silent: entry.silentConcealedSamples ?? 0,
      jitter: entry.jitter,
      jbDelay: entry.jitterBufferDelay,
      jbEmitted: entry.jitterBufferEmittedCount ?? 0,
    }) ??
    null
  );
}

/** When everybody's sound is unsteady, it is my connection and not theirs. */
export function netWarning(
  isSendUnsteady: boolean,
  voices: Voice[],
): { ids: Id[]; warn: 'up' | 'down' | null } {
  const active = voices.filter((voice) => voice.active);
  const flagged = active.filter((voice) => voice.flagged);
  // With a single speaker it cannot be told whose connection is at fault, so it takes two. If all
  // of them are flagged nobody is named, even where `up` takes the place of `down`.
  const isAll = active.length >= 2 && flagged.length === active.length;
  return {
    ids: isAll ? [] : flagged.map(({ id }) => id),
    warn: isSendUnsteady ? 'up' : isAll ? 'down' : null,
  };
}

type Picture = Omit<VideoReading, 't'> & Pick<VideoStreamStats, 'width' | 'height' | 'codec' | 'limit'>;

/** Of my own share and of those that I watch. */
async function collectVideoStats(
  engine: VoiceEngine,
  room: VoiceRoom,
  isStale: () => boolean,
): Promise<Record<Id, VideoStreamStats>> {
  const me = room.localParticipant.identity;
  const ids = Object.keys(session().videoTracks);
  const pictures = await Promise.all(
    ids.map((id) => (id === me ? ownPicture(engine, room) : receivedPicture(room, id))),
  );
  const all: Record<Id, VideoStreamStats> = {};
  if (isStale()) return all;
  for (const [i, id] of ids.entries()) {
    const picture = pictures[i];
    // It may have ended while it was being measured.
    if (!picture || !session().videoTracks[id]) continue;
    const { streamId, bytes, frames, ...shown } = picture;
    // Timed by the page's own clock once all reports are in, not by the timestamps inside them.
    const now = { streamId, bytes, frames, t: performance.now() };
    const before = engine.prevVideo.get(id);
    engine.prevVideo.set(id, now);
    // The new reading is already stored, so a changed stream or a fallen counter costs one round
    // without figures and then serves as the base.
    if (before?.streamId !== streamId || bytes < before.bytes || frames < before.frames || now.t <= before.t)
      continue;
    const seconds = (now.t - before.t) / 1000;
    // 400 000 bytes in four seconds are 800 000 bit/s, shown as 800 kbps.
    const bitrate = ((bytes - before.bytes) * 8) / seconds;
    all[id] = {
      ...shown,
      fps: Math.round((frames - before.frames) / seconds),
      kbps: Math.round(bitrate / 1000),
      idle: bitrate < IDLE_BELOW,
    };
  }
  return all;
}

async function ownPicture(engine: VoiceEngine, room: VoiceRoom): Promise<Picture | null> {
  const track = room.localParticipant.getTrackPublication(Track.Source.ScreenShare)?.videoTrack;
  const { sharing } = session();
  if (!track || !sharing) return null;
  // A failed look counts as no layers: the size then comes from the capture settings, and the
  // changed `streamId` keeps its zero bytes from being compared.
  const layers = await track.getSenderStats().catch(() => []);
  // The largest comes first.
  const [top] = layers;
  const captured = track.mediaStreamTrack.getSettings();
  // A step taken by our own governor is shown as `bandwidth`, whatever reason the browser gives.
  const isHeldDown = (engine.shareGov?.applied ?? 0) > 0;
  const reason = isHeldDown ? 'bandwidth' : top?.qualityLimitationReason;
  // Sorted, so that the order of the layers does not matter. A layer that comes or goes changes
  // the id, as the sum of bytes would otherwise jump.
  const streams = layers.map(({ streamId }) => streamId).sort();
  return {
    streamId: [track.mediaStreamTrack.id, ...streams].join(),
    bytes: layers.reduce((sum, { bytesSent = 0 }) => sum + bytesSent, 0),
    frames: top?.framesSent ?? 0,
    width: top?.frameWidth ?? captured.width ?? 0,
    height: (top?.frameWidth ? top.frameHeight : captured.height) ?? 0,
    codec: sharing.inVp8 ? 'VP8' : presetCodec(sharing.preset).toUpperCase(),
    ...limitOf(reason),
  };
}

async function receivedPicture(room: VoiceRoom, id: Id): Promise<Picture | null> {
  const track = room.remoteParticipants.get(id)?.getTrackPublication(Track.Source.ScreenShare)?.track;
  const entries = await readStats(track);
  const entry = entries?.find(({ type, kind }) => type === 'inbound-rtp' && kind === 'video');
  if (!track || !entries || !entry) return null;
  // `video/VP8` is shown as `VP8`; an unknown codec becomes an empty text.
  const mimeType = entryOf(entries, entry.codecId)?.mimeType ?? '';
  return {
    streamId: `${track.mediaStreamTrack.id},${streamIdOf(entry)}`,
    bytes: entry.bytesReceived ?? 0,
    frames: entry.framesDecoded ?? 0,
    width: entry.frameWidth ?? 0,
    height: entry.frameHeight ?? 0,
    codec: mimeType.split('/').at(-1)!.toUpperCase(),
  };
}

/**
 * Gives an empty object and not an undefined `limit`, so that the property is absent when nothing
 * holds the picture back.
 */
const limitOf = (reason: string | undefined): Pick<VideoStreamStats, 'limit'> =>
  reason && reason !== 'none' ? { limit: reason } : {};
