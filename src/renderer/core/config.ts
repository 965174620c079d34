/** Where this Korva is found from outside, and the links that lead there: people share them. */
import { apiConfig, normalizeServerAddress } from './api/config.ts';
import { gateway } from './gateway/index.ts';

/** Set by the build, see `api/config.ts`. */
declare const __KORVA_SERVER__: string;

/** The address of the web page. A Korva server delivers it itself, so it is the server's own. */
export const webAddress = (): string => apiConfig.baseUrl;

/** As whoever runs the server knows it: links copied there begin so. */
const OWN_COMPUTER = ['localhost', '127.0.0.1', '[::1]'];

/** Where others reach the server, as it says itself. */
let sharedAddress: string | undefined;
for (const frame of ['ready', 'address_update'] as const) {
  gateway.onFrame(frame, ({ address }) => void (sharedAddress = address));
}

/** Undefined for what is no address. iPhones with iOS 16 don't know `URL.canParse`. */
export function readAddress(address: string): URL | undefined {
  try {
    return new URL(address);
  } catch {
    return undefined;
  }
}

/** Whether an address leads to that web page, by whichever of its names. */
export function isWebAddress(address: string): boolean {
  const url = /^https?:/i.test(address) ? readAddress(address) : undefined;
  if (!url) return false;
  const { host, hostname, origin } = url;
  const isOurs = host === new URL(webAddress()).host || origin === sharedAddress;
  return isOurs || OWN_COMPUTER.includes(hostname);
}

/** The server that the program was made for, if that is one for everybody: not one on somebody's computer. */
export function isOfficialServer(): boolean {
  const official = normalizeServerAddress(__KORVA_SERVER__);
  return apiConfig.baseUrl === official && !OWN_COMPUTER.includes(new URL(official).hostname);
}

export const EXAMPLE_INVITE_CODE = 'K7M2XQ9D';

export const inviteLink = (code: string, site = webAddress()): string => `${site}/davet/${code}`;

/**
 * What others are given of an invite. An address that means one's own computer would lead them nowhere: then it's the
 * address that the server has for others or, without any, the bare code.
 */
export function sharedInvite(code: string): string {
  const isOnlyHere = OWN_COMPUTER.includes(new URL(webAddress()).hostname);
  const site = isOnlyHere ? sharedAddress : webAddress();
  return site ? inviteLink(code, site) : code;
}

const INVITE_LINK = /(korva:\/|https?:\/\/[^/\s]+)\/davet\/([a-z0-9]{8})(?![\w-])/gi;

/** The codes of the invite links in a text, each once and in their order. */
export const inviteCodesIn = (text: string): string[] => [
  ...new Set(
    Array.from(text.matchAll(INVITE_LINK), ([, site, code]) =>
      /^korva:/i.test(site!) || isWebAddress(site!) ? [code!.toUpperCase()] : [],
    ).flat(),
  ),
];

/**
 * The code in what somebody pasted or opened: the bare code, or a link to it. Under any address: a server in a
 * home network has other names for its guests than for its host.
 */
export function parseInviteCode(text: string): string | null {
  const code = /^\s*([a-z0-9]{8})\s*$/i.exec(text) ?? /\/davet\/([a-z0-9]{8})(?![\w-])/i.exec(text);
  return code?.[1]!.toUpperCase() ?? null;
}
