/** Where this server is found in its house, and from how far somebody asks. */
import { BlockList, isIP } from 'node:net';
import { networkInterfaces } from 'node:os';
import type { FastifyRequest } from 'fastify';

const ownAddresses = () => Object.values(networkInterfaces()).flatMap((one) => one ?? []);

/** Of the networks between this computer and its virtual machines and containers. */
const VIRTUAL = /^(?:0a:00:27|00:50:56:c0|00:15:5d|02:42)/;

/** Where others in the house reach a server that listens at this host, the likeliest first. */
export function houseAddresses(host: string): string[] {
  const rank = ({ address, mac }: { address: string; mac: string }) =>
    VIRTUAL.test(mac) ? 2 : address.startsWith('192.168.') ? 0 : 1;
  return ownAddresses()
    .filter(({ family, internal }) => family === 'IPv4' && !internal)
    .filter(({ address }) => ['0.0.0.0', '::', address].includes(host))
    .toSorted((a, b) => rank(a) - rank(b))
    .map(({ address }) => address);
}

/** What a home's computers have in common: of IPv6 each of them has as many addresses as it likes. */
export function homeOf(address: string): string {
  if (isIP(address) !== 6 || address.startsWith('::')) return address;
  return [...address.split('::')[0]!.split(':'), '0', '0', '0'].slice(0, 4).join(':');
}

const house = new BlockList();
house.addSubnet('10.0.0.0', 8);
house.addSubnet('127.0.0.0', 8);
house.addSubnet('169.254.0.0', 16);
house.addSubnet('172.16.0.0', 12);
house.addSubnet('192.168.0.0', 16);
house.addAddress('::1', 'ipv6');
house.addSubnet('fc00::', 7, 'ipv6');
house.addSubnet('fe80::', 10, 'ipv6');

/** Of the computer that the server runs on: whoever runs it, or their tests. */
export const isOwnComputer = (ip: string): boolean => /^(?:::ffff:)?127\.|^::1$/.test(ip);

/**
 * Whether somebody asks from the house of the server that has this public name. Where a proxy doesn't say who asks by
 * that name, it may be anybody.
 */
export function isFromHouse({ ip, headers }: Pick<FastifyRequest, 'ip' | 'headers'>, name?: string): boolean {
  if (name && headers.host?.toLowerCase() === name && !headers['x-forwarded-for']) return false;
  const plain = ip.replace(/^::ffff:(?=.*\.)/, '');
  if (!isIP(plain)) return false;
  const isOwn = ownAddresses().some(({ address }) => address === plain);
  return isOwn || house.check(plain, isIP(plain) === 6 ? 'ipv6' : 'ipv4');
}
