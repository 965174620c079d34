/*
 * Ties a server's member list to a button in the header. The stored `showMembers` flag and its
 * toggle go through `besideSearch` together with the server's search, and the panel that comes
 * back decides what the button shows and does.
 */
import type { Id } from '../../../domain/records.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { IconButton, Users } from '../../shell/kit/index.ts';
import { useOpenSearch } from '../search/requests.ts';
import { besideSearch, type SidePanel } from '../search/side-panel.ts';

/** In the header of a server's view: shows who is there. */
export function MembersToggle({ serverId }: { serverId: Id }) {
  const showMembers = uiStore((state) => state.showMembers);
  // Only the flag is subscribed to; the toggle is read once per drawing.
  const list = besideSearch(useOpenSearch({ kind: 'server', id: serverId }), {
    isOpen: showMembers,
    toggle: uiStore.getState().toggleMembers,
  });
  return <MembersButton list={list} />;
}

export const MembersButton = ({ list }: { list: SidePanel }) => (
  <IconButton
    label={translate('Üye listesini göster')}
    tip={list.isOpen && translate('Üye listesini gizle')}
    active={list.isOpen}
    tooltipSide="bottom"
    onClick={list.toggle}
  >
    <Users size={18} aria-hidden />
  </IconButton>
);
