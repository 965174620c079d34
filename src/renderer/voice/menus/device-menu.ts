/*
 * Holds what the device menus share: their props and width.
 */
import type { MenuProps } from '../../shell/kit/index.ts';

export type DeviceMenuProps = Pick<MenuProps, 'anchor' | 'onClose'>;

export const DEVICE_MENU_WIDTH = 280;
