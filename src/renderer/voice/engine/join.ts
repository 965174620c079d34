import type { Id } from '../../../domain/records.ts';
import type { VoiceEngine } from './voice-engine.ts';

export const join: (
  engine: VoiceEngine,
  serverId: Id | null,
  channelId: Id,
  retry?: boolean,
) => Promise<boolean> = async () => false;
