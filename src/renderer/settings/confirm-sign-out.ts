/*
 * Asks before signing out. Nothing happens until the dialog runs the action, which closes the
 * settings and then signs out.
 */
import { ClientStore } from '../core/store/index.ts';
import { uiStore } from '../core/stores/index.ts';
import { translate } from '../core/translate.ts';

export const confirmSignOut = (): void =>
  uiStore.getState().ask({
    title: translate('Çıkış yapılsın mı?'),
    body: translate('Sesten de ayrılırsın. Yeniden girmek için kullanıcı adın ve şifren gerekir.'),
    action: translate('Çıkış yap'),
    danger: true,
    // Both stores are read when the action runs, not when the question is asked.
    async run() {
      uiStore.getState().closeSettings();
      ClientStore.getState().signOut();
    },
  });
