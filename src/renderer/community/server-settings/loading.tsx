import { useEffect, useState } from 'react';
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
    title={error}
    action={
      <Button variant="secondary" size="sm" onClick={onRetry}>
        {translate('Tekrar dene')}
      </Button>
    }
  />
);

/** What a page lists; undefined until it's there. When it can't be loaded a toast says why, and the list is empty. */
export function useList<Item>(load: () => Promise<Item[]>, errorText: string) {
  const [begin] = useState(() => load);
  const [list, setList] = useState<readonly Item[]>();
  const [attempt, setAttempt] = useState(0);
  useEffect(() => {
    let isWanted = true;
    begin().then(
      (items) => isWanted && setList(items),
      (error: unknown) => {
        if (!isWanted) return;
        toast.error(apiErrorText(error, errorText));
        setList((before) => before ?? []);
      },
    );
    return () => {
      isWanted = false;
    };
  }, [begin, attempt, errorText]);
  const reload = () => setAttempt((count) => count + 1);
  return { list, setList, reload };
}
