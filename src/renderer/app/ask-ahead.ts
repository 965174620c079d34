import { apiConfig } from '../core/api/config.ts';
import { ME_PATH, messagesPath, serverPath } from '../core/api/paths.ts';
import { askAhead } from '../core/api/request.ts';
import { HOME_LOCATION, MEMBERS_VIEW } from '../core/store/constants.ts';
import { readLastLocation } from '../core/stores/last-location.ts';

/** Asks at once for all that the first screen of who is signed in will show: the page's scripts take longer. */
export function askForFirstScreen(): void {
  if (!apiConfig.token) return;
  const paths = [ME_PATH];
  const { server, channels } = readLastLocation();
  if (server && server !== HOME_LOCATION) {
    paths.push(serverPath(server));
    const channelId = channels[server];
    if (channelId && channelId !== MEMBERS_VIEW) paths.push(messagesPath(channelId));
  }
  askAhead(paths);
}
