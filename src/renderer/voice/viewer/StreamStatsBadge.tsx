/*
 * Shows the quality of one stream from the figures that the session store keeps for its owner. An
 * idle stream gets a sentence that differs for the streamer and the viewers, a running one its
 * numbers and, if something limits it, the cause.
 */
import type { Id } from '../../../domain/records.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { type VideoStreamStats, voiceSessionStore } from '../../core/voice/index.ts';

/**
 * A limit that isn't listed here gets the general word 'sınırlı'.
 */
const LIMITS: Partial<Record<string, string>> = {
  bandwidth: translate('bağlantı sınırlıyor'),
  cpu: translate('işlemci sınırlıyor'),
};

/** In what quality a stream arrives, and what holds it down. */
export function StreamStatsBadge({ identity, isMe }: { identity: Id; isMe: boolean }) {
  // Without figures for this person no badge is drawn.
  const stats = voiceSessionStore(({ shareStats }) => shareStats[identity]);
  const isDeveloper = prefsStore((prefs) => prefs.developer);
  if (!stats) return null;
  return (
    <span className="veil stats">
      {stats.idle ? idleText(stats, isMe) : runningText(stats, isDeveloper)}
      {!stats.idle && stats.limit && (
        <>
          {' · '}
          <span className="text-warn">{LIMITS[stats.limit] ?? translate('sınırlı')}</span>
        </>
      )}
    </span>
  );
}

/**
 * The size is left out while the width is 0.
 */
const idleText = ({ width, height }: VideoStreamStats, isMe: boolean): string =>
  (width ? `${width}×${height} · ` : '') +
  (isMe
    ? translate('Beklemede: ekran durgun ya da izleyen yok')
    : translate('Ekran durgun, değişiklik olunca akar'));

/**
 * For developers 4500 kbps becomes '4.5 Mbps'. An empty codec is filtered out, so no separator is
 * left hanging.
 */
const runningText = ({ height, fps, kbps, codec }: VideoStreamStats, isDeveloper: boolean): string =>
  [
    `${height}p`,
    `${fps} fps`,
    ...(isDeveloper ? [`${(kbps / 1000).toFixed(1)} Mbps`, codec].filter(Boolean) : []),
  ].join(' · ');
