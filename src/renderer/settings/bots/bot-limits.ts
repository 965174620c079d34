import { translate } from '../../core/translate.ts';

/** What is wrong with a name, as typed and trimmed. */
export const botNameError = (name: string): string | undefined =>
  name.length < 2 ? translate('Ad en az 2 karakter olmalı.') : undefined;
