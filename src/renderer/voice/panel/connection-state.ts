/** How the voice connection is, in one word and one colour. */
import { translate } from '../../core/translate.ts';
import type { VoiceSession, VoiceStats } from '../../core/voice/index.ts';

type ConnectionColor = 'speak' | 'warn' | 'danger';

/** Round trips in ms: above them others hear it. */
const SLOW = 120;
const BAD = 250;

export function connectionColor(
  status: VoiceSession['status'],
  { rtt }: Pick<VoiceStats, 'rtt'>,
  lost: boolean,
): ConnectionColor {
  if (status !== 'connected') return 'warn';
  if (lost || (rtt ?? 0) > BAD) return 'danger';
  return (rtt ?? 0) > SLOW ? 'warn' : 'speak';
}

export function connectionText(
  status: VoiceSession['status'],
  netWarn: VoiceSession['netWarn'],
  lost: boolean,
): string {
  if (status === 'reconnecting') return translate('Yeniden bağlanıyor…');
  if (status !== 'connected') return translate('Bağlanıyor…');
  if (lost) return translate('Bağlantı koptu');
  return netWarn ? translate('Bağlantı dalgalı') : translate('Ses bağlandı');
}
