/** Which addresses in a text get a card. */
import { isWebAddress } from '../../core/config.ts';
import { BARE_LINK } from '../markdown/inline.ts';

const MOST_LINKS = 3;
const MOST_MUSIC = 2;
const MAX_LENGTH = 2048;

/** Code, hidden text, and addresses in angle brackets: who writes them so wants no card. */
const WITHOUT_CARDS = /```[^]*?```|`[^`\n]*`|\|\|[^]*?\|\||<https?:\/\/[^\s<>]+>/gi;
const LINKS = new RegExp(BARE_LINK.source, 'g');

const MUSIC_LINKS =
  /https:\/\/(?:open\.spotify\.com\/(?:intl-[a-z-]+\/)?(?:track|album|playlist|artist|episode|show|socialsession)|spotify\.link|spotify\.app\.link)\/[A-Za-z0-9]+/g;

export function linkEmbedUrls(text: string): string[] {
  if (!text.includes('http')) return [];
  const music = spotifyLinks(text);
  const found = text.replace(WITHOUT_CARDS, ' ').match(LINKS) ?? [];
  return [...new Set(found)]
    .filter(
      (address) =>
        address.length <= MAX_LENGTH &&
        !isOwnLink(address) &&
        !music.some((link) => address.startsWith(link)),
    )
    .slice(0, MOST_LINKS);
}

/** Invites and messages are shown by cards and chips of their own. */
const isOwnLink = (address: string): boolean =>
  isWebAddress(address) && /^\/(?:davet|mesaj)\//i.test(new URL(address).pathname);

export const spotifyLinks = (text: string): string[] =>
  [...new Set(text.match(MUSIC_LINKS))].slice(0, MOST_MUSIC);

export const firstSpotifyLink = (text: string): string | null => spotifyLinks(text)[0] ?? null;

/** An invitation to listen together. Short links are shared for little else. */
export const isJamLink = (address: string): boolean =>
  /\/socialsession\/|^https:\/\/spotify\.(?:app\.)?link\//.test(address);

/** The media hosts of the services that GIFs are picked from. */
const GIF_HOST = /^https:\/\/(?:static\.klipy\.com|media\d*\.giphy\.com|i\.giphy\.com|media\.tenor\.com)\//i;

/** A picture that moves, by its name or by the service that it comes from. */
export const isGifAddress = (address: string): boolean =>
  /\.(?:gif|webp)(?:[?#]|$)/i.test(address) || GIF_HOST.test(address);

/** A text that is nothing but the address of a GIF from such a service. */
export const isGifUrl = (text: string): boolean =>
  GIF_HOST.test(text.trim()) && /^\S+[^\s/]$/.test(text.trim());
