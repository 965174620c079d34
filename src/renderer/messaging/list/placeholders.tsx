/** What stands in for messages: while they load, and when they can't be loaded. */
import { CloudOff } from 'lucide-react';
import { translate } from '../../core/translate.ts';
import { Button, EmptyState, Skeleton } from '../../shell/kit/index.ts';

/**
 * Each width is also the React key of its row, so no two may be equal.
 */
const TEXT_WIDTHS = ['62%', '40%', '75%'];

/**
 * Hidden from screen readers, since the grey shapes say nothing. Just the second bar varies in
 * width from row to row.
 */
export const MessageSkeleton = () => (
  <div aria-hidden className="message-skeleton">
    {TEXT_WIDTHS.map((width) => (
      <div key={width}>
        <Skeleton className="size-10 rounded-full" />
        <div>
          <Skeleton className="h-3.5 w-28" />
          <Skeleton className="h-3.5" style={{ width }} />
        </div>
      </div>
    ))}
  </div>
);

/**
 * The alert role has screen readers announce the failure when it appears. Loading again is left to
 * the caller, through `onRetry`.
 */
export const MessagesLoadError = ({ onRetry }: { onRetry(): void }) => (
  <div role="alert">
    <EmptyState
      icon={<CloudOff size={32} aria-hidden />}
      title={translate('Mesajlar yüklenemedi')}
      action={
        <Button variant="secondary" size="sm" onClick={onRetry}>
          {translate('Tekrar dene')}
        </Button>
      }
    >
      {translate('Bağlantını kontrol edip yeniden dene.')}
    </EmptyState>
  </div>
);
