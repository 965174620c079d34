/*
 * Maps each status except `invisible`, which the type rules out, to a label translated once on
 * load.
 */
import type { Status } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';

export const STATUS_LABELS: Record<Exclude<Status, 'invisible'>, string> = {
  online: translate('Çevrimiçi'),
  idle: translate('Boşta'),
  dnd: translate('Rahatsız etmeyin'),
  offline: translate('Çevrimdışı'),
};
