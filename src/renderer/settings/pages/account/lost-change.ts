import { isAnswerLost } from '../../../core/api/index.ts';
import { translate } from '../../../core/translate.ts';
import type { ShowError } from '../../../shell/kit/index.ts';

/** Shows why a change failed; or that it may not have failed: sent again, it is answered as if for the first time. */
export const showFailure =
  (show: (text: string | undefined) => void, reload?: () => void): ShowError =>
  (text, failure) => {
    if (!isAnswerLost(failure)) return show(text);
    show(translate('Sunucunun yanıtı gelmedi. Değişiklik yapılmış olabilir: emin olmak için tekrar dene.'));
    reload?.();
  };
