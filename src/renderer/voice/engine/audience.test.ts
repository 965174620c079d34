/*
 * Checks who is allowed what is sent from here, and whose tracks are taken, in a room that doesn't
 * know the channel. A test enters with some people, which fills the stores and a fake room and
 * then opens the audience. Later changes go through ClientStore, and mayCome asks the engine what
 * it now thinks of a person.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { VoiceState } from '../../../domain/records.ts';
import { ClientStore, voiceStateKey } from '../../core/store/index.ts';
import { user, voiceState } from '../../core/store/records-for-tests.ts';
import { IDLE_VOICE_SESSION, voiceSessionStore } from '../../core/voice/index.ts';
import { voice } from './index.ts';
import { type RemoteTrackPublication, Track, type VoiceRoom } from './media-room.ts';

const { Source, Kind } = Track;
const tell = vi.fn();

/** In a room that lets everybody in, with these people in the channels. */
function enter(...states: VoiceState[]): void {
  voiceSessionStore.setState({ ...IDLE_VOICE_SESSION, status: 'connected', channelId: 'oda' });
  show(...states);
  const localParticipant = {
    identity: 'ben',
    videoTrackPublications: new Map([['kamera', {}]]),
    setTrackSubscriptionPermissions: tell,
  };
  // The room must be there before the audience opens: without one tellAudience returns and nothing
  // is told.
  voice.room = { localParticipant, remoteParticipants: new Map() } as unknown as VoiceRoom;
  // With true the audience would be undefined, and isAdmitted would let everybody in.
  voice.openAudience(false);
}

/**
 * voiceStates is replaced as a whole, so a call without people leaves the channel empty.
 */
const show = (...states: VoiceState[]) =>
  ClientStore.setState({
    me: user('ben'),
    voiceStates: Object.fromEntries(states.map((state) => [voiceStateKey(state), state])),
  });

const mayCome = (id: string, source = Source.Microphone, kind = Kind.Audio) =>
  voice.isAdmitted(id, { source, kind } as RemoteTrackPublication);

afterEach(() => {
  voice.room = null;
  voice.audience = undefined;
  vi.useRealTimers();
});

test('a room that knows nothing of the channel is told who may have what, and only those are taken from it', () => {
  enter(
    voiceState('ben'),
    voiceState('ayse'),
    voiceState('deaf', { server_deafened: true }),
    voiceState('mute', { server_muted: true }),
    voiceState('elsewhere', { channel_id: 'mutfak' }),
  );
  // The user's own id and the one in another channel are left out. Someone deafened gets just the
  // ids of the video publications, here 'kamera'.
  expect(tell).toHaveBeenCalledWith(false, [
    { participantIdentity: 'ayse', allowAll: true },
    { participantIdentity: 'deaf', allowedTrackSids: ['kamera'] },
    { participantIdentity: 'mute', allowAll: true },
  ]);
  // Being deafened limits what a person receives, not what they send, so their microphone still
  // comes in.
  expect(['ayse', 'deaf', 'mute', 'elsewhere', 'nobody'].filter((id) => mayCome(id))).toEqual([
    'ayse',
    'deaf',
  ]);
  expect(mayCome('mute', Source.Camera, Kind.Video)).toBe(true);
  // It would pass by the mute.
  expect(mayCome('mute', Source.Camera, Kind.Audio)).toBe(false);
});

test('when Korva has been started anew the others go on talking, but not who is sent away', () => {
  vi.useFakeTimers();
  enter(voiceState('ayse'), voiceState('can'));
  // Neither has said that they left, so both are kept and a second review is set for 10 seconds
  // later.
  show();
  expect([mayCome('ayse'), mayCome('can')]).toEqual([true, true]);
  const { handle } = ClientStore.getState();
  handle({ t: 'voice_state_update', d: voiceState('can') });
  // This is a leave that was told, so nobody waits for the return: can goes at once while ayse is
  // still kept.
  handle({ t: 'voice_state_update', d: voiceState('can', { channel_id: null }) });
  vi.advanceTimersByTime(1000);
  expect([mayCome('ayse'), mayCome('can')]).toEqual([true, false]);
  // The clock now stands at 11,000 ms, past the 10,000 of the late review, which keeps nobody who
  // is still missing.
  vi.advanceTimersByTime(10_000);
  expect(mayCome('ayse')).toBe(false);
});
