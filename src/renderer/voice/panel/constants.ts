/**
 * One exported number, so that modules needing this width share it.
 */
export const PANEL_MENU_WIDTH = 232;
