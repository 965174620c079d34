/** Keeps the page where it belongs: what leads elsewhere opens outside, in the browser or in Spotify. */
import { app, shell, type BrowserWindow } from 'electron';
import { isAppUrl } from '../guard.ts';
import { SPOTIFY_HOST } from '../settings.ts';
import { isDeepLink, openLink } from './deep-links.ts';

export function keepInside({ webContents }: Pick<BrowserWindow, 'webContents'>): void {
  const leave = (event: { url: string; isMainFrame: boolean; preventDefault(): void }) => {
    // Redirects are told of embedded players as well, which may go where they want.
    if (!event.isMainFrame || isAppUrl(event.url)) return;
    event.preventDefault();
    openExternal(event.url);
  };
  webContents.on('will-navigate', leave);
  webContents.on('will-redirect', leave);
}

/** Only the web and the program's own links: other schemes could start anything on the computer. */
export function openExternal(url: string): void {
  if (isDeepLink(url)) openLink(url);
  if (!/^https?:\/\//i.test(url)) return;
  const spotify = spotifyUri(url);
  const hasSpotify = spotify && app.getApplicationNameForProtocol('spotify://');
  const opened = hasSpotify
    ? shell.openExternal(spotify).catch(() => shell.openExternal(url))
    : shell.openExternal(url);
  opened.catch(() => {});
}

const spotifyKinds = new Set(['track', 'album', 'playlist', 'artist', 'episode', 'show', 'user']);

/** The address by which the Spotify program opens what a web link shows. */
export function spotifyUri(url: string): string | undefined {
  if (!URL.canParse(url)) return undefined;
  const { protocol, host, pathname } = new URL(url);
  if (protocol !== 'https:' || host !== SPOTIFY_HOST) return undefined;
  const segments = pathname.split('/').filter(Boolean);
  if (segments[0]?.startsWith('intl-')) segments.shift();
  if (!segments.length) return 'spotify:';
  const [kind = '', id = ''] = segments;
  return spotifyKinds.has(kind) && /^[a-z0-9]+$/i.test(id) ? `spotify:${kind}:${id}` : undefined;
}
