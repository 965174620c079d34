/**
 * What the `KORVA_…` variables say, read here for all commands. `set NAME=value && …` on Windows keeps the blank, and
 * any quotation marks: they don't count, and an empty setting is none. What a command starts inherits them so.
 */
import path from 'node:path';
import { LOCAL_PORT } from '../src/domain/address.ts';
import type { ServerOptions } from '../src/server/server.ts';

for (const [name, value] of Object.entries(process.env)) {
  if (!name.startsWith('KORVA_')) continue;
  const plain = value!.trim().replace(/^"(.*)"$/, '$1');
  if (plain) process.env[name] = plain;
  else delete process.env[name];
}

const isWebAddress = (text: string): boolean => /^https?:\/\/./.test(text) && URL.canParse(text);
const isPort = (text: string): boolean => /^\d+$/.test(text) && Number(text) < 2 ** 16;

/** The server's port; with 0 it is any free one. */
export const port = Number(read('KORVA_PORT', 'a number up to 65535', isPort) ?? LOCAL_PORT);

export const dataFolder = path.resolve(process.env.KORVA_DATA ?? path.join(import.meta.dirname, '../.data'));

/** The server of the desktop page, which comes from none: the build writes it in. */
export const serverAddress =
  read('KORVA_SERVER', 'an address that begins with http', isWebAddress) ?? `http://localhost:${port}`;

// What makes the installers reads it by itself.
read('KORVA_UPDATES', 'an address that begins with http', isWebAddress);

/** The address to listen at, for others than this computer. */
export const host = process.env.KORVA_HOST;

export const name = read(
  'KORVA_NAME',
  'a name such as korva.example or, with a port, korva.example:8443',
  (text) => /^[a-z\d-]+(?:\.[a-z\d-]+)*(?::\d+)?$/i.test(text) && URL.canParse(`https://${text}`),
)?.toLowerCase();

/** The LiveKit server of those who have one. */
export const rooms = readRooms();

function readRooms(): ServerOptions['rooms'] {
  const address = read('KORVA_ROOMS', 'an address such as wss://rooms.example, without a path', (text) => {
    return /^(?:ws|http)s?:\/\/[^/]+\/?$/i.test(text) && URL.canParse(text);
  });
  const { KORVA_ROOMS_KEY: key, KORVA_ROOMS_SECRET: secret } = process.env;
  if (!address && !key && !secret) return undefined;
  if (!address || !key || !secret)
    refuse('KORVA_ROOMS, KORVA_ROOMS_KEY and KORVA_ROOMS_SECRET need each other.');
  return { address: new URL(address).origin, key, secret };
}

function read(setting: string, takes: string, isRight: (value: string) => boolean): string | undefined {
  const value = process.env[setting];
  if (value && !isRight(value)) refuse(`${setting} has to be ${takes}, not "${value}".`);
  return value;
}

function refuse(reason: string): never {
  console.error(reason);
  process.exit(1);
}
