/*
 * Runs the MyBots page in a browser through its hardest order of events: a bot is created while
 * the list of earlier bots is still on its way. The token has to outlast both the late list and a
 * failed copy, and the list has to end up with both bots.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, makeTrouble } from '../../../../tests/pages.ts';
import { leaveChat, openChat } from '../../messaging/composer/chat-for-tests.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import { MyBots } from './MyBots.tsx';

afterEach(() => {
  cleanup();
  leaveChat();
});

test('a bot made before the others are known keeps its token until it is copied, and the others come', async () => {
  const { me } = await openChat();
  // Made through the API, so the page can learn of this bot only from the list request.
  await as(me.token, 'POST /api/bots', { name: 'Eski' });
  // Has to be in place before the render, which sends the request that is held. The hold lasts
  // until late.end(), after the new token is on screen.
  const late = await makeTrouble(me, { on: 'GET /api/bots', hold: true, times: 1 });
  render(
    <>
      <MyBots />
      <ToastHost />
    </>,
  );
  await late.met();
  await userEvent.fill(screen.getByLabelText('Yeni bot'), 'Zar');
  await userEvent.click(screen.getByRole('button', { name: 'Bot oluştur' }));
  const token = await screen.findByText(/^krv_/);
  await late.end();

  // The refusal holds for one call. The second click gets its own answer below, so neither click
  // reaches the real clipboard.
  const write = vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValueOnce(new Error('not allowed'));
  await userEvent.click(screen.getByRole('button', { name: 'Kopyala' }));
  await screen.findByText('Kopyalanamadı');
  write.mockResolvedValueOnce();
  await userEvent.click(screen.getByRole('button', { name: 'Kopyala' }));
  await screen.findByRole('button', { name: 'Kopyalandı' });
  expect(write).toHaveBeenLastCalledWith(token.textContent);

  await userEvent.click(screen.getByRole('button', { name: 'Botlarım' }));
  // Two are Eski from the late list and Zar made here. A list that replaced the new bot, or was
  // dropped for it, would show one.
  await screen.findByText('2/10 bot');
});
