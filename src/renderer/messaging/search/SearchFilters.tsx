/*
 * Shows the filters of the open search as chips and turns every choice into a new search. No chip
 * keeps its own value: all of them read the request, and change passes on a copy of it with a few
 * fields replaced, so the words, the sort order and the other filters stay. The author and date
 * chips hold just the anchor of their menu.
 */
import { compareByDisplayName } from '../../core/store/index.ts';
import type { SearchRequest } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Menu, type MenuItemRecord, useAnchor } from '../../shell/kit/index.ts';
import { addDays, toDayKey } from '../../core/local-time.ts';
import { FilterChip } from './FilterChip.tsx';
import { peopleIn, search } from './requests.ts';
import { dateRangeText } from './search-texts.tsx';

/**
 * Applied after sorting, so of 60 people the menu offers the first 40 by display name.
 */
const MOST_PEOPLE = 40;

/** The filters of the open search. */
export function SearchFilters({ request }: { request: SearchRequest }) {
  const { has, pinned, mentions } = request;
  // A filter is taken off by passing its field as undefined, which overwrites the old value in the
  // copy.
  const change = (filters: Partial<SearchRequest>) => search({ ...request, ...filters });
  // The request holds a single kind in has, so picking images while files are chosen replaces
  // files, and clicking the chosen kind again removes it. The const assertion keeps the kinds as
  // literal types for that field.
  const kinds = [
    ['file', translate('Dosya')],
    ['image', translate('Resim')],
    ['link', translate('Bağlantı')],
  ] as const;
  return (
    <div role="group" aria-label={translate('Süzgeçler')} className="chips">
      <AuthorFilter request={request} onChange={change} />
      <DateFilter request={request} onChange={change} />
      <FilterChip active={Boolean(mentions)} onClick={() => change({ mentions: !mentions })}>
        {translate('Benden bahsedenler')}
      </FilterChip>
      {kinds.map(([kind, label]) => (
        <FilterChip
          key={kind}
          active={has === kind}
          onClick={() => change({ has: has === kind ? undefined : kind })}
        >
          {label}
        </FilterChip>
      ))}
      <FilterChip active={Boolean(pinned)} onClick={() => change({ pinned: !pinned })}>
        {translate('Sabitlenmiş')}
      </FilterChip>
    </div>
  );
}

interface FilterProps {
  request: SearchRequest;
  onChange(filters: Partial<SearchRequest>): void;
}

function AuthorFilter({ request: { scope, author }, onChange }: FilterProps) {
  const { anchor, toggle, close } = useAnchor();
  const people = peopleIn(scope);
  // Looked up among all the people, not just those the menu offers, so an author beyond the cut
  // still shows. An id that isn't found leaves the chip active with its general label.
  const chosen = people.find(({ id }) => id === author);
  return (
    <>
      <FilterChip
        active={author !== undefined}
        expanded={anchor !== null}
        onClick={toggle}
        onClear={author === undefined ? undefined : () => onChange({ author: undefined })}
      >
        {chosen && <Avatar user={chosen} size={18} />}
        <span className="truncate">{chosen?.display_name ?? translate('Kimden')}</span>
      </FilterChip>
      {anchor && (
        <Menu
          anchor={anchor}
          width={240}
          onClose={close}
          items={people
            .map((user) => ({ user }))
            .toSorted(compareByDisplayName)
            .slice(0, MOST_PEOPLE)
            .map(({ user }) => ({
              label: user.display_name,
              lead: <Avatar user={user} size={18} />,
              selected: user.id === author,
              // Choosing the marked person again takes the filter off.
              onSelect: () => onChange({ author: user.id === author ? undefined : user.id }),
            }))}
        />
      )}
    </>
  );
}

/**
 * The two ends of the range count as one filter: they share a label, and clearing removes both.
 */
function DateFilter({ request: { from, until }, onChange }: FilterProps) {
  const { anchor, toggle, close } = useAnchor();
  const chosen = dateRangeText(from, until);
  return (
    <>
      <FilterChip
        active={chosen !== null}
        expanded={anchor !== null}
        onClick={toggle}
        onClear={chosen === null ? undefined : () => onChange({ from: undefined, until: undefined })}
      >
        {chosen ?? translate('Tarih')}
      </FilterChip>
      {anchor && <Menu anchor={anchor} width={240} onClose={close} items={dateItems(onChange)} />}
    </>
  );
}

/**
 * Builds the ready-made ranges. The until day is itself outside the range: today runs from today
 * until tomorrow, yesterday from yesterday until today. The longer ranges count today in and have
 * no end, so on 10 May the last 7 days start on 4 May and the last 30 on 11 April.
 */
function dateItems(onChange: FilterProps['onChange']): MenuItemRecord[] {
  // Worked out while the menu is being drawn, so a menu opened after midnight starts from the new
  // day.
  const today = toDayKey(new Date());
  const days = (label: string, from: string, until?: string): MenuItemRecord => ({
    label,
    // Passes until even when it is undefined; otherwise the end of an earlier range would stay in
    // the request.
    onSelect: () => onChange({ from, until }),
  });
  return [
    days(translate('Bugün'), today, addDays(today, 1)),
    days(translate('Dün'), addDays(today, -1), today),
    days(translate('Son 7 gün'), addDays(today, -6)),
    days(translate('Son 30 gün'), addDays(today, -29)),
    { kind: 'separator' },
    { kind: 'label', label: translate('Yazarak: önce:, sonra:, tarih: (GG.AA.YYYY)') },
  ];
}
