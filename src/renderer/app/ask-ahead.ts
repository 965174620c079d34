import { MESSAGE_PAGE_SIZE, path } from '../core/api/ask.ts';
import { apiConfig } from '../core/api/config.ts';
import { askAhead } from '../core/api/request.ts';
import { HOME_LOCATION, MEMBERS_VIEW } from '../core/store/constants.ts';
import { readLastLocation } from '../core/stores/last-location.ts';

/** Asks at once for all that the first screen of who is signed in will show: the page's scripts take longer. */
export function askForFirstScreen(): void {
  if (!apiConfig.token) return;
  const paths = [path('GET /api/me')];
  const { server, channels } = readLastLocation();
  if (server && server !== HOME_LOCATION) {
    paths.push(path('GET /api/servers/:server', { server }));
    const channelId = channels[server];
    if (channelId && channelId !== MEMBERS_VIEW)
      paths.push(
        path('GET /api/channels/:channel/messages', { channel: channelId, limit: MESSAGE_PAGE_SIZE }),
      );
  }
  askAhead(paths);
}
