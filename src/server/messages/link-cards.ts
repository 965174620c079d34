/** What a link leads to, told by the page itself, for the cards under messages. */
import type { Id, LinkEmbed, SpotifyEmbed } from '../../domain/records.ts';
import { slowRoute, type Area, type Call } from '../area.ts';
import { steadyClock } from '../core/steady-clock.ts';
import { notFound, Refusal } from '../core/errors.ts';
import { inMemory } from '../core/in-memory.ts';
import { storeArt } from '../files/art.ts';
import { cardLine } from '../files/picture-work.ts';
import { fetchPublicPage, fetchPublicPicture, NoPage, type FetchedPage } from './public-pages.ts';

const KEPT_MS = 10 * 60_000;
const MOST_KEPT = 500;
/** Of one fact, which a page can make as long as itself. */
const MOST_READ = 4000;
/** The music service whose links get a card of their own, with its short addresses. */
const MUSIC_HOSTS = ['open.spotify.com', 'spotify.link', 'spotify.app.link'];
const VIDEO_HOSTS = /^(?:(?:www|m|music)\.)?(?:youtube\.com|youtu\.be)$/;

export const linkCards: Area = {
  name: 'link-cards',
  routes: [
    slowRoute('GET /api/embeds', (call) => cardOf(call, linkCard)),
    slowRoute('GET /api/embeds/spotify', (call) => cardOf(call, musicCard, MUSIC_HOSTS)),
  ],
};

const noCard = (): never => {
  throw notFound('Bu bağlantının önizlemesi yok.');
};

interface Kept {
  card: Promise<LinkEmbed | SpotifyEmbed | undefined>;
  until: number;
}

/** Cards made lately: everybody who sees a message asks for its links. */
const cards = inMemory(() => new Map<string, Kept>());

async function cardOf<Card extends LinkEmbed | SpotifyEmbed>(
  { korva, user, query }: Call<'GET /api/embeds'>,
  make: (page: FetchedPage) => Card | undefined,
  hosts?: readonly string[],
): Promise<Card> {
  const address = query.text('url', { min: 1, max: 2048 });
  if (!URL.canParse(address) || hosts?.includes(new URL(address).hostname) === false) noCard();
  const known = cards(korva);
  const key = `${make.name} ${address}`;
  let kept = known.get(key);
  if (!kept || kept.until < steadyClock.now()) {
    korva.limits.take(`links ${user.id}`, 120, 60);
    // A text that was cut out of a page holds on to all of it: only a copy lets it go.
    const card = fetchPublicPage(address).then(async (page) => {
      const made = structuredClone(make(page));
      if (!made?.image) return made;
      // Readers get a copy: nobody else learns who reads, or sends their pages to devices at home.
      const data = await copyPicture(user.id, made.image);
      const id = data && korva.change(() => storeArt(korva, { data, type: 'image/webp' }));
      return { ...made, image: id ? `/api/art/${id}` : null };
    });
    kept = { card, until: steadyClock.now() + KEPT_MS };
    known.delete(key);
    known.set(key, kept);
    for (const oldest of known.keys()) {
      if (known.size <= MOST_KEPT) break;
      known.delete(oldest);
    }
  }
  const card = await kept.card.catch((error) => {
    if (error instanceof NoPage) return undefined;
    // Pages ask again after a while.
    known.delete(key);
    throw new Refusal(502, 'unreachable', 'Bağlantının sayfası yanıt vermedi.');
  });
  return (card as Card | undefined) ?? noCard();
}

/** A small copy of a public picture, as WebP; nothing for what is none. */
export async function copyPicture(
  userId: Id,
  address: string,
  isAllowed?: (address: string) => boolean,
): Promise<Buffer | undefined> {
  const picture = await fetchPublicPicture(address, isAllowed).catch(() => undefined);
  return (picture && (await cardLine.do(userId, { kind: 'card', data: picture }))) ?? undefined;
}

export function linkCard({ url, type, text }: FetchedPage): LinkEmbed | undefined {
  if (/^image\/(?:png|jpeg|gif|webp|avif)$/.test(type)) return { kind: 'image', url, image: url };
  const facts = readFacts(text);
  const title = facts.get('og:title') ?? facts.get('twitter:title') ?? facts.get('title');
  if (!title) return undefined;
  const picture = facts.get('og:image') ?? facts.get('twitter:image');
  const image = picture && URL.canParse(picture, url) ? new URL(picture, url).href : undefined;
  const [width, height] = [Number(facts.get('og:image:width')), Number(facts.get('og:image:height'))];
  const color = facts.get('theme-color');
  return {
    kind: 'link',
    url,
    site_name: cut(facts.get('og:site_name'), 100) ?? new URL(url).hostname.replace(/^www\./, ''),
    author: cut(facts.get('author'), 100),
    title: cut(title, 300),
    description: cut(facts.get('og:description') ?? facts.get('description'), 500),
    ...(color && /^#[0-9a-f]{6}$/i.test(color) && { color }),
    ...(image && /^https?:/.test(image) && { image }),
    ...(image && width > 0 && height > 0 && { image_width: width, image_height: height }),
    ...(facts.get('twitter:card') === 'summary_large_image' && { large_image: true }),
    ...videoOf(new URL(url)),
  };
}

function videoOf(url: URL): Partial<LinkEmbed> {
  if (!VIDEO_HOSTS.test(url.hostname)) return {};
  const id =
    url.searchParams.get('v') ??
    (url.hostname.endsWith('youtu.be')
      ? url.pathname.slice(1)
      : /^\/(?:shorts|live|embed)\/([^/]+)/.exec(url.pathname)?.[1]);
  if (!id || !/^[\w-]{11}$/.test(id)) return {};
  const [, hours, minutes, seconds] =
    /^(?:(\d+)h)?(?:(\d+)m)?(?:(\d+)s?)?$/.exec(
      url.searchParams.get('t') ?? url.searchParams.get('start') ?? '',
    ) ?? [];
  const start = Number(hours ?? 0) * 3600 + Number(minutes ?? 0) * 60 + Number(seconds ?? 0);
  return { kind: 'video', provider: 'youtube', video_id: id, ...(start && { video_start: start }) };
}

const MUSIC_KINDS = ['track', 'album', 'playlist', 'artist', 'episode', 'show'] as const;

export function musicCard({ url, text }: FetchedPage): SpotifyEmbed | undefined {
  const place = new URL(url).pathname;
  const kind = place.includes('/socialsession/')
    ? 'jam'
    : MUSIC_KINDS.find((one) => place.includes(`/${one}/`));
  const facts = readFacts(text);
  const title = facts.get('og:title');
  if (!kind || !title) return undefined;
  const subtitle = cut(facts.get('og:description'), 200) ?? '';
  const image = facts.get('og:image');
  return { kind, url, title: cut(title, 300)!, subtitle, image: image?.startsWith('https:') ? image : null };
}

const cut = (text: string | undefined, length: number): string | undefined =>
  text && Array.from(text).slice(0, length).join('');

/** What a page says of itself in its head, by name; the first of each counts. */
function readFacts(html: string): Map<string, string> {
  const facts = new Map<string, string>();
  const add = (name: string | undefined, value: string | undefined) => {
    const text = value && unescape(value.slice(0, MOST_READ)).replace(/\s+/g, ' ').trim();
    if (name && text && !facts.has(name)) facts.set(name, text);
  };
  // Nothing here looks twice at the same signs, however a page is made.
  for (const [tag] of html.matchAll(/<meta\s[^>]*/gi)) {
    const attributes = new Map<string, string>();
    for (const [, name, , quoted, apart, bare] of tag.matchAll(
      /(?<![\w:-])([\w:-]{1,40})\s*=\s*("([^"]*)"|'([^']*)'|([^\s"'>]+))/g,
    )) {
      attributes.set(name!.toLowerCase(), quoted ?? apart ?? bare ?? '');
    }
    add((attributes.get('property') ?? attributes.get('name'))?.toLowerCase(), attributes.get('content'));
  }
  add('title', /<title[^<>]{0,200}>([^<]{1,2000})/i.exec(html)?.[1]);
  return facts;
}

const SIGNS: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ' };

const unescape = (text: string): string =>
  text.replace(/&(?:#(\d{1,7})|#x([0-9a-f]{1,6})|(\w{2,8}));/gi, (sign, decimal, hex, name) => {
    if (name) return SIGNS[String(name).toLowerCase()] ?? sign;
    const code = decimal ? Number(decimal) : parseInt(String(hex), 16);
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : sign;
  });
