/** What the browser is told about every picture that is sent: the codec, and what to start with. */
import { diagEvent } from '../../core/diagnostics.ts';

/** kbit/s */
export interface BitrateHints {
  min: number;
  /**
   * Leave out a hint that isn't wanted: a key that is present is written into the SDP, even if its
   * value is undefined.
   */
  start?: number;
  max?: number;
}

/** The profile that graphics cards encode, and the one that only the processor does. */
const HARDWARE_PROFILE = 'profile-level-id=42001f';
const SOFTWARE_PROFILE = 'profile-level-id=42e01f';
/**
 * Used both to write the hints and to recognise older ones that have to go.
 */
const HINT_KEYS = {
  min: 'x-google-min-bitrate',
  start: 'x-google-start-bitrate',
  max: 'x-google-max-bitrate',
};
/** They only repair what others carry. */
const REPAIR_CODECS = ['rtx', 'red', 'ulpfec', 'flexfec-03'];

/**
 * Read whenever an answer arrives, so hints have to be set before the negotiation they are meant
 * for.
 */
let hintsInForce: BitrateHints | null = null;
/**
 * Starts as true and is reset with each new set of hints, so that one diagnostic is written per
 * set and not one per answer.
 */
let isHintUseRecorded = true;

/** Null: no share runs. */
export function setShareBitrateHints(hints: BitrateHints | null): void {
  hintsInForce = hints;
  isHintUseRecorded = false;
}

/**
 * Wraps addTransceiver on the prototype, so it affects transceivers added after this call. The
 * order is worked out once; where there is none, the browser's own method stays untouched.
 */
export function preferH264Codecs(): void {
  const skip = (reason: string) => diagEvent('h264.skip', { reason });
  const capabilities =
    'RTCRtpTransceiver' in window && 'setCodecPreferences' in RTCRtpTransceiver.prototype
      ? RTCRtpSender.getCapabilities?.('video')
      : null;
  if (!capabilities) return skip('setCodecPreferences yok');
  const order = codecOrder(capabilities.codecs);
  if (!order) return skip('donanım profili yok');

  let hasFailed = false;
  const { addTransceiver } = RTCPeerConnection.prototype;
  RTCPeerConnection.prototype.addTransceiver = function (track, init) {
    const transceiver = addTransceiver.call(this, track, init);
    const kind = typeof track === 'string' ? track : track.kind;
    // A transceiver that only receives keeps the browser's full list, since the order leaves
    // codecs out that others may send.
    if (kind !== 'video' || transceiver.direction === 'recvonly') return transceiver;
    try {
      transceiver.setCodecPreferences(order);
    } catch (error) {
      // The transceiver is still returned and works with the browser's own order; only the first
      // failure is logged.
      if (!hasFailed) diagEvent('h264.prefs-failed', { error });
      hasFailed = true;
    }
    return transceiver;
  };
}

/** Null where the graphics card has nothing to offer. */
export function codecOrder(codecs: RTCRtpCodec[]): RTCRtpCodec[] | null {
  const has = ({ sdpFmtpLine = '' }: RTCRtpCodec, parameter: string) =>
    sdpFmtpLine.toLowerCase().includes(parameter);
  const preferred = codecs.filter(
    (codec) => codec.mimeType.toLowerCase() === 'video/h264' && has(codec, HARDWARE_PROFILE),
  );
  // Profiles with packetization-mode=1 lead and decide whether there is an order at all; the same
  // profile without it follows, then the other codecs in the order they came.
  const packetized = preferred.filter((codec) => has(codec, 'packetization-mode=1'));
  if (packetized.length === 0) return null;
  const others = codecs.filter((codec) => !preferred.includes(codec) && !has(codec, SOFTWARE_PROFILE));
  return [...packetized, ...preferred.filter((codec) => !packetized.includes(codec)), ...others];
}

/**
 * Wraps setRemoteDescription so that the hints are added to an answer before the browser reads it.
 * Offers, and answers while no hints are set, are passed on as they came.
 */
export function installSdpBitratePatch(): void {
  if (!('RTCPeerConnection' in window)) return;
  const setRemoteDescription: (
    this: RTCPeerConnection,
    description: RTCSessionDescriptionInit,
  ) => Promise<void> = RTCPeerConnection.prototype.setRemoteDescription;
  RTCPeerConnection.prototype.setRemoteDescription = function (description: RTCSessionDescriptionInit) {
    if (!hintsInForce || description.type !== 'answer' || !description.sdp) {
      return setRemoteDescription.call(this, description);
    }
    const sdp = mungeVideoBitrateHints(description.sdp, hintsInForce);
    if (!isHintUseRecorded) {
      // An unchanged text means that no video payload took the hints.
      diagEvent(sdp === description.sdp ? 'bwe.no-change' : 'bwe.applied', { ...hintsInForce });
      isHintUseRecorded = true;
    }
    return setRemoteDescription.call(this, { type: 'answer', sdp });
  };
}

export const mungeVideoBitrateHints = (sdp: string, given: BitrateHints): string => {
  const hints = Object.entries(given).map(
    ([name, kbps]) => `${HINT_KEYS[name as keyof BitrateHints]}=${kbps}`,
  );
  // The lookahead splits in front of each m= line without consuming it, so joining the pieces
  // gives back the same text. The first piece is the session part.
  const sections = sdp.split(/^(?=m=)/m);
  return sections
    .map((section) => (section.startsWith('m=video') ? withHints(section, hints) : section))
    .join('');
};

/**
 * Works in two passes. The first collects the payloads that carry pictures and extends their fmtp
 * lines; the second adds an fmtp line after the rtpmap of those that had none, which is known only
 * once the whole section has been read.
 */
function withHints(section: string, hints: string[]): string {
  const pictures = new Set<string>();
  const described = new Set<string>();
  const lines = section.split('\r\n').map((line) => {
    const [, payload, codec] = /^a=rtpmap:(\d+) ([^/]+)/.exec(line) ?? [];
    if (payload && codec && !REPAIR_CODECS.includes(codec.toLowerCase())) pictures.add(payload);
    const [, format, parameters] = /^a=fmtp:(\d+) (.*)$/.exec(line) ?? [];
    // A payload is known from its rtpmap line, which has to come before its fmtp line.
    if (!format || parameters === undefined || !pictures.has(format)) return line;
    described.add(format);
    // Older hints are removed so that none appears twice: 'x-google-start-bitrate=1;max-fr=30'
    // keeps 'max-fr=30', and the new ones follow it.
    const kept = parameters
      .split(';')
      .filter((entry) => !Object.values(HINT_KEYS).includes(entry.split('=')[0]!.trim()));
    return `a=fmtp:${format} ${[...kept, ...hints].join(';')}`;
  });
  return lines
    .flatMap((line) => {
      const payload = /^a=rtpmap:(\d+) /.exec(line)?.[1];
      const lacksFormat = payload && pictures.has(payload) && !described.has(payload);
      return lacksFormat ? [line, `a=fmtp:${payload} ${hints.join(';')}`] : [line];
    })
    .join('\r\n');
}
