import { UserPlus } from 'lucide-react';
import { ClientStore, goToPlace, valuesOf } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { IconButton } from '../kit/index.ts';
import { useGoTo } from './go-to.ts';

/** Leads to the friend requests that wait for an answer, and tells how many there are. */
export function FriendRequestsButton() {
  const count = ClientStore(
    ({ friends }) => valuesOf(friends).filter(({ status }) => status === 'incoming').length,
  );
  const goTo = useGoTo();
  const show = () =>
    goTo.elsewhere(() => {
      uiStore.getState().openFriends('pending');
      goToPlace(null);
    });
  return (
    <IconButton
      tooltipSide="bottom"
      label={
        count
          ? translate('Arkadaşlık isteklerini görüntüle ({n})', { n: count })
          : translate('Arkadaşlık isteklerini görüntüle')
      }
      onClick={show}
    >
      <UserPlus size={18} aria-hidden />
      {count > 0 && (
        <span aria-hidden className="kit-badge requests">
          {count > 99 ? '99+' : count}
        </span>
      )}
    </IconButton>
  );
}
