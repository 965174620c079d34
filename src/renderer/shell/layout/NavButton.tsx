/*
 * Adds up what waits for the reader in the client store and shows the sum on a button that opens
 * the drawer through `navDrawerStore`.
 */
import { Menu } from 'lucide-react';
import { ClientStore, valuesOf } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { MentionBadge, useNarrowLayout } from '../kit/index.ts';
import './layout.css';
import { navDrawerStore } from './nav-drawer-store.ts';

/** Opens the drawer with servers and channels; stands at the start of every view's header in a narrow window. */
export function NavButton() {
  const isNarrow = useNarrowLayout();
  // Unread messages in a request are left out: mentions of 2 and 1, a dm with 3 unread, a request
  // with 5 and one incoming friend make 7.
  const count = ClientStore(({ mentions, dms, friends }) => {
    const mentioned = valuesOf(mentions).reduce((sum, n) => sum + n, 0);
    const written = valuesOf(dms).reduce((sum, dm) => sum + (dm.request ? 0 : dm.unread), 0);
    return mentioned + written + valuesOf(friends).filter(({ status }) => status === 'incoming').length;
  });
  // Stands after the hooks, which must run in the same order on every render.
  if (!isNarrow) return null;
  return (
    <button
      type="button"
      className="nav-button"
      aria-label={
        count
          ? translate('Sunucular ve kanallar, {n} okunmamış', { n: count })
          : translate('Sunucular ve kanallar')
      }
      onClick={() => navDrawerStore.getState().setOpen(true)}
    >
      <Menu size={20} aria-hidden />
      {count > 0 && <MentionBadge count={count} />}
    </button>
  );
}
