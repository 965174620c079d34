/**
 * The one UDP port through which all calls go, and behind it a protected way to each page: the page finds the port
 * (ICE), proves who it is (DTLS), and from then on its packets are sealed (SRTP).
 */
import {
  X509Certificate,
  createCipheriv,
  createDecipheriv,
  createSecretKey,
  randomBytes,
  verify,
  type KeyObject,
} from 'node:crypto';
import { createSocket, type RemoteInfo, type Socket } from 'node:dgram';
import { once } from 'node:events';
import { DtlsServer, RTCDtlsTransport, SrtcpSession, SrtpSession, type RTCCertificate } from 'werift';
import { steadyClock } from '../core/steady-clock.ts';
import {
  isSignedWith,
  readBindingRequest,
  readRtp,
  writeBindingAnswer,
  writeRtpHeader,
  type RtpHeader,
} from './packets.ts';
import { Pace } from './pace.ts';

/** What a page sends, opened. A fault in these ends nothing but the packet. */
interface LinkHandlers {
  /** The highest index so far of a stream that is known. */
  highest: (ssrc: number) => number | undefined;
  /** The index is the sequence number with its overflows counted in. */
  media: (packet: Buffer, header: RtpHeader, payload: Buffer, index: number) => void;
  report: (packet: Buffer) => void;
}

export class MediaPort {
  readonly port: number;
  readonly fingerprint: string;
  readonly #certificate: RTCCertificate;
  readonly #socket: Socket;
  readonly #byName = new Map<string, Link>();
  readonly #byAddress = new Map<string, Link>();

  private constructor(socket: Socket, certificate: RTCCertificate) {
    this.#socket = socket;
    this.port = socket.address().port;
    this.#certificate = certificate;
    this.fingerprint = new X509Certificate(certificate.certPem).fingerprint256;
    socket.on('message', (packet, from) => this.#receive(packet, from));
    // A page that is gone can't be reached: nobody needs to know.
    socket.on('error', () => {});
  }

  /** Takes this port, or any free one when it is taken. */
  static async open(wanted: number): Promise<MediaPort> {
    const certificate = await RTCDtlsTransport.SetupCertificate();
    const socket = await bind(wanted).catch(() => bind(0));
    return new MediaPort(socket, certificate);
  }

  close(): void {
    this.#socket.close();
  }

  link(handlers: LinkHandlers): Link {
    return new Link(handlers, this.#certificate, {
      named: (name, link) => this.#byName.set(name, link),
      found: (address, link) => this.#byAddress.set(address, link),
      forget: (name) => this.#byName.delete(name),
      lost: (address) => this.#byAddress.delete(address),
      send: (packet, { port, address }) => this.#socket.send(packet, port, address),
    });
  }

  #receive(packet: Buffer, from: RemoteInfo): void {
    // Nothing can be sent back to port 0, and trying it would end the round of whatever goes to everybody.
    if (packet.length > LARGEST_PACKET || !from.port) return;
    try {
      const request = packet[0]! < 4 && readBindingRequest(packet);
      if (request) this.#byName.get(request.username)?.find(packet, request, from);
      else this.#byAddress.get(addressOf(from))?.receive(packet);
    } catch {
      // Whatever it was, no page sends that.
    }
  }
}

const ignore = (): void => {};

const addressOf = ({ address, port }: Place): string => `${address} ${port}`;

async function bind(port: number): Promise<Socket> {
  const socket = createSocket({
    type: 'udp4',
    recvBufferSize: 4 << 20,
    sendBufferSize: 4 << 20,
    // Addresses come as numbers: looking them up would cost a turn of the event loop for each packet.
    lookup: (address, _options, done) => done(null, address, 4),
  });
  const isListening = once(socket, 'listening');
  socket.bind(port);
  await isListening;
  return socket;
}

type Place = Pick<RemoteInfo, 'address' | 'port'>;

interface Port {
  named: (name: string, link: Link) => void;
  forget: (name: string) => void;
  found: (address: string, link: Link) => void;
  lost: (address: string) => void;
  send: (packet: Buffer, to: Place) => void;
}

/** What the server tells a page so that it can ask for its link. */
export interface Credentials {
  name: string;
  password: string;
}

const SEAL = 'aes-128-gcm';
const SEAL_BYTES = 16;
const HEADER_BYTES = 12;
const EXTENSION_BYTES = 8;
/** Handshakes go where the page was found: their own idea of an address isn't used. */
const NOWHERE = { address: '', family: '', port: 0 };
/** More than any handshake needs, even one whose packets are lost again and again. */
const MOST_HANDSHAKE_PACKETS = 200;
/** Networks carry no larger ones whole, and pages keep below. */
const LARGEST_PACKET = 1500;
/** In a second; the sharpest share and a camera take half of them. All pages share one port and its queue. */
const MOST_PACKETS = 8000;
const MOST_REPORTS = 500;

interface Keys {
  sealing: KeyObject;
  sealingSalt: Buffer;
  opening: KeyObject;
  openingSalt: Buffer;
  reports: SrtcpSession;
}

/** The way to one page. */
export class Link {
  credentials: Credentials;
  lastHeard = steadyClock.now();
  readonly #handlers: LinkHandlers;
  readonly #certificate: RTCCertificate;
  readonly #port: Port;
  /** A page that looks for a new way goes on using the old one until it has found it. */
  #known: Credentials[] = [];
  #pageName = '';
  #fingerprint = '';
  #place: Place | undefined;
  #dtls: DtlsServer | undefined;
  #handshakePackets = 0;
  #keys: Keys | undefined;
  readonly #nonce = Buffer.alloc(12);
  readonly #media = new Pace(MOST_PACKETS);
  readonly #reports = new Pace(MOST_REPORTS);

  constructor(handlers: LinkHandlers, certificate: RTCCertificate, port: Port) {
    this.#handlers = handlers;
    this.#certificate = certificate;
    this.#port = port;
    this.credentials = this.#newCredentials();
  }

  get isConnected(): boolean {
    return this.#keys !== undefined;
  }

  /** Takes over what the page's offer says about itself; a new name asks for new credentials. */
  meet(pageName: string, fingerprint: string): void {
    this.#fingerprint ||= fingerprint.toUpperCase();
    if (this.#pageName && this.#pageName !== pageName) this.credentials = this.#newCredentials();
    this.#pageName = pageName;
  }

  #newCredentials(): Credentials {
    const credentials = { name: randomBytes(6).toString('hex'), password: randomBytes(16).toString('hex') };
    this.#known.push(credentials);
    if (this.#known.length > 3) this.#port.forget(this.#known.shift()!.name);
    this.#port.named(credentials.name, this);
    return credentials;
  }

  /** The page has asked whether it can be heard; from where it asks is where it is reached. */
  find(packet: Buffer, request: NonNullable<ReturnType<typeof readBindingRequest>>, from: Place): void {
    const known = this.#known.find(({ name }) => name === request.username);
    if (!known || !isSignedWith(request, known.password)) return;
    this.lastHeard = steadyClock.now();
    if (!this.#place || request.isChosen) this.#moveTo({ address: from.address, port: from.port });
    this.#port.send(writeBindingAnswer(packet, from.address, from.port, known.password), from);
  }

  #moveTo(place: Place): void {
    if (this.#place && addressOf(this.#place) === addressOf(place)) return;
    if (this.#place) this.#port.lost(addressOf(this.#place));
    this.#place = place;
    this.#port.found(addressOf(place), this);
  }

  receive(packet: Buffer): void {
    const first = packet[0]!;
    if (first >= 20 && first < 64) return this.#negotiate(packet);
    if (first < 128 || !this.#keys) return;
    // Both kinds share the port; reports have types that no payload uses.
    const isReport = packet[1]! >= 192 && packet[1]! < 224;
    if (!(isReport ? this.#reports : this.#media).takes(performance.now())) return;
    this.lastHeard = steadyClock.now();
    if (isReport) this.#handlers.report(this.#keys.reports.decrypt(packet));
    else this.#open(packet, this.#keys);
  }

  #negotiate(packet: Buffer): void {
    if (++this.#handshakePackets > MOST_HANDSHAKE_PACKETS) return;
    this.#dtls ??= this.#startHandshake();
    this.#dtls.transport.socket.onData(packet, ['', 0]);
  }

  #startHandshake(): DtlsServer {
    const { certPem, privateKey, signatureHash } = this.#certificate;
    const dtls = new DtlsServer({
      cert: certPem,
      key: privateKey,
      signatureHash,
      srtpProfiles: [7],
      extendedMasterSecret: true,
      certificateRequest: true,
      transport: {
        type: 'udp',
        address: NOWHERE,
        closed: false,
        onData: ignore,
        close: async () => {},
        send: async (packet) => this.#send(packet),
      },
    });
    dtls.onConnect.once(() => {
      if (isWhoItSays(dtls, this.#fingerprint)) this.#keys = readKeys(dtls);
    });
    return dtls;
  }

  #open(packet: Buffer, { opening, openingSalt }: Keys): void {
    const header = readRtp(packet);
    const end = packet.length - SEAL_BYTES;
    if (!header || end < header.payload) return;
    const index = nearestIndex(header.sequence, this.#handlers.highest(header.ssrc));
    const decipher = createDecipheriv(SEAL, opening, this.#nonceFor(openingSalt, header.ssrc, index));
    decipher.setAAD(packet.subarray(0, header.payload));
    decipher.setAuthTag(packet.subarray(end));
    const payload = decipher.update(packet.subarray(header.payload, end));
    decipher.final();
    this.#handlers.media(packet, header, payload, index);
  }

  /** Seals a packet for this page, which must be connected; sending it is another step, so that it can be sent again. */
  seal(
    marker: boolean,
    payloadType: number,
    index: number,
    timestamp: number,
    ssrc: number,
    payload: Buffer,
    extension = 0,
  ): Buffer {
    const { sealing, sealingSalt } = this.#keys!;
    const header = extension ? HEADER_BYTES + EXTENSION_BYTES : HEADER_BYTES;
    const packet = Buffer.allocUnsafe(header + payload.length + SEAL_BYTES);
    writeRtpHeader(packet, marker, payloadType, index, timestamp, ssrc, extension);
    const cipher = createCipheriv(SEAL, sealing, this.#nonceFor(sealingSalt, ssrc, index));
    cipher.setAAD(packet.subarray(0, header));
    cipher.update(payload).copy(packet, header);
    cipher.final();
    cipher.getAuthTag().copy(packet, packet.length - SEAL_BYTES);
    return packet;
  }

  #nonceFor(salt: Buffer, ssrc: number, index: number): Buffer {
    const nonce = this.#nonce;
    nonce.writeUInt16BE(0, 0);
    nonce.writeUInt32BE(ssrc, 2);
    nonce.writeUIntBE(index, 6, 6);
    for (let at = 0; at < 12; at++) nonce[at]! ^= salt[at]!;
    return nonce;
  }

  send(packet: Buffer): void {
    this.#send(packet);
  }

  sendReports(reports: readonly Buffer[]): void {
    if (this.#keys && reports.length) this.#send(this.#keys.reports.encrypt(Buffer.concat(reports)));
  }

  #send(packet: Buffer): void {
    if (this.#place) this.#port.send(packet, this.#place);
  }

  close(): void {
    for (const { name } of this.#known) this.#port.forget(name);
    if (this.#place) this.#port.lost(addressOf(this.#place));
    this.#place = undefined;
  }
}

/** The index with this sequence number that is nearest to the highest one so far. */
function nearestIndex(sequence: number, highest: number | undefined): number {
  if (highest === undefined) return sequence;
  const distance = ((sequence - highest + 0x8000) & 0xffff) - 0x8000;
  return Math.max(highest + distance, sequence);
}

const CERTIFICATE_VERIFY = 15;
const ECDSA_SHA256 = 0x0403;
const RSA_SHA256 = 0x0401;

/**
 * Whether the page at the other end is the one that made the offer: it has the certificate named there, and signed
 * all that was said before with that certificate's key.
 */
function isWhoItSays(dtls: DtlsServer, fingerprint: string): boolean {
  if (!dtls.remoteCertificate) return false;
  const certificate = new X509Certificate(dtls.remoteCertificate);
  const said = dtls.dtls.sortedHandshakeCache;
  const proof = said.findIndex((message) => message.msg_type === CERTIFICATE_VERIFY);
  if (certificate.fingerprint256 !== fingerprint || proof < 0) return false;
  const { fragment } = said[proof]!;
  if (![ECDSA_SHA256, RSA_SHA256].includes(fragment.readUInt16BE(0))) return false;
  const before = Buffer.concat(said.slice(0, proof).map((message) => message.serialize()));
  return verify('sha256', before, certificate.publicKey, fragment.subarray(4));
}

function readKeys(dtls: DtlsServer): Keys {
  const { localKey, localSalt, remoteKey, remoteSalt } = dtls.extractSessionKeys(16, 12);
  const keys = {
    localMasterKey: localKey as Buffer,
    localMasterSalt: localSalt as Buffer,
    remoteMasterKey: remoteKey as Buffer,
    remoteMasterSalt: remoteSalt as Buffer,
  };
  const { localContext, remoteContext } = new SrtpSession({ keys, profile: 7 });
  return {
    // In this form a key is read once, not with each packet.
    sealing: createSecretKey(localContext.srtpSessionKey),
    sealingSalt: localContext.srtpSessionSalt,
    opening: createSecretKey(remoteContext.srtpSessionKey),
    openingSalt: remoteContext.srtpSessionSalt,
    reports: new SrtcpSession({ keys, profile: 7 }),
  };
}
