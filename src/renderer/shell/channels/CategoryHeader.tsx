import { ChevronDown, ChevronsDownUp, Lock, Pencil, Plus, Shield, Trash2 } from 'lucide-react';
import { memo, type MouseEvent, useState } from 'react';
import {
  hasPermission,
  isPrivateChannel,
  PERMISSIONS,
  type ServerPermissions,
} from '../../../domain/permissions.ts';
import type { Category } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { IconButton, Menu, NameWithEmoji, type Point } from '../kit/index.ts';
import { useOpener } from '../slots.tsx';
import { channelDragStore, startChannelDrag } from './channel-drag.ts';
import { joinGroups, only, stepItems } from './ChannelMenu.tsx';
import { setCategoriesFolded } from './folded-categories.ts';
import { categoryStepAction } from './layout-changes.ts';

export interface CategoryHeaderProps {
  category: Category;
  folded: boolean;
  rights: ServerPermissions;
}

export const CategoryHeader = memo(function CategoryHeader({
  category,
  folded,
  rights,
}: CategoryHeaderProps) {
  const { id, server_id: serverId, name } = category;
  const [menu, setMenu] = useState<Point | null>(null);
  const createChannel = useOpener('createChannel');
  const canManage = hasPermission(rights, PERMISSIONS.MANAGE_CHANNELS);
  const isDragged = channelDragStore(({ item }) => item?.id === id);
  const drop = channelDragStore(({ target }) => (target?.id === id ? target.where : undefined));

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
        canManage &&
        createChannel && (
          <IconButton
            label={translate('{name}: kanal oluştur', { name })}
            className="add"
            onClick={() => createChannel(serverId, id)}
          >
            <Plus size={16} aria-hidden />
          </IconButton>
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

function CategoryMenu({
  category: { id, server_id: serverId, name },
  folded,
  rights,
  anchor,
  onClose,
}: CategoryHeaderProps & { anchor: Point; onClose(): void }) {
  const createChannel = useOpener('createChannel');
  const openSettings = useOpener('channelSettings');
  const canManage = hasPermission(rights, PERMISSIONS.MANAGE_CHANNELS);
  const canManageRoles = hasPermission(rights, PERMISSIONS.MANAGE_ROLES);

  const foldAll = () => {
    const categories = ClientStore.getState().details[serverId]?.categories ?? [];
    setCategoriesFolded(
      categories.map((category) => category.id),
      true,
    );
  };
  const askToDelete = () =>
    uiStore.getState().ask({
      title: translate('{name} kategorisi silinsin mi?', { name }),
      body: translate('İçindeki kanallar silinmez; kategorisiz olarak listenin başına geçer.'),
      action: translate('Kategoriyi sil'),
      danger: true,
      run: () => restApi.deleteCategory(id),
    });

  const groups = [
    [
      {
        label: folded ? translate('Genişlet') : translate('Daralt'),
        icon: <ChevronDown size={16} />,
        onSelect: () => setCategoriesFolded([id], !folded),
      },
      {
        label: translate('Bütün kategorileri daralt'),
        icon: <ChevronsDownUp size={16} />,
        onSelect: foldAll,
      },
    ],
    [
      ...only(canManage && createChannel, {
        label: translate('Kanal oluştur'),
        icon: <Plus size={16} />,
        onSelect: () => createChannel?.(serverId, id),
      }),
      ...only(canManage && openSettings, {
        label: translate('Kategoriyi düzenle'),
        icon: <Pencil size={16} />,
        onSelect: () => openSettings?.(id, 'general'),
      }),
      ...only(canManageRoles && openSettings, {
        label: translate('Kategori izinleri'),
        icon: <Shield size={16} />,
        onSelect: () => openSettings?.(id, 'permissions'),
      }),
    ],
    canManage ? stepItems((step) => categoryStepAction(serverId, id, step)) : [],
    only(canManage, {
      label: translate('Kategoriyi sil'),
      icon: <Trash2 size={16} />,
      danger: true,
      onSelect: askToDelete,
    }),
  ];
  return <Menu anchor={anchor} width={220} onClose={onClose} items={joinGroups(groups)} />;
}
