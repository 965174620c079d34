/*
 * Drives the bots page and the directory of the server settings as a user would. publish signs up
 * another account and makes a public bot with it; manage then opens a settings page with just the
 * given rights. The tests wait for texts to appear before they go on, since each step depends on
 * an answer.
 */
import { cleanup, screen, within } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeTrouble, signUp, as } from '../../../../tests/pages.ts';
import { PERMISSIONS as P } from '../../../domain/permissions.ts';
import type { BotListing } from '../../../domain/records.ts';
import { leaveChat } from '../../messaging/composer/chat-for-tests.ts';
import { click, manage } from '../server-settings/manager-for-tests.tsx';

afterEach(() => {
  cleanup();
  leaveChat();
});

/** Somebody's bot that everybody may add. */
async function publish(name: string) {
  const { token } = await signUp('botcu');
  const { bot } = (await as(token, 'POST /api/bots', { name })) as { bot: BotListing };
  await as(token, `PATCH /api/bots/${bot.bot.id}`, { public: true, description: 'Selam verir. !selam' });
  return bot.bot;
}

test('a bot is found by its id, added, and removed by who may; only the text that stands there counts', async () => {
  const { me, order, mine } = await manage('bots', P.MANAGE_SERVER);
  const [slow, wanted] = [await publish('Yavaş'), await publish('Zil')];
  const field = await screen.findByRole('textbox', { name: /^Bot kimliği/ });
  // Holds back the answer for the first bot, so that it arrives when the field already has the
  // second id. The late answer must not replace what is shown.
  const late = await makeTrouble(me, { on: `GET /api/bots/${slow.id}/info`, hold: true });
  await userEvent.fill(field, slow.id);
  await late.met();
  await userEvent.fill(field, ` ${wanted.id} `);
  await screen.findByText('Zil');
  await late.end();
  // No bot has this id. Waiting for the message first gives the held answer time to do harm before
  // its absence is checked.
  await userEvent.fill(field, '-'.repeat(36));
  await screen.findByText(/Bot bulunamadı/);
  expect(screen.queryByText('Yavaş')).toBeNull();

  await userEvent.fill(field, wanted.id);
  await click('button', 'Sunucuya ekle');
  await screen.findByText('Bağlı değil');
  // Removing takes another right.
  expect(screen.queryByRole('button', { name: 'Çıkar' })).toBeNull();
  // The role's permissions are set as a whole, so MANAGE_SERVER is joined in again with |.
  await order(`PATCH /api/roles/${mine.id}`, { permissions: P.MANAGE_SERVER | P.KICK_MEMBERS });
  await click('button', 'Çıkar');
  await screen.findByText('Zil çıkarılsın mı?');
  // The row and the dialog both have a button of this name; the dialog's comes last in the
  // document.
  screen.getAllByRole('button', { name: 'Çıkar' }).at(-1)!.click();
  await screen.findByText('Bu sunucuda henüz bot yok.');
});

test('a bot of the directory is added to this server once', async () => {
  // The random ending keeps this name apart from bots of other runs.
  const name = `Selamcı ${crypto.randomUUID().slice(-6)}`;
  await publish(name);
  await manage('directory', P.MANAGE_SERVER);
  // Typed in capitals, to show that the search ignores case.
  await userEvent.fill(await screen.findByRole('searchbox', { name: 'Bot ara' }), name.toUpperCase());
  const card = within((await screen.findByText(name)).closest('li')!);
  await userEvent.click(card.getByRole('button', { name: 'Ekle' }));
  await screen.findByText('Denemek için bir metin kanalına !selam yaz.');
  card.getByText('1 sunucuda');
  await vi.waitFor(() =>
    expect(card.getByRole<HTMLButtonElement>('button', { name: 'Bu sunucuda' }).disabled).toBe(true),
  );
});
