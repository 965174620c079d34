import { ClientStore, HOME_KEY } from '../../core/store/index.ts';
import { MainSheet, NavButton } from '../../shell/layout/index.ts';
import { FriendsView } from '../friends/FriendsView.tsx';
import { DmView } from './DmView.tsx';

/** What is open while no server is: a conversation, else the friends. */
export function HomeMain() {
  const dm = ClientStore(({ homeView, dms }) => (homeView ? dms[homeView] : undefined));
  // When the program starts, the last conversation is there as soon as the server has told of it.
  const isOpening = ClientStore(
    ({ readStatesLoaded, lastChannel }) => !readStatesLoaded && Boolean(lastChannel[HOME_KEY]),
  );
  if (dm) return <DmView key={dm.id} dm={dm} />;
  if (!isOpening) return <FriendsView />;
  return (
    <MainSheet>
      <header className="view-head">
        <NavButton />
      </header>
    </MainSheet>
  );
}
