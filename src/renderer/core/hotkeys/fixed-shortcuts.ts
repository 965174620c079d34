/** The shortcuts that can't be changed. */
import { translate } from '../translate.ts';
import type { HotkeyGroup } from './hotkey-actions.ts';
import { isMac, modKeyLabel } from './key-names.ts';

export interface FixedShortcut {
  group: HotkeyGroup;
  label: string;
  /** One text for each key cap. */
  keys: string[];
  hint?: string;
  /** What can therefore not be assigned. */
  accel?: string[];
}

/** Made when asked for: the modifier's name depends on the system. */
export const fixedShortcuts = (): FixedShortcut[] => [
  {
    group: 'Gezinme',
    label: translate('Klavye kısayollarını göster'),
    keys: [modKeyLabel(), '/'],
    accel: ['CommandOrControl+/'],
  },
  {
    group: 'Gezinme',
    label: translate('Kanallar arasında gez'),
    keys: ['Alt', '↑ / ↓'],
    accel: ['Alt+Up', 'Alt+Down'],
  },
  { group: 'Gezinme', label: translate('Pencereyi ya da menüyü kapat'), keys: ['Esc'] },
  {
    group: 'Sohbet',
    label: translate('Mesajlarda ara'),
    keys: [modKeyLabel(), 'F'],
    accel: ['CommandOrControl+F'],
  },
  {
    group: 'Sohbet',
    label: translate('Son mesajını düzenle'),
    keys: ['↑'],
    hint: translate('Yazma kutusu boşken'),
  },
  {
    group: 'Sohbet',
    label: translate('Okunmadı olarak işaretle'),
    keys: ['Alt', translate('Tık')],
    hint: translate('Mesaja Alt ile tıkla'),
  },
  { group: 'Sohbet', label: translate('Yeni satır'), keys: ['Shift', 'Enter'] },
  { group: 'Sohbet', label: translate('Düzenlemeyi bırak'), keys: ['Esc'] },
  {
    group: 'Yayın izlerken',
    label: translate('Tam ekran'),
    keys: ['F'],
    hint: translate('Ya da yayına çift tıkla'),
  },
  { group: 'Yayın izlerken', label: translate('Yayın sesini kapat / aç'), keys: ['M'] },
  // Firefox opens a private window with these keys, and tells the page nothing.
  ...(navigator.userAgent.includes('Firefox') ? [] : [logMark()]),
];

const logMark = (): FixedShortcut => ({
  group: 'Tanı',
  label: translate('Tanı kaydına işaret koy'),
  // With Ctrl also on a Mac.
  keys: ['Ctrl', 'Shift', 'P'],
  hint: translate('Ses sorunu duyduğun anı işaretler'),
  accel: [isMac() ? 'Control+Shift+P' : 'CommandOrControl+Shift+P'],
});
