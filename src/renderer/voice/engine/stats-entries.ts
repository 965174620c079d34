/** Statistics reports of the browser, with the fields that are read here. What a browser doesn't count is missing. */

type Numbers = Partial<
  Record<
    | 'availableIncomingBitrate'
    | 'availableOutgoingBitrate'
    | 'bytesReceived'
    | 'bytesSent'
    | 'concealedSamples'
    | 'concealmentEvents'
    | 'currentRoundTripTime'
    | 'fractionLost'
    | 'frameHeight'
    | 'frameWidth'
    | 'framesDecoded'
    | 'framesDropped'
    | 'framesEncoded'
    | 'framesPerSecond'
    | 'framesReceived'
    | 'freezeCount'
    | 'hugeFramesSent'
    | 'insertedSamplesForDeceleration'
    | 'jitter'
    | 'jitterBufferDelay'
    | 'jitterBufferEmittedCount'
    | 'jitterBufferTargetDelay'
    | 'keyFramesEncoded'
    | 'nackCount'
    | 'packetsLost'
    | 'packetsReceived'
    | 'packetsSent'
    | 'pauseCount'
    | 'pliCount'
    | 'qualityLimitationResolutionChanges'
    | 'removedSamplesForAcceleration'
    | 'retransmittedBytesSent'
    | 'retransmittedPacketsSent'
    | 'roundTripTime'
    | 'silentConcealedSamples'
    | 'synthesizedSamplesDuration'
    | 'synthesizedSamplesEvents'
    | 'targetBitrate'
    | 'totalEncodeTime'
    | 'totalFreezesDuration'
    | 'totalPacketSendDelay'
    | 'totalPausesDuration'
    | 'totalPlayoutDelay'
    | 'totalSamplesCount'
    | 'totalSamplesDuration'
    | 'totalSamplesReceived',
    number
  >
>;

/**
 * The fields ending in `Id` mostly name another entry of the same report, for example `codecId` or
 * `mediaSourceId`. `entryOf` finds it.
 */
type Texts = Partial<
  Record<
    | 'candidateType'
    | 'codecId'
    | 'decoderImplementation'
    | 'encoderImplementation'
    | 'kind'
    | 'localCandidateId'
    | 'localId'
    | 'mediaSourceId'
    | 'mimeType'
    | 'playoutId'
    | 'protocol'
    | 'qualityLimitationReason'
    | 'relayProtocol'
    | 'remoteCandidateId'
    | 'remoteId'
    | 'rid'
    | 'sdpFmtpLine'
    | 'selectedCandidatePairId',
    string
  >
>;

/**
 * One shape for all kinds of entries, told apart by `type`. A field that belongs to another kind
 * is simply undefined.
 */
export interface StatsEntry extends Numbers, Texts {
  id: string;
  type: string;
  /**
   * Milliseconds, as in the browser's reports, while durations and delays in the entries are
   * seconds.
   */
  timestamp: number;
  ssrc?: number;
  active?: boolean;
  /**
   * Seconds spent under each limitation, by reason, such as `cpu` or `bandwidth`.
   */
  qualityLimitationDurations?: Record<string, number>;
}

/**
 * Asks for no more than this one method, so local and remote tracks both fit.
 */
export interface Measured {
  getRTCStatsReport(): Promise<RTCStatsReport | undefined>;
}

/** Null: they can't be had now. */
export const readStats = async (track: Measured | undefined): Promise<StatsEntry[] | null> => {
  // No track, a failed request and a missing report all end as null. A report without entries
  // gives an empty list, which is not the same.
  const report = await track?.getRTCStatsReport().catch(() => undefined);
  return report ? [...report.values()] : null;
};

/**
 * Undefined also when the id is given but the report has no such entry.
 */
export const entryOf = (entries: StatsEntry[], id: string | undefined): StatsEntry | undefined =>
  id === undefined ? undefined : entries.find((entry) => entry.id === id);

/** What tells one stream from the next. */
export const streamIdOf = ({ id, ssrc }: StatsEntry): string => `${id}:${ssrc}`;
