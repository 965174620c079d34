import type { Id } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { channelDragStore } from './channel-drag.ts';

/** Where a channel can be dropped into a list that shows none; null is the list without a category. */
export function CategoryDropZone({ categoryId }: { categoryId: Id | null }) {
  const type = categoryId === null ? 'zone' : 'category';
  const isTarget = channelDragStore(({ drop }) => drop?.type === type && drop.id === categoryId);
  return (
    <div
      className="channel-drop-zone"
      data-dnd-type={type}
      data-dnd-id={categoryId ?? undefined}
      data-target={isTarget || undefined}
    >
      {categoryId === null ? translate('Kategorisiz bırak') : translate('Bu kategoriye bırak')}
    </div>
  );
}
