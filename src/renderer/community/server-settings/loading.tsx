import { CloudOff } from 'lucide-react';
import { type ReactNode, useEffect, useState } from 'react';
import { apiErrorText } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, EmptyState, Skeleton, toast } from '../../shell/kit/index.ts';

/** In the place of what is still being loaded. */
export const ListSkeleton = () => (
  <div role="status" aria-label={translate('Yükleniyor…')} className="mt-6 grid gap-3">
    {[0, 1, 2, 3].map((row) => (
      <Skeleton key={row} className="h-11" />
    ))}
  </div>
);

/** In the place of what couldn't be loaded. */
export const LoadFailure = ({ error, onRetry }: { error: string; onRetry(): void }) => (
  <EmptyState
    className="mt-6"
    icon={<CloudOff size={32} aria-hidden />}
    title={error}
    action={
      <Button variant="secondary" size="sm" onClick={onRetry}>
        {translate('Tekrar dene')}
      </Button>
    }
  />
);

/**
 * What a page lists; undefined until it's there. When it can't be loaded a toast says why, and `missing` offers to try
 * again in its place.
 */
export function useList<Item>(
  load: () => Promise<Item[]>,
  errorText: string,
  skeleton: ReactNode = <ListSkeleton />,
) {
  const [begin] = useState(() => load);
  const [list, setList] = useState<readonly Item[]>();
  const [hasFailed, setFailed] = useState(false);
  const [attempt, setAttempt] = useState(0);
  useEffect(() => {
    let isWanted = true;
    begin().then(
      (items) => isWanted && setList(items),
      (error: unknown) => {
        if (!isWanted) return;
        toast.error(apiErrorText(error, errorText));
        setFailed(true);
      },
    );
    return () => {
      isWanted = false;
    };
  }, [begin, attempt, errorText]);
  const reload = () => {
    setFailed(false);
    setAttempt((count) => count + 1);
  };
  const missing = hasFailed ? <LoadFailure error={errorText} onRetry={reload} /> : skeleton;
  return { list, setList, reload, missing };
}
