import { translate } from '../translate.ts';
import { noCaptureReason } from './browser-limits.ts';
import type { VoiceSession } from './voice-session-store.ts';

/** Why I can't share my screen where I am; null when I can. */
export const noShareReason = ({ afk, canStream }: Pick<VoiceSession, 'afk' | 'canStream'>): string | null => {
  if (afk) return translate('AFK kanalında yayın açılamaz');
  return canStream ? noCaptureReason() : translate('Bu sunucuda yayın açma iznin yok');
};
