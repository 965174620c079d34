/*
 * Draws the heading of a channel category, which folds its channels, opens a menu, and can be
 * dragged or dropped on. Folding, dragging and the dialog for a new channel live in shared stores;
 * only the place of the open menu is kept here. The right to manage channels decides on dragging,
 * dropping and the button for a new channel, while folding and the menu are there without it.
 */
import { ChevronDown, Lock, Plus } from 'lucide-react';
import { memo, type MouseEvent, useState } from 'react';
import {
  hasPermission,
  isPrivateChannel,
  PERMISSIONS,
  type ServerPermissions,
} from '../../../domain/permissions.ts';
import type { Category } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { openDialog } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { NameWithEmoji, type Point } from '../kit/index.ts';
import { channelDragStore, startChannelDrag } from './channel-drag.ts';
import { setCategoriesFolded } from './folded-categories.ts';
import { CategoryMenu } from './late-pieces.ts';
import { RowButton } from './RowButton.tsx';

export interface CategoryHeaderProps {
  category: Category;
  folded: boolean;
  rights: ServerPermissions;
}

/**
 * With memo, a redraw of the parent passes by a heading whose three props are the same objects as
 * before.
 */
export const CategoryHeader = memo(function CategoryHeader({
  category,
  folded,
  rights,
}: CategoryHeaderProps) {
  const { id, server_id: serverId, name } = category;
  // Serves both as the switch and the anchor: null means closed, a point means open at that place.
  const [menu, setMenu] = useState<Point | null>(null);
  // Without this right the data-dnd attributes are left out too, so the heading isn't marked as a
  // place to drop on.
  const canManage = hasPermission(rights, PERMISSIONS.MANAGE_CHANNELS);
  // Reduced to a boolean, so a drag redraws just the headings for which the answer changes.
  const isDragged = channelDragStore(({ drag }) => drag?.id === id);
  // Only a drop on this very category gives a value. With 'into' the words for moving here take
  // the place of the add button; other values only reach the data-drop attribute.
  const drop = channelDragStore(({ drop }) => (drop?.id === id ? drop.where : undefined));

  return (
    <div
      className={joinClassNames('channel-category', isDragged && 'dragged')}
      data-dnd-type={canManage ? 'category' : undefined}
      data-dnd-id={canManage ? id : undefined}
      data-drop={drop}
      onPointerDown={
        canManage ? (event) => startChannelDrag(event, serverId, { type: 'category', id }) : undefined
      }
      onContextMenu={(event: MouseEvent) => {
        // Keeps the browser's own menu from opening over CategoryMenu.
        event.preventDefault();
        setMenu({ x: event.clientX, y: event.clientY });
      }}
    >
      <button
        type="button"
        aria-expanded={!folded}
        className="fold"
        onClick={() => setCategoriesFolded([id], !folded)}
      >
        <NameWithEmoji name={name} className="min-w-0" />
        {isPrivateChannel(category) && (
          <Lock size={12} role="img" aria-label={translate('Özel kategori')} aria-hidden={false} />
        )}
        <ChevronDown size={14} className="chevron" aria-hidden />
      </button>
      {drop === 'into' ? (
        <span className="ml-auto truncate text-ember">{translate('Buraya taşı')}</span>
      ) : (
        canManage && (
          <RowButton
            aria-label={translate('{name}: kanal oluştur', { name })}
            tip={translate('Kanal oluştur')}
            className="add"
            data-beside
            onClick={() => openDialog({ kind: 'channel', serverId, categoryId: id })}
          >
            <Plus size={16} aria-hidden />
          </RowButton>
        )
      )}
      {menu && (
        <CategoryMenu
          category={category}
          folded={folded}
          rights={rights}
          anchor={menu}
          onClose={() => setMenu(null)}
        />
      )}
    </div>
  );
});
