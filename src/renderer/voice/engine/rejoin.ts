import type { Id } from '../../../domain/records.ts';
import type { VoiceEngine } from './voice-engine.ts';

export const rejoin: (
  engine: VoiceEngine,
  serverId: Id | null,
  channelId: Id,
) => Promise<void> = async () => {};
