import { useShallow } from 'zustand/react/shallow';
import type { Id } from '../../domain/records.ts';
import { useLocallyMuted } from '../core/people/index.ts';
import { ClientStore } from '../core/store/index.ts';
import { type ConnectionQuality, type VideoTrack, voiceSessionStore } from '../core/voice/index.ts';

interface TileState {
  isMe: boolean;
  speaking: boolean;
  quality: ConnectionQuality;
  streaming: boolean;
  /** I don't hear them. */
  localMuted: boolean;
  camera: VideoTrack | undefined;
}

/** What the tile of one person shows. It is drawn again for nobody else's speech, camera or connection. */
export function useTileState(userId: Id): TileState {
  const isMe = ClientStore(({ me }) => me?.id === userId);
  const localMuted = useLocallyMuted(userId);
  const live = voiceSessionStore(
    useShallow(({ selfSpeaking, speaking, quality, streamers, cameraTracks }) => ({
      speaking: isMe ? selfSpeaking : Boolean(speaking[userId]),
      quality: quality[userId] ?? 'unknown',
      streaming: streamers.includes(userId),
      camera: cameraTracks[userId],
    })),
  );
  return { isMe, localMuted, ...live };
}
