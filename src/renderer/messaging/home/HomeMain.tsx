import { ClientStore } from '../../core/store/index.ts';
import { FriendsView } from '../friends/FriendsView.tsx';
import { DmView } from './DmView.tsx';

/** What is open while no server is: a conversation, else the friends. */
export function HomeMain() {
  const dm = ClientStore(({ homeView, dms }) => (homeView ? dms[homeView] : undefined));
  return dm ? <DmView key={dm.id} dm={dm} /> : <FriendsView />;
}
