/** Which server the page talks to, and as whom. */
import { readLocalText, writeLocalText } from '../stores/local-data.ts';

/** Set by the build: the server of the page in the desktop program, which no server delivered. */
declare const __KORVA_SERVER__: string;

export const normalizeServerAddress = (address: string): string => address.trim().replace(/\/+$/, '');

/** A page in a browser belongs to the server that delivered it. */
export const DEFAULT_SERVER_URL = window.korva ? normalizeServerAddress(__KORVA_SERVER__) : location.origin;

const TOKEN_KEY = 'korva.token';
let token = readToken();

export const apiConfig = {
  /** Scheme, host and port, without a slash at the end. */
  baseUrl: DEFAULT_SERVER_URL,

  /** The session's token, null when signed out. It survives a reload. */
  get token(): string | null {
    return token;
  },
  set token(next: string | null) {
    // Another tab may have signed in meanwhile: its session is not ours to forget.
    if (next !== null || readLocalText(TOKEN_KEY) === token) writeLocalText(TOKEN_KEY, next);
    token = next;
  },
};

/** With anything but plain characters no request could be sent, and the page would look for the server for ever. */
function readToken(): string | null {
  const stored = readLocalText(TOKEN_KEY);
  return stored && /^[!-~]+$/.test(stored) ? stored : null;
}
