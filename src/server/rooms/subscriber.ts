/** What a page is given from its room: the tracks of others that it asks for, each in a section of its own. */
import { TrackSource, TrackType, type TrackInfo, type UpdateTrackSettings } from '@livekit/protocol';
import type { Codec } from './codecs.ts';
import { LARGEST, Outgoing } from './outgoing.ts';
import { Line } from './line.ts';
import { isOfKind, type Track } from './publisher.ts';
import type { Message } from './room.ts';
import { countOf, payloadOf, placeOf, type Reply, type Section } from './sections.ts';
import type { Link } from './transport.ts';

interface Given {
  track: Track;
  outgoing: Outgoing | undefined;
  /** The section that carries it; none until the page has made one. */
  mid: string;
  size: number;
  isPaused: boolean;
}

const MOST_GIVEN = 500;
/** Bits a second for what rests: a small picture every few seconds. */
const SLOWEST = 10_000;
const CODECS: readonly Codec[] = ['opus', 'VP8', 'H264'];

export class Subscriber {
  readonly line = new Line();
  readonly #given = new Map<string, Given>();
  readonly #link: Link;
  readonly #tell: (message: Message) => void;
  readonly #mayHave: (track: Track) => boolean;
  /** Sections whose track has gone: they must rest once before they carry another. */
  readonly #busy = new Set<string>();
  /** The codecs that the page knows; none of a kind until it has made a section for that. */
  readonly #known = { audio: new Set<Codec>(), video: new Set<Codec>() };
  /** Free sections, and those that the page was asked for. */
  #free = { audio: 0, video: 0 };
  #awaited = { audio: 0, video: 0 };
  #hasAsked = false;

  constructor(link: Link, tell: (message: Message) => void, mayHave: (track: Track) => boolean) {
    this.#link = link;
    this.#tell = tell;
    this.#mayHave = mayHave;
  }

  take(track: Track): void {
    const { sid } = track.info;
    if (this.#given.has(sid) || this.#given.size >= MOST_GIVEN) return;
    this.#given.set(sid, { track, outgoing: undefined, mid: '', size: LARGEST, isPaused: false });
  }

  giveBack(sid: string): void {
    const given = this.#given.get(sid);
    if (!given) return;
    given.outgoing?.end();
    if (given.mid) this.#busy.add(given.mid);
    this.#given.delete(sid);
  }

  giveAllBack(): void {
    for (const sid of this.#given.keys()) this.giveBack(sid);
  }

  /** How large the page shows something, or that it doesn't. */
  set({ trackSids, disabled, quality, width, height }: UpdateTrackSettings): void {
    for (const sid of trackSids) {
      const info = this.#given.get(sid)?.track.info;
      const size = info && width ? sizeFor(info, width, height) : Math.min(quality, LARGEST);
      this.#want(sid, { size, isPaused: disabled });
    }
  }

  pause(sid: string): void {
    this.#want(sid, { isPaused: true });
  }

  #want(sid: string, wish: Partial<Pick<Given, 'size' | 'isPaused'>>): void {
    const given = this.#given.get(sid);
    if (!given) return;
    Object.assign(given, wish);
    this.#tune(given);
  }

  /** After a change of what the page may have. */
  tuneAll(): void {
    for (const given of this.#given.values()) this.#tune(given);
  }

  #tune({ outgoing, track, size, isPaused }: Given): void {
    outgoing?.want(size, isPaused || !this.#mayHave(track));
  }

  // Sections

  /** A new offer begins: it tells anew which sections there are. */
  begin(): void {
    this.#free = { audio: 0, video: 0 };
    this.#awaited = { audio: 0, video: 0 };
    this.#hasAsked = false;
  }

  /** Lets the page receive in this section what it carries already, or what still waits for one. */
  fill(section: Section): Reply {
    const wasBusy = this.#busy.delete(section.mid);
    if (section.use !== 'receive' || section.kind === 'data') return { use: 'rest' };
    for (const codec of CODECS) {
      if (payloadOf(section, codec) !== undefined) this.#known[section.kind].add(codec);
    }
    const given = [...this.#given.values()].find(
      (one) => one.mid === section.mid || (!one.mid && !wasBusy && fits(one, section)),
    );
    if (!given) {
      this.#free[section.kind]++;
      return { use: 'rest' };
    }
    const { track } = given;
    const { codec } = track.feed!;
    given.mid = section.mid;
    const count = countOf(section);
    if (count) this.line.extension = count;
    given.outgoing ??= new Outgoing(track.feed!, this.#link, count ? this.line : undefined);
    given.outgoing.payloadType = payloadOf(section, codec);
    given.outgoing.place = placeOf(section);
    this.#tune(given);
    const stream = `${track.owner}|${track.info.stream}`;
    return { use: 'give', codec, ssrc: given.outgoing.ssrc, stream, track: track.info.sid };
  }

  /** By section, for the page, which gives tracks names of its own. */
  get trackIds(): Record<string, string> {
    const placed = [...this.#given.values()].filter(({ mid }) => mid);
    return Object.fromEntries(placed.map(({ mid, track }) => [mid, track.info.sid]));
  }

  /** Pages make sections only when asked; being asked for none, they make an offer too, for the free ones. */
  askForSections(): void {
    const waiting = [...this.#given.values()].filter(({ mid, track }) => !mid && this.#mayPlay(track));
    if (!waiting.length) return;
    const more = (kind: 'audio' | 'video') => {
      const needed = waiting.filter(({ track }) => isOfKind(track, kind)).length;
      const count = Math.max(0, needed - this.#free[kind] - this.#awaited[kind]);
      this.#awaited[kind] += count;
      return count;
    };
    const value = { numAudios: more('audio'), numVideos: more('video') };
    if (this.#hasAsked && !value.numAudios && !value.numVideos) return;
    this.#hasAsked = true;
    this.#tell({ case: 'mediaSectionsRequirement', value });
  }

  /** For what it can't play a page would make one section after the other. */
  #mayPlay({ info, feed }: Track): boolean {
    const known = this.#known[info.type === TrackType.AUDIO ? 'audio' : 'video'];
    return !!feed && (!known.size || known.has(feed.codec));
  }

  // Media

  outgoing(ssrc: number): Outgoing | undefined {
    for (const { outgoing } of this.#given.values()) if (outgoing?.ssrc === ssrc) return outgoing;
    return undefined;
  }

  /** Several times a second. */
  pulse(now: number): void {
    const given = [...this.#given.values()].filter(({ track }) => track.info.type === TrackType.VIDEO);
    const isScreen = ({ track }: Given) => Number(track.info.source === TrackSource.SCREEN_SHARE);
    given.sort((a, b) => isScreen(b) - isScreen(a));
    const pictures = given.flatMap(({ outgoing }) => outgoing ?? []);
    this.line.judge(now);
    this.#divide(pictures.filter(({ wanted }) => wanted >= 0));
    for (const one of pictures) one.pulse(now);
  }

  /**
   * A shared screen comes before cameras, and who was there before who came later. What no longer fits even small rests,
   * always the same; the others divide what is left: who needs less than an equal part leaves it to the next.
   */
  #divide(pictures: Outgoing[]): void {
    let left = this.line.limit;
    const [playing, resting]: [Outgoing[], Outgoing[]] = [[], []];
    for (const one of pictures) {
      const fits = one.least <= left;
      if (fits) left -= one.least;
      (fits ? playing : resting).push(one);
    }
    for (const one of resting) one.allow(Math.max(SLOWEST, left / pictures.length));
    left *= playing.length / pictures.length;
    playing.sort((a, b) => a.rate - b.rate);
    for (const [index, one] of playing.entries()) {
      const { least } = one;
      left -= one.allow(least + left / (playing.length - index)) - least;
    }
  }

  reports(now: number): Buffer[] {
    return [...this.#given.values()].flatMap(({ outgoing }) => outgoing?.report(now) ?? []);
  }

  /** The largest share of packets that got lost on their way to the page. */
  get lost(): number {
    return Math.max(0, ...[...this.#given.values()].map(({ outgoing }) => outgoing?.lost ?? 0));
  }
}

const fits = ({ track }: Given, section: Section): boolean =>
  isOfKind(track, section.kind) && !!track.feed && payloadOf(section, track.feed.codec) !== undefined;

/** The smallest size that fills this space. */
function sizeFor({ layers }: TrackInfo, width: number, height: number): number {
  const bySize = layers.toSorted((a, b) => a.width - b.width);
  const layer = bySize.find((one) => one.width >= width || one.height >= height) ?? bySize.at(-1);
  return layer ? Math.min(layer.quality, LARGEST) : LARGEST;
}
