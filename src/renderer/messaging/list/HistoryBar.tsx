import { ArrowDown } from 'lucide-react';
import type { Ref } from 'react';
import { translate, translateRich } from '../../core/translate.ts';

interface HistoryBarProps {
  ref: Ref<HTMLDivElement>;
  /** How many messages came while the reader was further up. */
  unseen: number;
  /** Newer messages exist than those that are loaded. */
  isPast: boolean;
  onJump(): void;
}

/** Covers the end of the list while the reader is away from it. */
export const HistoryBar = ({ ref, unseen, isPast, onJump }: HistoryBarProps) => (
  <div ref={ref} data-under-toasts className="list-bar at-end" data-calls={unseen > 0 || undefined}>
    <span className="truncate">
      {unseen > 0 ? (
        <>
          {translateRich('{count} yeni mesaj', { count: <strong>{unseen}</strong>, n: unseen })}
          {isPast && <> · {translate('daha eski mesajlara bakıyorsun')}</>}
        </>
      ) : isPast ? (
        translate('Daha eski mesajlara bakıyorsun')
      ) : (
        translate('Geçmişte geziniyorsun')
      )}
    </span>
    <button type="button" onClick={onJump}>
      {translate('Şimdiye atla')}
      <ArrowDown size={14} aria-hidden />
    </button>
  </div>
);
