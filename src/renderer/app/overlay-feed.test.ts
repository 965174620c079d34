/*
 * Puts a signed-in user into a voice channel through the stores and reads what the overlay feed
 * hands to the recorded `setOverlay`.
 */
import { expect, test } from 'vitest';
import { recordKorva } from '../../bridge/recording.ts';
import { signUp } from '../../../tests/pages.ts';
import { ClientStore } from '../core/store/index.ts';
import { voiceState } from '../core/store/records-for-tests.ts';
import { voiceSessionStore } from '../core/voice/index.ts';
import { setupOverlayFeed } from './overlay-feed.ts';

test('the overlay hears who is in my channel, only while I play, and only of changes', async () => {
  const { user } = await signUp('oyuncu');
  const desktop = recordKorva();
  // The first argument of the latest call, or undefined if there was none.
  const last = () => desktop.calls('setOverlay').at(-1)?.[0];
  setupOverlayFeed();

  ClientStore.setState({ me: user });
  voiceSessionStore.setState({ status: 'connected', channelId: 'oda', serverId: 'masa' });
  ClientStore.getState().handle({
    t: 'voice_state_update',
    d: voiceState(user.id),
  });
  // Being connected isn't enough: without an activity the overlay is hidden and its member list
  // empty.
  expect(last()).toMatchObject({ visible: false, members: [] });

  ClientStore.getState().setMyActivity({ name: 'Tavla', started_at: '2025-01-31T09:05:00.000Z', icon: null });
  voiceSessionStore.setState({ muted: true });
  expect(last()).toMatchObject({ visible: true, members: [{ id: user.id, muted: true, speaking: false }] });

  // Muting again sets the same value, so the count must stay: equal contents aren't sent twice.
  const count = desktop.calls('setOverlay').length;
  voiceSessionStore.setState({ muted: true });
  expect(desktop.calls('setOverlay')).toHaveLength(count);
  desktop.remove();
});
