import { translate } from '../../core/translate.ts';
import { copyWithToast } from '../../shell/kit/index.ts';

/** Copies a value and says what it was. Returns whether it could. */
export const copyNamedValue = (value: string, what: string): Promise<boolean> =>
  copyWithToast(value, translate('{what} kopyalandı', { what }));
