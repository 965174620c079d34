/*
 * Follows the overlay feed from the stores to the recorded host: first a lone user in a voice
 * channel, then a second member silenced by the server, then the settings page. The steps build on
 * each other, since each expectation reads the latest `setOverlay` call on top of the state left
 * by the steps before.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { recordKorva } from '../../bridge/recording.ts';
import { signUp } from '../../../tests/pages.ts';
import { ClientStore } from '../core/store/index.ts';
import { atTheTable, member, voiceState } from '../core/store/records-for-tests.ts';
import { voiceSessionStore } from '../core/voice/index.ts';
import { OverlaySettings } from '../settings/pages/desktop/OverlaySettings.tsx';
import { setupOverlayFeed } from './overlay-feed.ts';

test('the overlay hears who is in my channel, only while I play, and only of changes', async () => {
  const { user } = await signUp('oyuncu');
  const desktop = recordKorva();
  const last = () => desktop.calls('setOverlay').at(-1)?.[0];
  setupOverlayFeed();

  ClientStore.setState({ me: user });
  voiceSessionStore.setState({ status: 'connected', channelId: 'oda', serverId: 'masa' });
  ClientStore.getState().handle({
    t: 'voice_state_update',
    d: voiceState(user.id),
  });
  // Connected but without an activity, so there is nothing to show yet.
  expect(last()).toMatchObject({ visible: false, members: [] });

  ClientStore.getState().setMyActivity({ name: 'Tavla', started_at: '2025-01-31T09:05:00.000Z', icon: null });
  voiceSessionStore.setState({ muted: true });
  expect(last()).toMatchObject({ visible: true, members: [{ id: user.id, muted: true, speaking: false }] });

  const { details } = atTheTable();
  details!.masa!.members.push(member('can'));
  ClientStore.setState({ details });
  // Only the server's flags are given here; the overlay must receive them as plain `muted` and
  // `deafened`.
  const silenced = voiceState('can', { server_muted: true, server_deafened: true });
  ClientStore.getState().handle({ t: 'voice_state_update', d: silenced });
  // The empty object accepts whatever the first member holds, but the list must still have exactly
  // two entries.
  expect(last()).toMatchObject({ members: [{}, { id: 'can', muted: true, deafened: true }] });

  const count = desktop.calls('setOverlay').length;
  voiceSessionStore.setState({ muted: true });
  expect(desktop.calls('setOverlay')).toHaveLength(count);

  // The page is rendered with the recorded host, and its choices must reach the overlay through
  // the feed that is already running.
  render(<OverlaySettings korva={desktop.korva} />);
  for (const name of ['Sağ alt', 'Büyük', 'Yalnızca ad'])
    await userEvent.click(screen.getByRole('radio', { name }));
  (await screen.findByRole('slider')).focus();
  await userEvent.keyboard('{ArrowLeft}');
  expect(last()).toMatchObject({ corner: 'br', look: { size: 'lg', avatars: false, opacity: 95 } });
  // The activity and the channel are still there, so it is the switch alone that hides the overlay
  // and empties its list.
  await userEvent.click(screen.getByRole('switch', { name: 'Bindirmeyi göster' }));
  expect(last()).toMatchObject({ visible: false, members: [] });
  cleanup();
  desktop.remove();
});
