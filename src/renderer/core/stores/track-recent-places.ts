import { ClientStore } from '../store/index.ts';
import { addRecentPlace } from './recent-places.ts';

/** Remembers where the user goes, for the quick switcher. Returns what ends it. */
export function trackRecentPlaces(): () => void {
  let last: string | undefined;
  return ClientStore.subscribe(() => {
    const place = currentPlace();
    if (place === last) return;
    last = place;
    if (place) addRecentPlace(place);
  });
}

/** Pages that are no channels, such as the list of members, are no places to return to. */
function currentPlace(): string | undefined {
  const { currentServerId, lastChannel, homeView } = ClientStore.getState();
  if (!currentServerId) return homeView ? `d:${homeView}` : undefined;
  const channelId = lastChannel[currentServerId];
  return channelId && !channelId.startsWith('@') ? `c:${channelId}` : undefined;
}
