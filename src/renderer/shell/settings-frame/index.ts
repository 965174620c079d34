/** The frame of every settings screen, and the pieces that its pages are made of. Imported only by what loads late. */
export { ColorDiscs } from './ColorDiscs.tsx';
export { ColorWell } from './ColorWell.tsx';
export { useScreenKeys } from './screen-keys.ts';
export { SettingsFrame } from './SettingsFrame.tsx';
export type { SettingsNavGroup, SettingsNavItem } from './sections.ts';
export {
  RadioList,
  SettingRow,
  SettingsGroup,
  SettingsHeader,
  SettingsSectionCard,
  SliderRow,
  SwitchRow,
} from './pieces.tsx';
export { useSettingsGuard } from './unsaved.ts';
export { UnsavedBar } from './UnsavedBar.tsx';
export { useChosenInView } from './use-chosen-in-view.ts';
