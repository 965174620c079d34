/**
 * What a page does in a media room, without a browser: for tests of odd behaviour, and for many callers at once. And a
 * stand-in for LiveKit servers.
 */
import {
  AddTrackRequest,
  JoinRequest,
  SignalRequest,
  SignalResponse,
  type SubscriptionPermission,
  TrackSource,
  TrackType,
  WrappedJoinRequest,
} from '@livekit/protocol';
import { createCipheriv, randomBytes, randomInt, X509Certificate } from 'node:crypto';
import { createSocket } from 'node:dgram';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { json } from 'node:stream/consumers';
import { DtlsClient, RTCDtlsTransport, SrtpSession } from 'werift';
import { WebSocket, WebSocketServer } from 'ws';
import type { Refusal } from '../core/errors.ts';
import { Fields } from '../core/input.ts';
import { sign, writeRtpHeader } from './packets.ts';
import { RoomServer, readJoinRequest, type Keys } from './room-server.ts';

type Request = NonNullable<ConstructorParameters<typeof SignalRequest>[0]>['message'];
type Response = SignalResponse['message'];

const VOICE_MS = 20;
const SAMPLES = 960;

export class Caller {
  /** Everything the room has said. */
  readonly heard: Response[] = [];
  /** Packets of the others' voices. */
  received = 0;
  lost = 0;
  readonly ended: Promise<unknown>;
  readonly #socket: WebSocket;
  readonly #udp = createSocket('udp4');
  readonly #ssrc = randomInt(1, 2 ** 32);
  readonly #sections: number;
  readonly #name = randomBytes(4).toString('hex');
  readonly #last = new Map<number, number>();
  #offers = 0;
  #fingerprint = '';
  #keys: { key: Buffer; salt: Buffer } | undefined;
  #place = { port: 0, user: '', password: '' };
  #talk: NodeJS.Timeout | undefined;

  private constructor(socket: WebSocket, sections: number) {
    this.#socket = socket;
    this.#sections = sections;
    this.ended = new Promise((resolve) => socket.on('close', resolve));
    socket.on('message', (data: Buffer) => {
      const { message } = SignalResponse.fromBinary(data);
      this.heard.push(message);
      // Before it talks it has no certificate to offer yet.
      if (message.case === 'mediaSectionsRequirement' && this.#fingerprint) this.#offer();
    });
  }

  /** Opens the connection to the room; with sections for so many others. */
  static async enter(url: string, token: string, sections = 0): Promise<Caller> {
    const joinRequest = new JoinRequest({ connectionSettings: { autoSubscribe: true } }).toBinary();
    const packed = Buffer.from(new WrappedJoinRequest({ joinRequest }).toBinary()).toString('base64url');
    const socket = new WebSocket(`${url}/rtc/v1?access_token=${token}&join_request=${packed}`);
    const caller = new Caller(socket, sections);
    await once(socket, 'open');
    return caller;
  }

  say(message: Request | string): void {
    this.#socket.send(typeof message === 'string' ? message : new SignalRequest({ message }).toBinary());
  }

  /** The next answer of this kind. */
  async hears<Case extends Response['case']>(
    kind: Case,
  ): Promise<Extract<Response, { case: Case }>['value']> {
    for (;;) {
      const found = this.heard.findIndex((message) => message.case === kind);
      if (found >= 0) return this.heard.splice(found, 1)[0]!.value as never;
      await once(this.#socket, 'message');
    }
  }

  publish(source = TrackSource.MICROPHONE): void {
    const request = { cid: this.#name, type: TrackType.AUDIO, source };
    this.say({ case: 'addTrack', value: new AddTrackRequest(request) });
  }

  /** Publishes a voice, and talks without a pause; with another fingerprint as somebody else than who made the offer. */
  async talk(fingerprint?: string): Promise<void> {
    const { certPem } = await RTCDtlsTransport.SetupCertificate();
    this.#fingerprint = fingerprint ?? new X509Certificate(certPem).fingerprint256;
    this.publish();
    await this.hears('trackPublished');
    this.#offer();
    const { sdp } = await this.hears('answer');
    const part = (name: string) => new RegExp(`a=${name}:(.*)`).exec(sdp)![1]!;
    const port = Number(/ (\d+) typ host/.exec(sdp)![1]);
    this.#place = { port, user: part('ice-ufrag'), password: part('ice-pwd') };
    this.#udp.on('message', (packet) => this.#receive(packet));
    this.#ask();
    this.#keys = await this.#handshake();
    let index = 1;
    const voice = randomBytes(120);
    this.#talk = setInterval(() => {
      if (index % 100 === 0) this.#ask();
      this.sendPacket(this.#seal(index, index++ * SAMPLES, voice));
    }, VOICE_MS);
  }

  /** Waits for so many more packets of the others' voices, and tells how many voices there have been. */
  async listens(packets = 1): Promise<number> {
    for (const until = this.received + packets; this.received < until;) await once(this.#udp, 'message');
    return this.#last.size;
  }

  leave(): void {
    clearInterval(this.#talk);
    this.#socket.terminate();
    this.#udp.close();
  }

  sendPacket(packet: Buffer): void {
    this.#udp.send(packet, this.#place.port, '127.0.0.1');
  }

  #receive(packet: Buffer): void {
    const [kind = 0, type = 0] = packet;
    // The handshake; the others are answers to `#ask`, and reports.
    if (kind >= 20 && kind < 64) this.#dtls?.transport.socket.onData(packet, ['', 0]);
    if (kind < 128 || type >= 192) return;
    const ssrc = packet.readUInt32BE(8);
    const sequence = packet.readUInt16BE(2);
    const last = this.#last.get(ssrc);
    if (last !== undefined) this.lost += (sequence - last - 1) & 0xffff;
    this.#last.set(ssrc, sequence);
    this.received++;
  }

  #offer(): void {
    const section = (mid: number, direction: string) => [
      'm=audio 9 UDP/TLS/RTP/SAVPF 111',
      'c=IN IP4 0.0.0.0',
      `a=ice-ufrag:${this.#name}`,
      `a=fingerprint:sha-256 ${this.#fingerprint}`,
      `a=mid:${mid}`,
      `a=${direction}`,
      'a=rtpmap:111 opus/48000/2',
    ];
    const sdp = [
      'v=0\r\no=- 1 1 IN IP4 0.0.0.0\r\ns=-\r\nt=0 0',
      ...section(0, 'sendonly'),
      `a=msid:- ${this.#name}\r\na=ssrc:${this.#ssrc} cname:x`,
      ...Array.from({ length: this.#sections }, (_, index) => section(index + 1, 'recvonly')).flat(),
    ];
    this.say({ case: 'offer', value: { type: 'offer', id: ++this.#offers, sdp: `${sdp.join('\r\n')}\r\n` } });
  }

  /** Asks whether it can be heard at the server's port. */
  #ask(): void {
    const name = Buffer.from(`${this.#place.user}:${this.#name}`);
    const head = Buffer.alloc(24);
    head.writeUInt16BE(1, 0);
    head.writeUInt32BE(0x2112a442, 4);
    randomBytes(12).copy(head, 8);
    head.writeUInt16BE(6, 20);
    head.writeUInt16BE(name.length, 22);
    const message = Buffer.concat([head, name, Buffer.alloc(-name.length & 3)]);
    const signature = Buffer.concat([Buffer.from([0, 8, 0, 20]), sign(message, this.#place.password)]);
    message.writeUInt16BE(message.length - 20 + 24, 2);
    this.sendPacket(Buffer.concat([message, signature]));
  }

  #dtls: DtlsClient | undefined;

  async #handshake(): Promise<{ key: Buffer; salt: Buffer }> {
    const { certPem, privateKey, signatureHash } = await RTCDtlsTransport.SetupCertificate();
    const dtls = new DtlsClient({
      cert: certPem,
      key: privateKey,
      signatureHash,
      srtpProfiles: [7],
      extendedMasterSecret: true,
      transport: {
        type: 'udp',
        address: { address: '', family: '', port: 0 },
        closed: false,
        onData() {},
        close: async () => {},
        send: async (packet) => this.sendPacket(packet),
      },
    });
    this.#dtls = dtls;
    const isConnected = new Promise((resolve) => dtls.onConnect.once(() => resolve(undefined)));
    void dtls.connect();
    await isConnected;
    const { localKey, localSalt, remoteKey, remoteSalt } = dtls.extractSessionKeys(16, 12);
    const keys = {
      localMasterKey: localKey as Buffer,
      localMasterSalt: localSalt as Buffer,
      remoteMasterKey: remoteKey as Buffer,
      remoteMasterSalt: remoteSalt as Buffer,
    };
    const { localContext } = new SrtpSession({ keys, profile: 7 });
    return { key: localContext.srtpSessionKey, salt: localContext.srtpSessionSalt };
  }

  #seal(index: number, timestamp: number, payload: Buffer): Buffer {
    const { key, salt } = this.#keys!;
    const header = Buffer.alloc(12);
    writeRtpHeader(header, false, 111, index, timestamp, this.#ssrc);
    const nonce = Buffer.alloc(12);
    nonce.writeUInt32BE(this.#ssrc, 2);
    nonce.writeUIntBE(index, 6, 6);
    const cipher = createCipheriv(
      'aes-128-gcm',
      key,
      nonce.map((byte, at) => byte ^ salt[at]!),
    );
    cipher.setAAD(header);
    const sealed = cipher.update(payload);
    cipher.final();
    return Buffer.concat([header, sealed, cipher.getAuthTag()]);
  }
}

/**
 * Rooms that know nothing of channels, and who is allowed there what only from the pages inside. `beforeAnswer` is
 * told what Korva asks them, and may take its time.
 */
export async function startLiveKit(keys: Keys, beforeAnswer?: (call: string) => unknown) {
  /** What everybody inside has said of their own tracks, by room and identity. */
  const said = new Map<string, SubscriptionPermission | undefined>();
  const standing = (who: string) => {
    const others = [...said].filter(([name, permission]) => name !== who && permission);
    const isAllowed = others.some(([, permission]) =>
      permission!.trackPermissions.some(({ participantIdentity }) => who.endsWith(participantIdentity)),
    );
    return isAllowed || !others.length ? 'free' : 'unseen';
  };
  const standings = () => new Map([...said.keys()].map((who) => [who, standing(who)] as const));
  const rooms = await RoomServer.start(keys, 0, console.error, standings);
  const sockets = new WebSocketServer({ noServer: true });
  const server = createServer(async (request, response) => {
    // A page that wasn't let in asks whether its token was the reason.
    if (request.method === 'GET')
      return response.writeHead(401, { 'access-control-allow-origin': '*' }).end();
    const call = request.url!.split('/').at(-1)!;
    const token = request.headers.authorization!.replace('Bearer ', '');
    await beforeAnswer?.(call);
    try {
      response.end(JSON.stringify(await rooms.serve(call, token, new Fields(await json(request)))));
    } catch (error) {
      response.writeHead((error as Refusal).status).end(token);
    }
  });
  server.on('upgrade', async (request, stream, head) => {
    const query = new URL(request.url!, 'http://localhost').searchParams;
    const claims = await rooms.check(query.get('access_token')!);
    if (!claims) return stream.end('HTTP/1.1 401 Unauthorized\r\ncontent-length: 0\r\n\r\n');
    const who = `${claims.video!.room} ${claims.sub}`;
    sockets.handleUpgrade(request, stream, head, (socket) => {
      said.set(who, undefined);
      socket.on('message', (data: Buffer) => {
        const { message } = SignalRequest.fromBinary(data);
        if (message.case !== 'subscriptionPermission') return;
        said.set(who, message.value);
        rooms.review();
      });
      rooms.connect(socket, claims, readJoinRequest(query.get('join_request')!), ['127.0.0.1']);
    });
  });
  await once(server.listen(0), 'listening');
  return {
    ...keys,
    address: `ws://localhost:${(server.address() as AddressInfo).port}`,
    close() {
      server.close();
      for (const socket of sockets.clients) socket.terminate();
      rooms.close();
    },
  };
}
