import { cleanup, render, screen, within } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { DEFAULT_QUIET_HOURS, MAX_KEYWORDS, MUTE_FOREVER, notifyStore } from '../../../core/notices/index.ts';
import { type ClientState, ClientStore } from '../../../core/store/index.ts';
import { ToastHost } from '../../../shell/kit/index.ts';
import '../../../shell/theme/theme.css';
import { ServerNotifySettings } from '../../server-notify/ServerNotifySettings.tsx';
import { MentionKeywordSettings } from './MentionKeywordSettings.tsx';
import { describeDays, minutesToClock, parseClock } from './quiet-hours-text.ts';
import { QuietHoursSettings } from './QuietHoursSettings.tsx';

afterEach(() => {
  cleanup();
  notifyStore
    .getState()
    .set({ servers: {}, channels: {}, channelLevels: {}, keywords: [], quiet: DEFAULT_QUIET_HOURS });
  ClientStore.setState({ details: {} });
});

test.each([
  ['7:05', 425],
  ['23:59:10', 1439],
  ['7:5', undefined],
  ['24:00', undefined],
  ['', undefined],
])('the time "%s" is %s minutes', (text, minutes) => {
  expect(parseClock(text)).toBe(minutes);
  if (minutes !== undefined) expect(parseClock(minutesToClock(minutes))).toBe(minutes);
});

test.each([
  [[6, 0, 1, 2, 3, 4, 5], 'Her gün'],
  [[5, 4, 3, 2, 1], 'Hafta içi'],
  [[0, 6], 'Hafta sonu'],
  [[0, 3, 1], 'Pzt, Çar, Paz'],
])('the days %s read "%s"', (days, text) => expect(describeDays(days)).toBe(text));

test('quiet hours: days and times are summed up, and go back to what is usual', async () => {
  render(<QuietHoursSettings />);
  await userEvent.click(screen.getByRole('switch', { name: 'Sessiz saatler' }));
  await userEvent.fill(screen.getByLabelText('Bitiş'), '23:00');
  for (const day of ['Cumartesi', 'Pazar']) {
    await userEvent.click(screen.getByRole('button', { name: day }));
  }
  expect(screen.getByText('Bütün gün')).toBeTruthy();
  expect(screen.getByText('Hafta içi, 23:00–23:00')).toBeTruthy();
  await userEvent.click(screen.getByRole('button', { name: /^Varsayılana dön/ }));
  expect(notifyStore.getState().quiet).toEqual({ ...DEFAULT_QUIET_HOURS, enabled: true });
  expect(screen.queryByRole('button', { name: /^Varsayılana dön/ })).toBeNull();
});

test('keywords are added once each, and no more than there is room for', async () => {
  render(
    <>
      <MentionKeywordSettings />
      <ToastHost />
    </>,
  );
  const add = (text: string) => userEvent.type(screen.getByRole('textbox'), `${text}{Enter}`);
  await add(' rank   ed , turnuva,TURNUVA');
  expect(notifyStore.getState().keywords).toEqual(['rank ed', 'turnuva']);
  await userEvent.click(screen.getByRole('button', { name: 'turnuva kelimesini kaldır' }));
  await add(Array.from({ length: MAX_KEYWORDS }, (_, n) => `k${n}`).join(','));
  await screen.findByText(`En çok ${MAX_KEYWORDS} kelime eklenebilir.`);
  expect(notifyStore.getState().keywords).toHaveLength(MAX_KEYWORDS);
  expect(notifyStore.getState().keywords[0]).toBe('rank ed');
  await add('bir tane daha');
  expect(await screen.findAllByText(`En çok ${MAX_KEYWORDS} kelime eklenebilir.`)).toHaveLength(2);
});

/** As much of a server as the dialog reads. */
const openServer = (members: number) => {
  const channels = [
    { id: 'ses', name: 'Oda', kind: 'voice', position: 0 },
    { id: 'yazi', name: 'genel', kind: 'text', position: 1 },
  ];
  const details = {
    channels,
    members: Array.from({ length: members }),
  } as unknown as ClientState['details'][string];
  ClientStore.setState({ details: { s: details } });
  render(<ServerNotifySettings serverId="s" />);
};

test.each([
  [100, 'Tüm mesajlar', /^Küçük sunucularda/],
  [101, 'Yalnızca @bahsetmeler', /^100 kişiden büyük/],
])('a server of %i people is recommended "%s"', async (members, level, note) => {
  openServer(members);
  const isChosen = (name: string) =>
    screen.getByRole('radio', { name: new RegExp(`^${name}`) }).getAttribute('aria-checked');
  expect(isChosen(level)).toBe('true');
  expect(screen.getByText(note)).toBeTruthy();
  await userEvent.click(screen.getByRole('radio', { name: /^Hiçbiri/ }));
  await userEvent.click(screen.getByRole('button', { name: 'Öneriye dön' }));
  expect(isChosen(level)).toBe('true');
  expect(screen.getByText(note)).toBeTruthy();
});

test('a muted server keeps its level, and its mute can be given an end', async () => {
  openServer(3);
  const ofServer = () => notifyStore.getState().servers.s;
  await userEvent.click(screen.getByRole('radio', { name: /^Hiçbiri/ }));
  await userEvent.click(screen.getByRole('switch', { name: 'Sunucuyu sessize al' }));
  expect(ofServer()).toEqual({ level: 'none', mutedUntil: MUTE_FOREVER });
  await userEvent.click(screen.getByRole('button', { name: 'Sessize alma süresi: Ben açana kadar' }));
  await userEvent.click(screen.getByRole('menuitemradio', { name: '8 saat' }));
  expect(ofServer()!.mutedUntil! - Date.now()).toBeGreaterThan(7.9 * 3_600_000);
  await screen.findByRole('button', { name: /^Sessize alma süresi: bitiş/ });
  await userEvent.click(screen.getByRole('switch', { name: 'Sunucuyu sessize al' }));
  expect(ofServer()).toEqual({ level: 'none', mutedUntil: null });
});

test('a channel can differ from its server, or only be muted', async () => {
  openServer(3);
  notifyStore.getState().muteChannel('ses', null);
  const row = async (name: string) => within((await screen.findByText(name)).closest('li')!);
  await userEvent.click((await row('Oda')).getByRole('button', { name: 'Kanalın sesini aç' }));
  expect(screen.queryByText('Oda')).toBeNull();
  await userEvent.click(screen.getByRole('button', { name: 'Kanal ekle' }));
  await userEvent.click(screen.getByRole('menuitem', { name: 'genel' }));
  expect(notifyStore.getState().channelLevels).toEqual({ yazi: 'all' });
  await userEvent.click((await row('genel')).getByRole('button', { name: 'Sunucu varsayılanına dön' }));
  expect(notifyStore.getState().channelLevels).toEqual({});
});
