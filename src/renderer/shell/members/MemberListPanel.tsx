/*
 * Shows the members of a server in titled sections inside a drawer panel. Members and roles from
 * the store make a function that turns presence into one flat list of headings and people, and
 * `VirtualRows` draws it. A row with a `title` is a heading, which the arrow keys skip; any other
 * is a member.
 */
import { useMemo } from 'react';
import type { Member, Role, Server } from '../../../domain/records.ts';
import { useSorted } from '../../core/sorted.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Skeleton } from '../kit/index.ts';
import { PanelDrawer } from '../layout/index.ts';
import { MemberListRow } from './MemberListRow.tsx';
import './members.css';
import { compareMembersByName, type MemberRow, memberRows } from './sections.ts';
import { VirtualRows } from './VirtualRows.tsx';

const NOBODY: Member[] = [];
const NO_ROLES: Role[] = [];
/**
 * These must match the real heights, since the rows aren't measured: under the first heading the
 * second person is placed at 40 + 44 = 84 pixels.
 */
const HEADING_HEIGHT = 40;
const ROW_HEIGHT = 44;

/** Who is here, beside what they talk about; in a narrow window a drawer. */
export function MemberListPanel({ server }: { server: Server }) {
  const isLoading = ClientStore((state) => !state.details[server.id]);
  const members = ClientStore((state) => state.details[server.id]?.members ?? NOBODY);
  const roles = ClientStore((state) => state.details[server.id]?.roles ?? NO_ROLES);
  const sorted = useSorted(members, compareMembersByName);
  // Kept while members and roles stay the same, so that the function can carry its rows from one
  // presence to the next.
  const rowsAt = useMemo(() => memberRows(members, sorted, roles), [members, sorted, roles]);
  // Presence news about somebody who isn't in the list gives back the same array, so the panel
  // isn't drawn again.
  const rows = ClientStore(({ presence }) => rowsAt(presence));

  return (
    <PanelDrawer label={translate('Üyeler')} onClose={uiStore.getState().toggleMembers}>
      <aside aria-label={translate('Üyeler')} className="member-list">
        {isLoading && <LoadingRows />}
        <VirtualRows
          items={rows}
          keyOf={keyOfRow}
          isStop={(row) => !('title' in row)}
          heightOf={(row) => ('title' in row ? HEADING_HEIGHT : ROW_HEIGHT)}
        >
          {(row) =>
            'title' in row ? (
              <h2>{row.title}</h2>
            ) : (
              <MemberListRow
                member={row}
                roles={roles}
                serverId={server.id}
                isOwner={row.user.id === server.owner_id}
              />
            )
          }
        </VirtualRows>
      </aside>
    </PanelDrawer>
  );
}

/**
 * Each width is also the row's key, so no two may be equal.
 */
const LoadingRows = () => (
  <div role="status" aria-label={translate('Yükleniyor…')} className="grid gap-3 px-4 pt-12">
    {[60, 45, 70, 50, 35].map((width) => (
      <span key={width} className="flex h-8 items-center gap-3">
        <Skeleton className="size-8 flex-none rounded-full" />
        <Skeleton className="h-3.5" style={{ width: `${width}%` }} />
      </span>
    ))}
  </div>
);

const keyOfRow = (row: MemberRow): string => ('title' in row ? row.key : row.user.id);
