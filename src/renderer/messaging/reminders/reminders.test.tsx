/*
 * Tests the arithmetic of reminder times with fixed moments, and then reminders on screen: one set
 * through menu and dialog, one fired directly. The screen tests work on a real message, posted to
 * a chat that is opened before each test and left after it.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, makeTrouble } from '../../../../tests/pages.ts';
import type { Message } from '../../../domain/records.ts';
import { localTime } from '../../core/local-time.ts';
import { savedStore } from '../../shell/inbox/saved-store.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import '../../shell/theme/theme.css';
import { MessageContextMenu } from '../actions/MessageContextMenu.tsx';
import { ChatDialogs } from '../ChatDialogs.tsx';
import { type Chat, leaveChat, openChat } from '../composer/chat-for-tests.ts';
import { fireReminder } from './fire-reminder.ts';
import { proposedTime, reminderPresets, reminderProblem } from './reminder-times.ts';

/**
 * Text with a time but no zone is read as local time, the same zone in which tomorrowMorning and
 * localTime work. With a Z at the end, the expected hours would depend on the computer.
 */
const at = (text: string) => Date.parse(text);
const SECOND = 1000;
const DAY = 86_400_000;

// An hour is added before rounding up: 22:50 gives 23:50 and so midnight of the next month, 09:00
// gives 10:00 and stays there, 09:01 gives 10:01 and so 10:15.
test.each([
  ['2025-01-31T22:50', '2025-02-01T00:00'],
  ['2025-01-31T09:00', '2025-01-31T10:00'],
  ['2025-01-31T09:01', '2025-01-31T10:15'],
])('at %s the dialog proposes %s', (now, proposed) => expect(proposedTime(at(now))).toBe(at(proposed)));

// At ten past midnight the morning still means that of the next calendar day, not the one nine
// hours away. The test takes the last preset, so the order of the list matters here.
test('the next morning comes after midnight too', () => {
  const { at: morning } = reminderPresets(at('2025-01-31T00:10')).at(-1)!;
  expect(localTime(morning)).toEqual({ date: '2025-02-01', time: '09:00' });
});

// The present is 1000 here. A minute ahead is 61000, which equals the limit and passes; 31000 is
// below it. The && hands undefined on as it is.
test.each([
  ['nothing', undefined, 'Tarih ve saat seç.'],
  ['30 seconds', 30 * SECOND, 'Gelecekte bir zaman seç.'],
  ['a minute', 60 * SECOND, undefined],
  ['366 days', 366 * DAY, 'En geç bir yıl sonrası seçilebilir.'],
])('%s ahead', (_, ahead, problem) => expect(reminderProblem(ahead && 1000 + ahead, 1000)).toBe(problem));

let chat: Chat;
let message: Message;

// Stands at the top level, so it runs before the tests of plain arithmetic too.
beforeEach(async () => {
  chat = await openChat();
  const path = `POST /api/channels/${chat.channel.id}/messages`;
  message = (await as(chat.me.token, path, { content: 'Fırını kapat' })) as Message;
});

afterEach(() => {
  cleanup();
  leaveChat();
});

test('a reminder is set from the message’s menu, and a refused one isn’t kept', async () => {
  render(
    <>
      <ChatDialogs />
      <ToastHost />
    </>,
  );
  const rights = { mine: true, canPin: false, canDelete: false };
  const menu = render(
    <MessageContextMenu {...rights} message={message} at={{ x: 0, y: 0 }} onClose={() => menu.unmount()} />,
  );
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Bana hatırlat' }));
  await userEvent.click(await screen.findByRole('menuitem', { name: /^Özel tarih/ }));
  const dialog = await screen.findByRole('dialog', { name: 'Bana hatırlat' });
  expect(dialog.textContent).toContain('Fırını kapat');

  // The first attempt meets a 503, and the store must end up empty. Only after the trouble has
  // ended is the button clicked again, in the same dialog, which therefore has to stay open after
  // a failure.
  const trouble = await makeTrouble(chat.me, { on: 'PUT /api/users/@me/reminders/', status: 503 });
  await userEvent.click(screen.getByRole('button', { name: 'Hatırlatıcı kur' }));
  await trouble.met();
  await expect.poll(() => savedStore.getState().saved).toEqual({});
  await trouble.end();
  await userEvent.click(await screen.findByRole('button', { name: 'Hatırlatıcı kur' }));
  await screen.findByText(/^Hatırlatıcı kuruldu: /);
  // A reminder puts its message into the saved store without marking it as saved.
  expect(savedStore.getState().saved[message.id]).toMatchObject({ saved: false, reminded_at: null });
});

test('a due reminder tells what it is about', async () => {
  render(<ToastHost />);
  const remind_at = new Date().toISOString();
  fireReminder({
    message,
    server_id: null,
    saved: false,
    saved_at: null,
    remind_at,
    reminded_at: remind_at,
  });
  await screen.findByText(`Hatırlatıcı: ${message.author.display_name}`);
  await screen.findByText('Fırını kapat');
  screen.getByRole('button', { name: 'Mesaja git' });
});
