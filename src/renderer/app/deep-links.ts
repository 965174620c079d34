/** Links that open something in Korva: from the system through the host, or as an address of the web page. */
import { parseResetLink } from '../core/api/index.ts';
import { parseInviteCode } from '../core/config.ts';
import { ClientStore } from '../core/store/index.ts';
import { uiStore } from '../core/stores/index.ts';
import { translate } from '../core/translate.ts';
import { openMessageLinkWhenReady, parseMessageLink } from '../messaging/index.ts';
import { toast } from '../shell/kit/index.ts';

export function setupDeepLinks(): void {
  if (window.korva) {
    window.korva.onDeepLink(handleDeepLink);
    return;
  }
  const link = takeLinkFromAddress() ?? (history.state as { link?: string } | null)?.link;
  if (!link) return;
  handleDeepLink(link);
  if (!parseResetLink(link)) keepUntilSignedIn(link);
}

export function handleDeepLink(text: string): void {
  const message = parseMessageLink(text);
  if (message) return openMessageLinkWhenReady(message);
  const token = parseResetLink(text);
  if (token) return handleResetLink(token);
  const code = parseInviteCode(text);
  if (code) uiStore.getState().openJoin(code);
}

/** Whoever reloads the sign-in page still wants to go where the link leads. */
function keepUntilSignedIn(link: string): void {
  history.replaceState({ link }, '');
  const stop = ClientStore.subscribe(({ me }) => {
    if (!me) return;
    stop();
    history.replaceState(null, '');
  });
}

/** The page's own path, such as /davet/CODE, or its parameter `link`. Neither stays in the address. */
function takeLinkFromAddress(): string | null {
  const address = new URL(location.href);
  const link = address.searchParams.get('link');
  const isOwnPath = /^\/(davet|mesaj|sifre)\//.test(address.pathname);
  if (!link && !isOwnPath) return null;
  address.searchParams.delete('link');
  if (isOwnPath) address.pathname = '/';
  const found = link ?? location.href;
  history.replaceState(null, '', address);
  return found;
}

/** The form for a new password stands on the sign-in screen: who is signed in chooses to go there. */
function handleResetLink(token: string): void {
  const { openReset } = uiStore.getState();
  const offer = () => {
    const { me, signOut } = ClientStore.getState();
    if (!me) return openReset(token);
    toast(translate('Şifre sıfırlama bağlantısı'), {
      description: translate('Yeni şifreni belirlemek için çıkış yap; bağlantı giriş ekranında açılır.'),
      duration: 15_000,
      action: {
        label: translate('Çıkış yap'),
        onClick() {
          signOut();
          openReset(token);
        },
      },
    });
  };
  // Until the page knows who is signed in, nobody seems to be.
  if (!ClientStore.getState().booting) return offer();
  const stop = ClientStore.subscribe(({ booting }) => {
    if (booting) return;
    stop();
    offer();
  });
}
