/*
 * Tests which addresses in a text get cards, and how the link, video and Spotify cards behave once
 * rendered. Requests are answered by spies on `restApi`, while the caches and components are the
 * real ones. The link cache lives as long as the module and isn't emptied between tests, so each
 * rendering test uses hosts of its own.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { LinkEmbed } from '../../../domain/records.ts';
import { ApiError, apiConfig, restApi } from '../../core/api/index.ts';
import { loadWhatIsNeededSoon } from '../../core/load-soon.ts';
import { prefsStore } from '../../core/stores/index.ts';
import '../../shell/theme/theme.css';
import { linkEmbedUrls, spotifyLinks } from './addresses.ts';
import { LinkEmbeds } from './LinkEmbeds.tsx';
import { SpotifyCard } from './SpotifyCard.tsx';

await loadWhatIsNeededSoon();

const linkEmbed = vi.spyOn(restApi, 'linkEmbed');
/**
 * `fields` come last and can replace even the url, which lets an answer differ from the address
 * asked for.
 */
const card = (url: string, fields: Partial<LinkEmbed> = {}): LinkEmbed => ({
  kind: 'link',
  url,
  title: `Başlık ${url}`,
  ...fields,
});

// The reset also clears the call count, on which the retry test relies.
beforeEach(() => {
  linkEmbed.mockReset().mockImplementation(async (url) => card(url));
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  prefsStore.getState().set({ linkEmbeds: true });
});

const track = 'https://open.spotify.com/intl-tr/track/abc1';

// In order: a full stop after a link and a duplicate; code, hidden text and angle brackets; the
// limit of three; the app's own links, in either case; music, which has its own card; and an
// address of 2064 characters, over the limit of 2048.
test.each([
  ['bak https://a.example/b. https://a.example/b', ['https://a.example/b']],
  ['`https://a.example` ||https://b.example|| <https://c.example> https://d.example', ['https://d.example']],
  [
    'http://1.example http://2.example http://3.example http://4.example',
    ['http://1.example', 'http://2.example', 'http://3.example'],
  ],
  [
    'https://korva.example/davet/ABCD2345 https://korva.example/Mesaj/a/b/c https://korva.example/',
    ['https://korva.example/'],
  ],
  [`${track}?si=1 https://a.example`, ['https://a.example']],
  [`https://${'a'.repeat(2048)}.example`, []],
])('%s has cards for %j', (text, addresses) => {
  vi.spyOn(apiConfig, 'baseUrl', 'get').mockReturnValue('https://korva.example');
  expect(linkEmbedUrls(text)).toEqual(addresses);
});

test('music by its links', () => {
  // The album is valid but third, and only two are kept. The user page matches no known kind.
  const links = [track, 'https://spotify.link/Xy9', 'https://open.spotify.com/album/a'];
  expect(spotifyLinks(`${links.join(' ')} https://open.spotify.com/user/a`)).toEqual(links.slice(0, 2));
});

test('cards come when wanted, and never lead anywhere but to the web', async () => {
  // The second answer carries a `data:` address, so it is refused and draws no card. The tags in
  // the other title must come out as plain text.
  linkEmbed.mockImplementation(async (url) =>
    card(url, url.includes('kotu') ? { url: 'data:text/html,a' } : { title: '<b>Başlık</b>' }),
  );
  render(<LinkEmbeds text="https://iyi.example https://kotu.example" />);
  const link = await screen.findByRole('link', { name: '<b>Başlık</b>' });
  expect(link.getAttribute('href')).toBe('https://iyi.example');
  expect(screen.getAllByRole('link')).toHaveLength(1);
  act(() => prefsStore.getState().set({ linkEmbeds: false }));
  expect(screen.queryByRole('link')).toBeNull();
});

test('a server in trouble is asked again after a while, a missing page never', async () => {
  // Only `performance` is faked; animation frames and the timers behind `waitFor` must go on
  // running.
  vi.useFakeTimers({ toFake: ['performance'] });
  linkEmbed.mockImplementation(async (url) => {
    throw new ApiError('x', 'Olmadı', url.includes('mesgul') ? 503 : 404);
  });
  const look = async (requests: number) => {
    render(<LinkEmbeds text="https://mesgul.example https://yok.example" />);
    // Two frames let the intersection observer report. On the second look the count is already 2,
    // so `waitFor` alone would pass before a wrong request could be made.
    await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
    await vi.waitFor(() => expect(linkEmbed).toHaveBeenCalledTimes(requests));
    await act(async () => {});
    cleanup();
  };
  // Two requests at first, none on the second look, then one more after 30 seconds: the 503 is
  // retried, the 404 isn't.
  await look(2);
  await look(2);
  vi.advanceTimersByTime(30_000);
  await look(3);
  expect(linkEmbed).toHaveBeenLastCalledWith('https://mesgul.example');
});

test('one video plays at a time', async () => {
  linkEmbed.mockImplementation(async (url) =>
    card(url, { kind: 'video', provider: 'youtube', video_id: 'abc"&x=1', video_start: 90 }),
  );
  render(<LinkEmbeds text="https://v1.example https://v2.example" />);
  await vi.waitFor(() => expect(screen.getAllByRole('button')).toHaveLength(2));
  fireEvent.click(screen.getAllByRole('button')[0]!);
  const first = document.querySelector('iframe')!;
  expect(first.src).toBe(
    'https://www.youtube-nocookie.com/embed/abc%22%26x%3D1?autoplay=1&rel=0&playsinline=1&start=90',
  );
  // The first card is now a frame, so the one button left belongs to the second.
  fireEvent.click(screen.getByRole('button'));
  expect(document.querySelectorAll('iframe')).toHaveLength(1);
  expect(first.isConnected).toBe(false);
});

test('an invitation to listen together needs no answer, other music does', async () => {
  vi.spyOn(restApi, 'spotifyEmbed').mockRejectedValue(new ApiError('x', 'Olmadı', 404));
  await act(async () => {
    render(
      <>
        <SpotifyCard address="https://open.spotify.com/socialsession/a" from="Ece" />
        <SpotifyCard address={track} from="Ece" />
      </>,
    );
  });
  expect(screen.getByText('Ece birlikte dinlemeye çağırıyor')).toBeTruthy();
  // Both cards carry this class while they wait, one as the invitation and one as a skeleton. The
  // 404 removes only the skeleton.
  await vi.waitFor(() => expect(document.querySelectorAll('.music-card')).toHaveLength(1));
});
