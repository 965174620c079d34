/** What people choose for themselves: the user settings, with a file for each page. */
export { SettingsMount } from './SettingsMount.tsx';
