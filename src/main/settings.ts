/** Addresses outside the program. */
import { LOCAL_PORT } from '../domain/address.ts';

declare const __KORVA_SERVER__: string | undefined;

/** The server that this build belongs to; it also serves the program's releases. */
export const SERVER =
  typeof __KORVA_SERVER__ === 'string' ? __KORVA_SERVER__ : `http://localhost:${LOCAL_PORT}`;
/** Where the product lives on the web: the Referer of embedded videos. */
export const WEB_ORIGIN = new URL(SERVER).origin;

export const MAC_DOWNLOAD = `${WEB_ORIGIN}/indir#mac`;
export const WIN_DOWNLOAD = `${WEB_ORIGIN}/KORVA-Setup.exe`;

/** The video service's host for embedded players that set no cookies. */
export const VIDEO_EMBED_HOST = 'www.youtube-nocookie.com';
export const SPOTIFY_HOST = 'open.spotify.com';

/** The program's name for the operating system. */
export const BUNDLE_ID = 'app.korva.desktop';
