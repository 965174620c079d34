/*
 * Builds the right-click menu of one category: groups of entries go through menuOfGroups, and the
 * result is drawn at the anchor point. The rights passed in decide which entries exist. Managing
 * channels brings creating, editing, moving and deleting, while managing roles brings the
 * permissions tab; folding needs no right. The component keeps no state of its own, as every
 * choice hands its work to a store, a dialog or a helper.
 */
import { ChevronDown, ChevronsDownUp, Pencil, Plus, Shield, Trash2 } from 'lucide-react';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import { ClientStore } from '../../core/store/index.ts';
import { openDialog, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Menu, menuOfGroups, type Point } from '../kit/index.ts';
import { askToDeleteCategory } from './ask-to-delete.ts';
import type { CategoryHeaderProps } from './CategoryHeader.tsx';
import { setCategoriesFolded } from './folded-categories.ts';
import { categoryStepAction } from './layout-changes.ts';
import { stepItems } from './menu-parts.tsx';

interface CategoryMenuProps extends CategoryHeaderProps {
  anchor: Point;
  onClose(): void;
}

/** What a right click on a category offers. */
export function CategoryMenu({ category, folded, rights, anchor, onClose }: CategoryMenuProps) {
  const { id, server_id: serverId } = category;
  const openSettings = (tab: string) => uiStore.getState().openChannelSettings(id, tab);
  const canManage = hasPermission(rights, PERMISSIONS.MANAGE_CHANNELS);
  const canManageRoles = hasPermission(rights, PERMISSIONS.MANAGE_ROLES);

  // Reads the categories at the moment of the click instead of subscribing to them, so the ids are
  // current then and category changes don't redraw the menu through this. Without loaded details
  // for the server the list is empty and nothing is folded.
  const foldAll = () => {
    const categories = ClientStore.getState().details[serverId]?.categories ?? [];
    setCategoriesFolded(
      categories.map((category) => category.id),
      true,
    );
  };

  const items = menuOfGroups(
    [
      {
        label: folded ? translate('Genişlet') : translate('Daralt'),
        icon: <ChevronDown size={16} />,
        // The new state is the opposite of the one the label was drawn from: a folded category
        // passes false and opens.
        onSelect: () => setCategoriesFolded([id], !folded),
      },
      {
        label: translate('Bütün kategorileri daralt'),
        icon: <ChevronsDownUp size={16} />,
        onSelect: foldAll,
      },
    ],
    [
      canManage && {
        label: translate('Kanal oluştur'),
        icon: <Plus size={16} />,
        onSelect: () => openDialog({ kind: 'channel', serverId, categoryId: id }),
      },
      canManage && {
        label: translate('Kategoriyi düzenle'),
        icon: <Pencil size={16} />,
        onSelect: () => openSettings('general'),
      },
      canManageRoles && {
        label: translate('Kategori izinleri'),
        icon: <Shield size={16} />,
        onSelect: () => openSettings('permissions'),
      },
    ],
    canManage ? stepItems((step) => categoryStepAction(serverId, id, step)) : [],
    [
      canManage && {
        label: translate('Kategoriyi sil'),
        icon: <Trash2 size={16} />,
        danger: true,
        onSelect: () => askToDeleteCategory(category),
      },
    ],
  );
  return <Menu anchor={anchor} width={220} onClose={onClose} items={items} />;
}
