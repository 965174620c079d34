/*
 * Checks what the leaderboard in the game panel shows for full, empty, refused and malformed
 * answers, and tests the ranking of games on its own without rendering. The screen tests go
 * through openLeaderboard, which puts the fetch mock in place before it renders and clicks. The
 * store is filled anew before each test; afterwards the tree is removed and the mocks are
 * restored.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { SERVER_MARK } from '../../domain/frames.ts';
import type { LeaderboardRow } from '../../domain/records.ts';
import { ClientStore } from '../core/store/index.ts';
import { atTheTable, channel } from '../core/store/records-for-tests.ts';
import '../shell/theme/theme.css';
import { topPlayedGames } from './GameLeaderboard.tsx';
import { GamePanel } from './GamePanel.tsx';

const score = (played: number, won = 0) => ({ played, won });
const rows: LeaderboardRow[] = [
  {
    user_id: 'veli',
    chips: 1_250_000,
    stats: { okey: score(3, 1), okey_el: score(12, 5), tavla: score(9, 4) },
  },
  { user_id: 'ali', chips: 640, stats: { king_el: score(8, 2) } },
];

/** Opens the leaderboard of somebody who isn't in the channel; the server answers this. */
async function openLeaderboard(body: object, status = 200) {
  const answer = Response.json(body, { status, headers: { [SERVER_MARK]: '1' } });
  const requests = vi.spyOn(window, 'fetch').mockResolvedValue(answer);
  render(<GamePanel channel={channel('oda', { kind: 'voice' })} wide />);
  await userEvent.click(screen.getByRole('button', { name: 'Sıralama' }));
  // One click makes exactly one request. A second one would also fail here, because the whole list
  // of addresses is compared.
  expect(requests.mock.calls.map(([address]) => String(address))).toEqual([
    expect.stringMatching(/\/api\/servers\/masa\/game-stats$/),
  ]);
}

beforeEach(() => ClientStore.setState(atTheTable()));
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

test('four games at most: by games and hands together, then by their order', () => {
  // 'pisti' has 3 games and 4 hands, 7 together, and so ties with 'vampir', which stands first
  // here but must come second. 'slot' has 2 + 0 and falls out as the fifth.
  const stats = {
    vampir: score(7),
    slot: score(2),
    poker: score(4),
    pisti: score(3),
    pisti_el: score(4),
    dama: score(9),
    slot_el: score(0),
  };
  expect(topPlayedGames(stats).map(({ kind, n }) => [kind, n])).toEqual([
    ['dama', 9],
    ['pisti', 7],
    ['vampir', 7],
    ['poker', 4],
  ]);
});

test('everybody with their chips and games; whole games go before hands', async () => {
  await openLeaderboard({ rows });
  const [first, mine] = await screen.findAllByRole('listitem');
  // Okey leads with 3 + 12 = 15 against 9 for Tavla, yet only its whole games are shown, 1 won of
  // 3.
  expect(first).toHaveTextContent(/^1.*1\.250\.000 fiş101 1\/3Tavla 4\/9$/);
  expect(mine).toHaveTextContent(/640 fişKing 8 el$/);
  expect(mine).toHaveAttribute('aria-current', 'true');
  // The same button closes the leaderboard again.
  await userEvent.click(screen.getByRole('button', { name: 'Sıralama' }));
  screen.getByText('Oynamak ve masayı görmek için bu ses kanalına katıl.');
});

test.each([
  ['nobody has played', { rows: [] }, 200, 'Henüz kimse oynamadı. İlk eli sen aç!'],
  ['a refusal', { error: 'Olmaz.' }, 403, 'Sıralama yüklenemedi.'],
  ['an answer without rows', {}, 200, 'Sıralama yüklenemedi.'],
])('%s', async (_, body, status, text) => {
  await openLeaderboard(body, status);
  await screen.findByText(text);
});
