/** Links on a profile: from what a person typed, an address or a name, to what others see and open. */
import type { ConnectionType, ProfileConnection } from '../../domain/records.ts';
import { invalid } from '../core/errors.ts';

interface Service {
  /** The address of an account, up to its name. */
  address: string;
  /** Other hosts whose addresses lead to accounts too. */
  hosts?: readonly string[];
  /** What accounts' addresses look like after the host. */
  path: RegExp;
  at?: true;
}

const SERVICES: Record<Exclude<ConnectionType, 'website'>, Service> = {
  steam: { address: 'https://steamcommunity.com/id/', path: /^\/(?:id|profiles)\/([\w-]{2,64})\/?$/ },
  twitch: { address: 'https://www.twitch.tv/', hosts: ['m.twitch.tv'], path: /^\/(\w{2,32})\/?$/ },
  youtube: {
    address: 'https://www.youtube.com/@',
    hosts: ['m.youtube.com'],
    path: /^\/(?:@|c\/|channel\/|user\/)([\p{L}\p{N}._-]{2,64})\/?$/u,
    at: true,
  },
  x: { address: 'https://x.com/', hosts: ['twitter.com'], path: /^\/(\w{1,32})\/?$/, at: true },
  github: { address: 'https://github.com/', path: /^\/([a-z\d-]{1,39})\/?$/i },
  instagram: { address: 'https://www.instagram.com/', path: /^\/([\w.]{1,32})\/?$/, at: true },
  spotify: { address: 'https://open.spotify.com/user/', path: /^\/(?:intl-\w+\/)?user\/([\w.%-]{1,64})\/?$/ },
};

const NOT_VALID = 'Bağlantı geçersiz.';

export function readLink(type: string, typed: string): ProfileConnection {
  const value = typed.trim();
  if (!value) throw invalid('Bağlantı boş ya da çok uzun.');
  if (type === 'website') return readWebsite(value);
  if (!Object.hasOwn(SERVICES, type)) throw invalid('Bilinmeyen bağlantı türü.');
  const service = SERVICES[type as keyof typeof SERVICES];
  const isAddress = /^https?:|\//i.test(value);
  const url = isAddress ? readAddress(value) : readAddress(service.address + value.replace(/^@/, ''));
  const hosts = [new URL(service.address).host, ...(service.hosts ?? [])].map(plainHost);
  const name = service.path.exec(readPath(url))?.[1];
  if (!name || !hosts.includes(plainHost(url.host))) throw invalid(NOT_VALID);
  return {
    type: type as ConnectionType,
    handle: service.at ? `@${name}` : name,
    url: `https://${url.host}${url.pathname.replace(/\/$/, '')}`,
  };
}

function readPath({ pathname }: URL): string {
  try {
    return decodeURI(pathname);
  } catch {
    throw invalid(NOT_VALID);
  }
}

function readWebsite(value: string): ProfileConnection {
  const url = readAddress(value);
  const handle = plainHost(url.host) + (url.pathname === '/' ? '' : url.pathname);
  return { type: 'website', handle, url: url.href };
}

/** Only http and https: a link on a profile is opened by other people. */
function readAddress(value: string): URL {
  const text = /^[a-z][a-z\d+.-]*:\/\//i.test(value) ? value : `https://${value}`;
  if (!URL.canParse(text)) throw invalid(NOT_VALID);
  const url = new URL(text);
  const isPublic = /^https?:$/.test(url.protocol) && url.host.includes('.') && !url.username && !url.password;
  if (!isPublic) throw invalid(NOT_VALID);
  return url;
}

const plainHost = (host: string): string => host.replace(/^www\./, '');
