/** What pages may do: the program's own may capture, notify and reach servers nearby; others next to nothing. */
import { session, type WebContents } from 'electron';
import { isAppUrl } from './guard.ts';
import { VIDEO_EMBED_HOST, WEB_ORIGIN } from './settings.ts';
import { isPopoutPage } from './window/popouts.ts';

const PERMITTED = new Set([
  'media',
  'speaker-selection',
  'notifications',
  'clipboard-sanitized-write',
  'fullscreen',
  // The chosen source still has to pass the handler for display media.
  'display-capture',
  // A server on this computer or in the house.
  'local-network',
  'loopback-network',
  'local-network-access',
]);

export function setupPermissions(): void {
  const { defaultSession } = session;
  defaultSession.setPermissionRequestHandler((page, permission, answer, details) => {
    const url = details.requestingUrl || page?.getURL();
    const { mediaTypes = [] } = details as { mediaTypes?: string[] };
    const isOrdinary = mediaTypes.every((type) => type === 'audio' || type === 'video');
    answer(
      mayGoFullScreen(permission, url, page) || (isAppUrl(url) && isOrdinary && PERMITTED.has(permission)),
    );
  });
  defaultSession.setPermissionCheckHandler((page, permission, origin) => {
    const url = origin || page?.getURL();
    return mayGoFullScreen(permission, url, page) || (isAppUrl(url) && PERMITTED.has(permission));
  });
  // Without a Referer the video service refuses to play embedded videos.
  defaultSession.webRequest.onBeforeSendHeaders(
    { urls: [`https://${VIDEO_EMBED_HOST}/embed/*`] },
    ({ requestHeaders, resourceType }, answer) => {
      const hasReferer = Object.keys(requestHeaders).some((name) => name.toLowerCase() === 'referer');
      if (resourceType !== 'subFrame' || hasReferer) answer({});
      else answer({ requestHeaders: { ...requestHeaders, Referer: `${WEB_ORIGIN}/` } });
    },
  );
}

const mayGoFullScreen = (permission: string, url: string | undefined, page: WebContents | null): boolean =>
  permission === 'fullscreen' && (isYouTubeEmbed(url) || isPopoutPage(page?.id));

function isYouTubeEmbed(url = ''): boolean {
  if (!URL.canParse(url)) return false;
  const { protocol, host } = new URL(url);
  return protocol === 'https:' && host === VIDEO_EMBED_HOST;
}
