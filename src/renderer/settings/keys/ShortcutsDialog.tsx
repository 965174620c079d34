/*
 * Lists the shortcuts in one dialog, the user's own beside the fixed ones. The list is rebuilt
 * from the stores on every render, and a text form of it serves as the subscription that causes a
 * new render when a key or label changes. Rows are then sorted into the columns and groups of
 * `SHORTCUT_GROUPS`. On wide layouts a button leads to the settings page where keys are changed.
 */
import {
  bindLabels,
  bindOf,
  type FixedShortcut,
  fixedShortcuts,
  offeredActions,
  SHORTCUT_GROUPS,
} from '../../core/hotkeys/index.ts';
import { audioStore, closeCovers, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Button, KeyCap, Modal, useNarrowLayout } from '../../shell/kit/index.ts';
import { SettingsGroup } from '../../shell/settings-frame/index.ts';
import './shortcuts-dialog.css';

/**
 * The fields that user actions and fixed shortcuts have in common, so one row component can draw
 * both.
 */
type Shortcut = Pick<FixedShortcut, 'group' | 'label' | 'keys' | 'hint'>;

/** Every key there is, the user's own and the fixed ones. */
export function ShortcutsDialog({ open, onClose }: { open: boolean; onClose(): void }) {
  // There the settings have no page of keys.
  const isNarrow = useNarrowLayout();
  // A key may change meanwhile, on another device say.
  audioStore(shortcutsText);
  const shortcuts = allShortcuts();
  // Closes this dialog first. The settings open only if `closeCovers` returns true.
  const edit = () => {
    onClose();
    if (closeCovers()) uiStore.getState().openSettings('keys');
  };
  return (
    <Modal
      open={open}
      onClose={onClose}
      width={760}
      title={translate('Klavye kısayolları')}
      description={
        window.korva && translate('Ses, görüntü ve ses efekti kısayolları oyun odaktayken de çalışır.')
      }
      footer={
        <>
          <Button variant="ghost" onClick={onClose}>
            {translate('Kapat')}
          </Button>
          {!isNarrow && <Button onClick={edit}>{translate('Tuş atamalarını düzenle')}</Button>}
        </>
      }
    >
      <div className="shortcuts">
        {SHORTCUT_GROUPS.map((column) => (
          <div key={column[0]}>
            {column.map((name) => {
              // A group without rows draws nothing, not even its title.
              const rows = shortcuts.filter(({ group }) => group === name);
              return (
                rows.length > 0 && (
                  <SettingsGroup key={name} title={translate(name)}>
                    <ul>
                      {rows.map((row) => (
                        <ShortcutRow key={row.label} {...row} />
                      ))}
                    </ul>
                  </SettingsGroup>
                )
              );
            })}
          </div>
        ))}
      </div>
    </Modal>
  );
}

/**
 * An empty key list means unassigned. Labels serve as React keys, so they must differ within one
 * shortcut.
 */
const ShortcutRow = ({ label, keys, hint }: Shortcut) => (
  <li>
    <span className="min-w-0 flex-1">
      {label}
      {hint && <span className="kit-hint">{hint}</span>}
    </span>
    {keys.length ? (
      keys.map((key) => <KeyCap key={key}>{key}</KeyCap>)
    ) : (
      <span className="text-faint">{translate('Atanmadı')}</span>
    )}
  </li>
);

/**
 * Sound effects appear here only when they have a key. With three sounds and no key among them,
 * the list gets the single placeholder row below; once one has a key, that sound is listed and the
 * placeholder goes.
 */
function allShortcuts(): Shortcut[] {
  const own = offeredActions()
    .filter(({ id, group }) => group !== 'Ses efektleri' || bindOf(id))
    .map(({ id, group, label }) => ({ group, label, keys: bindLabels(id) }));
  const hasSounds = own.some(({ group }) => group === 'Ses efektleri');
  const sounds: Shortcut = {
    group: 'Ses efektleri',
    label: translate('Favori ses efektleri'),
    keys: [],
    hint: translate('Tuş atamalarından atanır'),
  };
  return [...own, ...(hasSounds ? [] : [sounds]), ...fixedShortcuts()];
}

/**
 * A string compares by content. Selecting the array itself would look like a change each time,
 * because it is built anew on every call.
 */
const shortcutsText = (): string => JSON.stringify(allShortcuts());
