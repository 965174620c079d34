import { randomBytes } from 'node:crypto';

let lastTime = 0;
let counter = 0;

/** A time-ordered UUID: ids sort in the order in which they were made, also within one millisecond. */
export function newId(): string {
  const time = Math.max(Date.now(), lastTime);
  counter = time === lastTime ? counter + 1 : 0;
  lastTime = counter > 0xfff ? time + 1 : time;
  if (counter > 0xfff) counter = 0;
  const bytes = randomBytes(16);
  bytes.writeUIntBE(lastTime, 0, 6);
  bytes.writeUInt16BE(0x7000 | counter, 6);
  bytes[8] = (bytes[8]! & 0x3f) | 0x80;
  const hex = bytes.toString('hex');
  return [hex.slice(0, 8), hex.slice(8, 12), hex.slice(12, 16), hex.slice(16, 20), hex.slice(20)].join('-');
}

/** Lets new ids follow this one, also when the computer's clock has been set back since it was made. */
export function followId(id: string): void {
  lastTime = Math.max(lastTime, Date.parse(timeOf(id)) + 1);
}

/** When an id was made. */
export const timeOf = (id: string): string =>
  new Date(parseInt(id.slice(0, 8) + id.slice(9, 13), 16)).toISOString();
