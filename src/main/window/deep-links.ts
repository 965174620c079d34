/** Links of the form `korva://…`: from the system, from a second start of the program, or from a page. */
import { diag } from '../diag.ts';
import { handleIpc } from '../guard.ts';
import { liveWin, news, sendToPage } from '../host.ts';

export const PROTOCOL = 'korva';

let pendingLink: string | null = null;
/** A page asks for the pending link when it starts to listen; before that it would miss an event. */
let isListening = false;

export const isDeepLink = (text: string): boolean => text.startsWith(`${PROTOCOL}://`);

export const linkIn = (args: string[]): string | null => args.find(isDeepLink) ?? null;

/** The link that the program was started with. */
export const startWithLink = (args: string[]): void => void (pendingLink = linkIn(args));

export function openLink(url: string): void {
  if (!isDeepLink(url)) return;
  diag('deeplink', url.replace(/[^\w:/.-]/g, ''));
  news.emit('show');
  if (isListening && liveWin()) sendToPage('deeplink', url);
  else pendingLink = url;
}

export function setupDeepLinks(): void {
  handleIpc('deeplink:pending', () => {
    const link = pendingLink;
    pendingLink = null;
    isListening = true;
    return link;
  });
  news.on('newPage', () => void (isListening = false));
}
