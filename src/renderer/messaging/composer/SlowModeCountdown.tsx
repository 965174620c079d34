import { Timer } from 'lucide-react';
import { useEffect, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { steadyNow } from '../../core/server-time.ts';
import { formatCountdown, slowModeLabel, slowModeRemaining, slowModeStore } from './slow-mode.ts';

/** Under the composer of a slow channel: how long I have to wait, or how long everybody has to. */
export function SlowModeCountdown({ channelId, slowmode }: { channelId: Id; slowmode: number }) {
  const sentAt = slowModeStore((state) => state.sentAt[channelId]);
  const [, tick] = useState(0);
  const remaining = slowModeRemaining(channelId, slowmode);

  useEffect(() => {
    if (!remaining) return;
    // Just after the second turns, counted from the message.
    const sinceTurn = (steadyNow() - (sentAt ?? 0)) % 1000;
    const timer = setTimeout(() => tick((count) => count + 1), 1005 - sinceTurn);
    return () => clearTimeout(timer);
  });

  return (
    <span className="slow-mode">
      <Timer size={14} aria-hidden />
      {remaining ? (
        <span role="img" aria-label={translate('Yavaş mod: {n} saniye sonra yazabilirsin', { n: remaining })}>
          {formatCountdown(remaining)}
        </span>
      ) : (
        translate('Yavaş mod: {label}', { label: slowModeLabel(slowmode) })
      )}
    </span>
  );
}
