/** What the menus of channels and categories share. */
import { ArrowDown, ArrowUp } from 'lucide-react';
import { hasPermission, PERMISSIONS, type ServerPermissions } from '../../../domain/permissions.ts';
import { translate } from '../../core/translate.ts';
import type { MaybeItem } from '../kit/index.ts';

/** The tab that a channel's settings open at. */
export const settingsTab = (rights: ServerPermissions): string =>
  hasPermission(rights, PERMISSIONS.MANAGE_CHANNELS) ? 'general' : 'permissions';

/** "Up" and "down", where there is a way. */
export function stepItems(stepAction: (step: -1 | 1) => (() => void) | undefined): MaybeItem[] {
  const [up, down] = [stepAction(-1), stepAction(1)];
  return [
    up && { label: translate('Yukarı taşı'), icon: <ArrowUp size={16} />, onSelect: up },
    down && { label: translate('Aşağı taşı'), icon: <ArrowDown size={16} />, onSelect: down },
  ];
}
