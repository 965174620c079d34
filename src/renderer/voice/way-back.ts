import { hasScreenKeyboard } from '../core/hands.ts';
import { uiStore } from '../core/stores/index.ts';
import { translate } from '../core/translate.ts';
import { voiceFacade, voiceSessionStore } from '../core/voice/index.ts';

/** A phone's way back leads out of the page, and so out of the talk: while one is in voice it asks first. */
export function setupWayBack(): void {
  /** The page has a place of its own to go back to. */
  let isGuarded = false;
  const isInVoice = () => voiceSessionStore.getState().status !== 'idle';
  const guard = () => {
    if (isGuarded || !isInVoice() || !hasScreenKeyboard()) return;
    history.pushState(history.state, '');
    isGuarded = true;
  };
  voiceSessionStore.subscribe(guard);
  // Browsers pass over a place that comes without a touch: it is made anew with the next one.
  window.addEventListener('click', guard, true);
  window.addEventListener('popstate', () => {
    if (!isGuarded) return;
    isGuarded = false;
    if (!isInVoice()) return history.back();
    uiStore.getState().ask({
      title: translate('Görüşmeden ayrılınsın mı?'),
      body: translate('Geri gidersen KORVA kapanır ve ses kanalından çıkarsın.'),
      action: translate('Ayrıl'),
      danger: true,
      async run() {
        await voiceFacade.leave();
        history.back();
      },
    });
  });
}
