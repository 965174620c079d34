/*
 * Shows a server's audit log with two filters, by action and by actor, and loads it page by page.
 * The page component holds the filters and offers the server's members from ClientStore as actors.
 * Entries fetches the first page through useList, and its button fetches older ones and appends
 * them. Each pair of filters gets an Entries of its own through the key, so the list and its end
 * mark start afresh when a filter changes.
 */
import { useMemo, useState } from 'react';
import type { AuditAction, Id, Member } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, EmptyState, Select, useSubmit } from '../../shell/kit/index.ts';
import { SettingsHeader } from '../../shell/settings-frame/index.ts';
import { sortPeople } from '../members/find-people.ts';
import { useList } from '../server-settings/loading.tsx';
import type { ServerPageProps } from '../server-settings/server-page-props.ts';
import { AUDIT_ACTION_FILTERS } from './audit-actions.ts';
import './audit-log.css';
import { AuditLogEntry } from './AuditLogEntry.tsx';

/**
 * Both the limit of a request and the measure of a full page: a shorter answer means that nothing
 * older is left.
 */
const AUDIT_PAGE_SIZE = 50;
/**
 * One shared array, so that the fallback keeps its identity between renders and doesn't make
 * useMemo sort again.
 */
const NOBODY: Member[] = [];

interface Filters {
  action: AuditAction | '';
  /** Empty for everybody. */
  actor: Id | '';
}

/** Who has changed what in a server. */
export function AuditLogPage({ server }: ServerPageProps) {
  const members = ClientStore(({ details }) => details[server.id]?.members ?? NOBODY);
  // The choice for everybody is put in front after sorting, so it stays first whatever the names
  // are. Until the server's details are there, it is the only one.
  const people = useMemo(
    () => [
      { value: '', label: translate('Herkes') },
      ...sortPeople(members).map(({ user }) => ({ value: user.id, label: user.display_name })),
    ],
    [members],
  );
  const actions = AUDIT_ACTION_FILTERS.map(({ value, label }) => ({ value, label: translate(label) }));
  const [filters, setFilters] = useState<Filters>({ action: '', actor: '' });
  const { action, actor } = filters;

  return (
    <>
      <SettingsHeader
        hint={translate(
          'Sunucuda kimin neyi ne zaman değiştirdiği. Son 90 gün tutulur; mesaj içerikleri yazılmaz.',
        )}
      >
        {translate('Denetim kaydı')}
      </SettingsHeader>
      <div className="audit-filters">
        <div className="kit-field">
          <span aria-hidden>{translate('Eylem')}</span>
          <Select
            label={translate('Eylem')}
            value={action}
            options={actions}
            onChange={(next) => setFilters({ ...filters, action: next })}
          />
        </div>
        <div className="kit-field">
          <span aria-hidden>{translate('Kim yaptı')}</span>
          <Select
            label={translate('Kim yaptı')}
            value={actor}
            options={people}
            onChange={(next) => setFilters({ ...filters, actor: next })}
          />
        </div>
      </div>
      {/* Anew for other filters, so that a late answer to the earlier ones has nowhere to go. */}
      <Entries key={`${action} ${actor}`} serverId={server.id} filters={filters} />
    </>
  );
}

function Entries({ serverId, filters }: { serverId: Id; filters: Filters }) {
  // Without `before` this asks for the first page. The filters can't change during the life of
  // this component, because the key above includes both.
  const load = (before?: Id) => restApi.auditLog(serverId, { ...filters, before, limit: AUDIT_PAGE_SIZE });
  const errorText = translate('Denetim kaydı yüklenemedi.');
  const { list: entries, setList, missing } = useList(() => load(), errorText);
  const [isComplete, setComplete] = useState(false);
  const { isBusy, submit } = useSubmit(async () => {
    // The last entry shown is the cursor. If the request fails, the lines below don't run: the
    // shown entries and the button stay.
    const older = await load(entries?.at(-1)?.id);
    setList((shown = []) => [...shown, ...older]);
    // With 50 shown and 30 more coming, the list grows to 80 and the button goes. Exactly 50 more
    // leave the button, and the next answer may be empty.
    setComplete(older.length < AUDIT_PAGE_SIZE);
  }, errorText);

  // No list yet is not the same as an empty one: only a loaded list may say that there are no
  // entries.
  if (!entries) return missing;
  if (!entries.length) {
    const isFiltered = filters.action || filters.actor;
    return (
      <EmptyState
        className="mt-6"
        title={isFiltered ? translate('Eşleşen kayıt yok') : translate('Henüz kayıt yok')}
      >
        {translate('Atma, yasak, rol ve kanal değişiklikleri burada görünür.')}
      </EmptyState>
    );
  }
  return (
    <>
      <ol className="audit-entries">
        {entries.map((entry) => (
          <AuditLogEntry key={entry.id} entry={entry} />
        ))}
      </ol>
      {entries.length >= AUDIT_PAGE_SIZE && !isComplete && (
        <Button
          variant="secondary"
          className="mt-4 w-full"
          busy={isBusy && translate('Yükleniyor…')}
          onClick={submit}
        >
          {translate('Daha eski kayıtlar')}
        </Button>
      )}
    </>
  );
}
