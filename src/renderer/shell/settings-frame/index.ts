/** The frame of every settings screen, and the pieces that its pages are made of. Imported only by what loads late. */
export { ColorDiscs, type ColorDiscsProps } from './ColorDiscs.tsx';
export { ColorWell, type ColorWellProps } from './ColorWell.tsx';
export { isTopScreen, useScreenKeys } from './screen-keys.ts';
export { SettingsFrame, type SettingsFrameProps } from './SettingsFrame.tsx';
export type { SettingsNavGroup, SettingsNavItem } from './sections.ts';
export {
  RadioList,
  type RadioListProps,
  SettingRow,
  type SettingRowProps,
  SettingsGroup,
  type SettingsGroupProps,
  SettingsHeader,
  type SettingsHeaderProps,
  SettingsSectionCard,
  type SettingsSectionCardProps,
  SliderRow,
  type SliderRowProps,
  SwitchRow,
  type SwitchRowProps,
} from './pieces.tsx';
export { SettingsDirtyContext, useSettingsGuard } from './unsaved.ts';
export { UnsavedBar, type UnsavedBarProps } from './UnsavedBar.tsx';
