/** The lines between messages. */
import type { Time } from '../../../domain/records.ts';
import { formatDayLabel } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { useToday } from '../shared/use-today.ts';

export function DaySeparator({ iso }: { iso: Time }) {
  // The hook's result isn't used here; `formatDayLabel` runs again with each render.
  useToday();
  return (
    <div role="separator" className="day-line">
      {formatDayLabel(iso)}
    </div>
  );
}

/**
 * `useUnreadDivider` finds this line by `data-new-messages`, to measure it and to scroll to it.
 */
export const NewMessagesDivider = () => (
  <div role="separator" aria-label={translate('Yeni mesajlar')} data-new-messages className="new-line">
    <span>{translate('YENİ')}</span>
  </div>
);
