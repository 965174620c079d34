import type { Id } from '../../domain/records.ts';
import { ClientStore, valuesOf } from '../core/store/index.ts';
import { voiceSessionStore } from '../core/voice/index.ts';
import { isWatchingStreamer } from '../shell/channels/index.ts';

interface StreamViewers {
  /** Everybody else in my voice channel. */
  inChannel: ReadonlySet<Id>;
  /** Those of them who watch my stream. */
  ids: ReadonlySet<Id>;
}

/** Null while I don't stream, which is not the same as a stream that nobody watches. */
export function currentViewers(): StreamViewers | null {
  const { sharing, channelId, status } = voiceSessionStore.getState();
  const { me, voiceStates } = ClientStore.getState();
  if (!me || !sharing || !channelId || status === 'idle') return null;
  const others = valuesOf(voiceStates).filter(
    (state) => state.channel_id === channelId && state.user_id !== me.id,
  );
  const viewers = others.filter((state) => isWatchingStreamer(state, me.id));
  return {
    inChannel: new Set(others.map(({ user_id }) => user_id)),
    ids: new Set(viewers.map(({ user_id }) => user_id)),
  };
}
