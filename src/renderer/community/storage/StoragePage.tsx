/*
 * Loads what a server's files take up and shows the usage, the retention choice and the largest
 * files. StoragePage holds only a counter, Content does the loading, and Overview keeps a copy
 * that its children's callbacks change. There are two ways to fresh data: a deletion asks again in
 * the background, while a failed load or a lost answer starts everything anew through the counter.
 */
import { useState } from 'react';
import type { Id, StorageOverview } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { translate, uiLocale } from '../../core/translate.ts';
import { useLoaded } from '../../core/use-loaded.ts';
import { formatFileSize } from '../../messaging/attachments/format-file-size.ts';
import { SettingsHeader } from '../../shell/settings-frame/index.ts';
import { ListSkeleton, LoadFailure } from '../server-settings/loading.tsx';
import type { ServerPageProps } from '../server-settings/server-page-props.ts';
import { LargestFiles } from './LargestFiles.tsx';
import { RetentionGroup } from './RetentionGroup.tsx';
import './storage-page.css';

/** What the files of a server's messages take, and how long they are kept. */
export function StoragePage({ server }: ServerPageProps) {
  // Serves as the key of Content. Counting up makes React mount a new one, which drops the old
  // state and loads again; the number itself means nothing.
  const [attempt, setAttempt] = useState(0);
  return (
    <>
      <SettingsHeader
        hint={translate(
          'Bu sunucunun kanallarına gönderilen dosyalar. Aynı dosya birden çok kez gönderilse de bir kez sayılır.',
        )}
      >
        {translate('Depolama')}
      </SettingsHeader>
      <Content key={attempt} serverId={server.id} onReload={() => setAttempt((last) => last + 1)} />
    </>
  );
}

function Content({ serverId, onReload }: { serverId: Id; onReload(): void }) {
  // Covers the first load only; later refreshing happens in Overview and never brings the skeleton
  // back.
  const first = useLoaded(() => restApi.storage(serverId));
  if (first.state === 'loading') return <ListSkeleton />;
  if (first.state === 'ready')
    return <Overview serverId={serverId} first={first.value} onReload={onReload} />;
  return (
    <LoadFailure
      error={apiErrorText(first.error, translate('Depolama bilgisi alınamadı.'))}
      onRetry={onReload}
    />
  );
}

interface OverviewProps {
  serverId: Id;
  /**
   * Only the starting value of the state: another object passed later is ignored, and only a new
   * mounting takes it over.
   */
  first: StorageOverview;
  onReload(): void;
}

function Overview({ serverId, first, onReload }: OverviewProps) {
  const [overview, setOverview] = useState(first);
  // When it can't be had, what is shown stays, without the file that is gone.
  const refresh = async (deleted: Id) => {
    // Takes the row out at once, before the request. It works on the current state, so two
    // deletions shortly after each other don't undo one another here.
    setOverview((now) => ({ ...now, files: now.files.filter(({ id }) => id !== deleted) }));
    // A failure turns into undefined and not into an error: the file is already gone, and only the
    // sums stay old until the next load.
    const fresh = await restApi.storage(serverId).catch(() => undefined);
    if (fresh) setOverview(fresh);
  };
  return (
    <>
      <Usage {...overview} />
      <RetentionGroup
        serverId={serverId}
        days={overview.retention_days}
        choices={overview.retention_choices}
        onChange={(days) => setOverview((now) => ({ ...now, retention_days: days }))}
        onLost={onReload}
      />
      <LargestFiles serverId={serverId} files={overview.files} onDeleted={refresh} />
    </>
  );
}

/**
 * Text and bar differ for tiny amounts: 1 of 1000 reads as 0 percent, but the bar is 1% wide so
 * that it can be seen. Only a usage of 0 leaves it empty.
 */
function Usage({ used, quota, file_count: n }: StorageOverview) {
  // A quota of 0 means none: it avoids dividing by zero, and the meter is left out below. More
  // than the quota counts as full, so 120 of 100 gives 1.
  const ratio = quota ? Math.min(1, used / quota) : 0;
  const percent = Math.round(ratio * 100);
  // Takes the ratio before rounding, so 0.946 reads as 95 percent but still has the tone of a
  // warning.
  const { tone, note } = storageTone(ratio);
  const full = translate('%{n} dolu', { n: percent });
  return (
    <section aria-label={translate('Kullanılan alan')} className="storage-usage">
      <p className="sums">
        <span>
          <strong>{formatFileSize(used)}</strong>{' '}
          {quota ? `/ ${formatFileSize(quota)}` : translate('kullanılıyor · kota yok')}
        </span>
        <span>{translate('{count} dosya', { n, count: n.toLocaleString(uiLocale) })}</span>
      </p>
      {quota > 0 && (
        <>
          <div
            role="meter"
            aria-label={translate('Kota doluluğu')}
            aria-valuemin={0}
            aria-valuemax={100}
            aria-valuenow={percent}
            aria-valuetext={full}
            data-tone={tone}
          >
            <i style={{ width: `${used ? Math.max(1, percent) : 0}%` }} />
          </div>
          <p className="note" data-tone={tone}>
            {full}
            {note && ` · ${note}`}
          </p>
        </>
      )}
    </section>
  );
}

/**
 * Both limits belong to the higher step: exactly 0.95 is danger and exactly 0.8 is a warning.
 * Below that the object is empty, so the meter gets no tone and the line no note.
 */
function storageTone(ratio: number): { tone?: 'danger' | 'warn'; note?: string } {
  if (ratio >= 0.95) {
    return { tone: 'danger', note: translate('Dolu sayılır: yeni dosya gönderilemeyebilir.') };
  }
  return ratio >= 0.8 ? { tone: 'warn', note: translate('Dolmak üzere.') } : {};
}
