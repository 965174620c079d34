/*
 * Drives the rules page in a real browser, finding the inputs and buttons by their accessible
 * names. Outcomes are checked twice where it matters: in the inputs on the page and in what the
 * API returns. The tests cover editing and saving, a draft that meets a reconnect and the saves of
 * others, and a failed load. Each of them sets up its own server through `manage` and sends
 * requests past the page with `order`.
 */
import { cleanup, screen } from '@testing-library/react';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { cutConnections, makeTrouble } from '../../../../tests/pages.ts';
import { PERMISSIONS as P } from '../../../domain/permissions.ts';
import type { ServerRules } from '../../../domain/records.ts';
import { gateway } from '../../core/gateway/index.ts';
import { serverExtrasStore, uiStore } from '../../core/stores/index.ts';
import { leaveChat } from '../../messaging/composer/chat-for-tests.ts';
import { click, type Managed, manage } from '../server-settings/manager-for-tests.tsx';
import { setupServerExtrasSync } from './server-extras-sync.ts';

afterEach(() => {
  cleanup();
  leaveChat();
});

/**
 * Counts from 1, as the labels do, and waits until the input is there.
 */
const rule = (n: number) => screen.findByRole<HTMLInputElement>('textbox', { name: `Kural ${n}` });
/**
 * Reads the values in the order of the page and without trimming, so blanks and empty rows show in
 * the comparisons. It throws if there is no row at all.
 */
const written = () =>
  screen.getAllByRole<HTMLInputElement>('textbox', { name: /^Kural / }).map(({ value }) => value);
/**
 * Asks the API and not the store, so it proves what was really saved. Null means the server has no
 * rules.
 */
const storedRules = async ({ order, serverId }: Managed) =>
  ((await order(`GET /api/servers/${serverId}/rules`)) as { rules: ServerRules | null }).rules;

test('rules are written, moved by the keyboard, saved tidily and removed', async () => {
  const managed = await manage('rules', P.MANAGE_SERVER);
  await userEvent.fill(await rule(1), ' Saygılı ol ');
  await click('button', 'Kural ekle');
  // Typed without choosing an input first: this works only if adding a rule has moved the focus to
  // the new row.
  await userEvent.keyboard('Reklam yok');
  await click('button', 'Kural ekle');
  // The keys go with a rule, and wait where it can go no further.
  const [, up] = screen.getAllByRole('button', { name: 'Yukarı taşı' });
  up!.focus();
  // The first Enter takes the second rule to the top; the second must change nothing.
  await userEvent.keyboard('{Enter}{Enter}');
  expect(written()).toEqual(['Reklam yok', ' Saygılı ol ', '']);
  // So do clicks, until the pointer moves.
  const [, , last] = screen.getAllByRole('button', { name: 'Yukarı taşı' });
  // The empty third row goes up to the second and then to the first place. The third click has
  // nowhere left to take it.
  await userEvent.tripleClick(last!);
  expect(written()).toEqual(['', 'Reklam yok', ' Saygılı ol ']);
  await userEvent.click(screen.getAllByRole('button', { name: 'Aşağı taşı' })[0]!);
  await userEvent.click(screen.getAllByRole('button', { name: 'Aşağı taşı' })[1]!);
  expect(written()).toEqual(['Reklam yok', ' Saygılı ol ', '']);

  // Must be longer than RULE_TEXT_MAX, or the save button would stay enabled.
  await userEvent.fill(await rule(3), 'x'.repeat(301));
  const save = screen.getByRole<HTMLButtonElement>('button', { name: 'Değişiklikleri kaydet' });
  expect(save.disabled).toBe(true);
  await userEvent.fill(await rule(3), '');
  await userEvent.click(save);
  await screen.findByText('Kurallar kaydedildi');
  expect(await storedRules(managed)).toMatchObject({ message: null, rules: ['Reklam yok', 'Saygılı ol'] });
  // The inputs lose the blanks and the empty row as well, because the form takes over the stored
  // version after saving.
  await vi.waitFor(() => expect(written()).toEqual(['Reklam yok', 'Saygılı ol']));

  // The list is read once, before the first click, so there are two rounds. The first button is
  // looked up anew each time because the rows shift; the last removal leaves one empty row.
  for (const _ of written()) await userEvent.click(screen.getAllByRole('button', { name: 'Kuralı sil' })[0]!);
  await vi.waitFor(() => expect(written()).toEqual(['']));
  await click('button', 'Değişiklikleri kaydet');
  await screen.findByText('Kurallar kaldırıldı');
  expect(await storedRules(managed)).toBeNull();
});

test('what is being written outlives a lost connection and what others save', async () => {
  // Brings the frames about changed rules into the store; without it the form would hear nothing
  // of the saves below. The returned function ends this after the test.
  onTestFinished(setupServerExtrasSync());
  const managed = await manage('rules', P.MANAGE_SERVER);
  const { me, order, serverId } = managed;
  await userEvent.fill(await rule(1), 'yarım');
  // Waits for the reload after the reconnect, which shows as a new `accepted` object. This and the
  // wait for the ready frame must be set up before the cut, or they could miss what they wait for.
  const loaded = new Promise<void>((resolve) => {
    const before = serverExtrasStore.getState().accepted;
    const stop = serverExtrasStore.subscribe(({ accepted }) => {
      if (accepted === before) return;
      stop();
      resolve();
    });
  });
  const ready = new Promise<void>((resolve) => void gateway.onFrame('ready', () => resolve()));
  await cutConnections(me);
  await ready;
  await loaded;
  expect((await rule(1)).value).toBe('yarım');

  // Plays the other person: it saves past the form, which learns of it only through the store.
  const save = (...rules: string[]) =>
    order(`PUT /api/servers/${serverId}/rules`, { message: 'Selam', rules, required: true });
  await save('Bir', 'İki');
  // The draft's own rule was not in the base, so it keeps its place and both new ones are added
  // behind it.
  await vi.waitFor(() => expect(written()).toEqual(['yarım', 'Bir', 'İki']));
  // İki was in the base and is gone now, so its row takes the first added rule, Yeni iki. Üç is
  // left over and comes last.
  await save('Bir', 'Yeni iki', 'Üç');
  await vi.waitFor(() => expect(written()).toEqual(['yarım', 'Bir', 'Yeni iki', 'Üç']));
  await userEvent.fill(await rule(2), '');
  await click('button', 'Değişiklikleri kaydet');
  await screen.findByText('Kurallar kaydedildi');
  const rules = ['yarım', 'Yeni iki', 'Üç'];
  // Message and switch were not touched in the draft, so they come from the other person's save.
  expect(await storedRules(managed)).toEqual({ message: 'Selam', rules, required: true });
  await vi.waitFor(() => expect(written()).toEqual(rules));
});

test('rules that can’t be loaded can’t be written over', async () => {
  // Starts on another page, so that the failing answer is in place before the rules page opens.
  const { me, order, serverId } = await manage('general', P.MANAGE_SERVER);
  await order(`PUT /api/servers/${serverId}/rules`, { message: null, rules: ['Asıl'], required: false });
  const trouble = await makeTrouble(me, { on: `GET /api/servers/${serverId}/rules`, status: 503 });
  // Forgets the loaded rules, which makes the page ask for them again.
  serverExtrasStore.setState({ rules: {} });
  uiStore.getState().openServerSettings(serverId, 'rules');
  await screen.findByRole('button', { name: 'Tekrar dene' });
  expect(screen.queryByRole('textbox')).toBeNull();
  await trouble.end();
  await click('button', 'Tekrar dene');
  expect((await rule(1)).value).toBe('Asıl');
});
