/*
 * Builds the right-click menu from what was clicked and pops it up over the window. Spelling items
 * come first, then either the editing items of a field or a single copy item for selected text. A
 * click on none of these gives an empty list, and then no menu opens.
 */
import { Menu, type BrowserWindow, type ContextMenuParams, type MenuItemConstructorOptions } from 'electron';
import { t } from '../texts.ts';

type Clicked = Pick<
  ContextMenuParams,
  'misspelledWord' | 'dictionarySuggestions' | 'isEditable' | 'editFlags' | 'selectionText'
>;

export function showContextMenu(window: BrowserWindow, clicked: Clicked): void {
  const items = contextMenu(window, clicked);
  if (items.length) Menu.buildFromTemplate(items).popup({ window });
}

function contextMenu({ webContents }: BrowserWindow, clicked: Clicked): MenuItemConstructorOptions[] {
  const { misspelledWord, dictionarySuggestions, isEditable, editFlags, selectionText } = clicked;
  const items: MenuItemConstructorOptions[] = [];
  if (misspelledWord) {
    // Five suggestions at most; without one, a disabled line says so, and the word can still be
    // added to the dictionary.
    const suggestions = dictionarySuggestions.slice(0, 5).map((word) => ({
      label: word,
      click: () => webContents.replaceMisspelling(word),
    }));
    items.push(
      ...(suggestions.length ? suggestions : [{ label: t('Öneri yok'), enabled: false }]),
      {
        label: t('Sözlüğe ekle'),
        click: () => webContents.session.addWordToSpellCheckerDictionary(misspelledWord),
      },
      { type: 'separator' },
    );
  }
  // Items that can't be used now stay in the menu, greyed out by `editFlags`.
  if (isEditable) {
    items.push(
      { label: t('Kes'), role: 'cut', enabled: editFlags.canCut },
      { label: t('Kopyala'), role: 'copy', enabled: editFlags.canCopy },
      { label: t('Yapıştır'), role: 'paste', enabled: editFlags.canPaste },
      { type: 'separator' },
      { label: t('Tümünü seç'), role: 'selectAll', enabled: editFlags.canSelectAll },
    );
  } else if (selectionText.trim()) {
    // A selection of nothing but spaces gets no menu.
    items.push({ label: t('Kopyala'), role: 'copy' });
  }
  return items;
}
