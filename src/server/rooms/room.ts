/** One room: who is in it, what everybody is told of the others, and who is speaking. */
import {
  ConnectionQuality,
  DisconnectReason,
  ParticipantInfo,
  ParticipantInfo_State,
  Room as RoomInfo,
  SignalResponse,
} from '@livekit/protocol';
import { randomBytes } from 'node:crypto';
import { steadyClock } from '../core/steady-clock.ts';
import type { Participant } from './participant.ts';
import type { Track } from './publisher.ts';

export type Message = NonNullable<ConstructorParameters<typeof SignalResponse>[0]>['message'];

/** Ids say by their beginning what they are of: "RM" a room, "PA" a participant, "TR" a track. */
export const newSid = (kind: 'RM' | 'PA' | 'TR'): string => `${kind}_${randomBytes(9).toString('base64url')}`;

/** How long a page may be without its connection to the room before it counts as gone. */
const GRACE_MS = 30_000;

export class Room {
  readonly name: string;
  readonly people = new Map<string, Participant>();
  readonly #sid = newSid('RM');
  readonly #since = Date.now();
  /** Who left lately: pages that were away meanwhile still have to hear of it. */
  #gone: { info: ParticipantInfo; at: number }[] = [];
  #speaking = new Set<string>();
  #quality = new Map<string, ConnectionQuality>();

  constructor(name: string) {
    this.name = name;
  }

  get info(): RoomInfo {
    const creationTime = BigInt(Math.floor(this.#since / 1000));
    return new RoomInfo({ sid: this.#sid, name: this.name, creationTime, numParticipants: this.people.size });
  }

  others(than: Participant): Participant[] {
    return [...this.people.values()].filter((one) => one !== than);
  }

  /** A second page of the same person takes the first one's place. */
  enter(newcomer: Participant): void {
    this.people.get(newcomer.identity)?.leave(DisconnectReason.DUPLICATE_IDENTITY);
    this.people.set(newcomer.identity, newcomer);
    this.show(newcomer, newcomer);
    this.#quality.clear();
  }

  /** Shows everybody how somebody is now. */
  show(participant: Participant, except?: Participant): void {
    this.tell({ case: 'update', value: { participants: [participant.info] } }, except);
  }

  left(participant: Participant, reason: DisconnectReason): void {
    if (this.people.get(participant.identity) !== participant) return;
    this.people.delete(participant.identity);
    this.#speaking.delete(participant.sid);
    const info = participant.info;
    info.state = ParticipantInfo_State.DISCONNECTED;
    info.disconnectReason = reason;
    info.tracks = [];
    this.#gone.push({ info, at: steadyClock.now() });
    this.tell({ case: 'update', value: { participants: [info] } });
  }

  /** All that a page has to know after a time without connection. */
  everybody(than: Participant): ParticipantInfo[] {
    return [...this.#gone.map(({ info }) => info), ...this.others(than).map((one) => one.info), than.info];
  }

  tell(message: Message, except?: Participant): void {
    const bytes = new SignalResponse({ message }).toBinary();
    for (const one of this.people.values()) if (one !== except) one.sendBytes(bytes);
  }

  track(sid: string): Track | undefined {
    for (const one of this.people.values()) {
      const track = one.tracks.get(sid);
      if (track) return track;
    }
    return undefined;
  }

  /** Several times a second: what can't wait for the next packet. */
  pulse(now: number): void {
    for (const one of this.people.values()) one.pulse(now);
  }

  /** Tells who has begun or ceased to speak. */
  listen(): void {
    const speakers = [...this.people.values()].flatMap((one) => {
      const level = one.loudness();
      const wasSpeaking = this.#speaking.has(one.sid);
      if (level > 0) this.#speaking.add(one.sid);
      else this.#speaking.delete(one.sid);
      return level > 0 !== wasSpeaking ? [{ sid: one.sid, level, active: level > 0 }] : [];
    });
    if (speakers.length) this.tell({ case: 'speakersChanged', value: { speakers } });
  }

  /** Every second: reports on all streams, and an end for pages that don't come back. */
  report(now: number): void {
    const missingSince = steadyClock.now() - GRACE_MS;
    this.#gone = this.#gone.filter(({ at }) => at > missingSince - GRACE_MS);
    for (const one of this.people.values()) {
      one.report(now);
      if (one.lostAt && one.lostAt < missingSince) one.leave(DisconnectReason.SIGNAL_CLOSE);
    }
  }

  /** Tells how well everybody is connected, when that has changed. */
  judge(): void {
    const quality = new Map([...this.people.values()].map((one) => [one.sid, one.quality()]));
    const updates = [...quality]
      .filter(([sid, value]) => this.#quality.get(sid) !== value)
      .map(([participantSid, value]) => ({
        participantSid,
        quality: value,
        score: value === ConnectionQuality.EXCELLENT ? 5 : 2,
      }));
    this.#quality = quality;
    if (updates.length) this.tell({ case: 'connectionQuality', value: { updates } });
  }
}
