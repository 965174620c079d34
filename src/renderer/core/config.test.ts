/*
 * Checks how invite codes are read and shared. `parseInviteCode` accepts a link under any address,
 * whereas `inviteCodesIn` asks whether the address is this server's, so its results depend on
 * `apiConfig.baseUrl`.
 */
import { expect, test } from 'vitest';
import { apiConfig } from './api/index.ts';
import { inviteCodesIn, parseInviteCode, sharedInvite } from './config.ts';

apiConfig.baseUrl = 'https://korva.example';

test.each([
  [' K7M2XQ9D\n', 'K7M2XQ9D'],
  ['k7m2xq9d', 'K7M2XQ9D'],
  ['https://korva.example/davet/K7M2XQ9D?from=mail', 'K7M2XQ9D'],
  // Here the server has the name of somebody else's home network.
  ['gel: http://192.168.1.20:4780/davet/K7M2XQ9D', 'K7M2XQ9D'],
  // What a URL parser takes for the host is the word of the form.
  ['korva://davet/K7M2XQ9D', 'K7M2XQ9D'],
  ['korva://mesaj/@me/K7M2XQ9D/1', null],
  ['https://korva.example/davet/K7M2XQ9DD', null],
  ['selamlar!', null],
  ['', null],
])('%j is an invitation with the code %j', (text, code) => {
  expect(parseInviteCode(text)).toBe(code);
});

test('a message shows the invitations to this Korva, each once and in order', () => {
  // `aaaaaaaa` becomes the first code again in capitals and is dropped as a duplicate; the host of
  // `CCCCCCCC` is foreign, and `DDDDDDDD` is no link.
  const text = `(https://korva.example/davet/AAAAAAAA), korva://davet/BBBBBBBB ya da
    https://korva.example/davet/aaaaaaaa; https://baska.example/davet/CCCCCCCC değil, DDDDDDDD de`;
  expect(inviteCodesIn(text)).toEqual(['AAAAAAAA', 'BBBBBBBB']);
});

test('an invite is shared as what leads others here: under localhost a link would not', async () => {
  expect(sharedInvite('AAAAAAAA')).toBe('https://korva.example/davet/AAAAAAAA');
  // No frame has named an address for others here, so only the bare code remains.
  apiConfig.baseUrl = 'http://localhost:4780';
  expect(sharedInvite('AAAAAAAA')).toBe('AAAAAAAA');
});
