/*
 * Builds the shortcut settings page: a header whose hint depends on whether a desktop global
 * exists on window, then one settings group for each hotkey group that has something to offer. The
 * actions are fetched once per render and split by their group name, and each one is handed to a
 * row that does the rest. The header button opens the full shortcut list through uiStore, so the
 * page holds no state of its own.
 */
import { Keyboard } from 'lucide-react';
import { type HotkeyGroup, modKeyLabel, offeredActions } from '../../core/hotkeys/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { Button } from '../../shell/kit/index.ts';
import { SettingsGroup, SettingsHeader } from '../../shell/settings-frame/index.ts';
import { KeybindRow } from '../keys/KeybindRow.tsx';

/**
 * The order here is the order on the page. Each string is both the group's identifier and the key
 * given to translate, so changing one means changing both uses. The satisfies check refuses an
 * unknown group but does not notice one left out, whose actions would then not appear.
 */
const GROUPS = ['Ses', 'Görüntü ve yayın', 'Ses efektleri', 'Gezinme'] as const satisfies HotkeyGroup[];

/** Which key does what. */
export function KeybindSettings() {
  // Used twice below: first to drop groups without an action, so no heading stands over an empty
  // list, then to fill those that remain.
  const actions = offeredActions();
  return (
    <>
      <SettingsHeader
        hint={
          window.korva
            ? translate(
                'Ses, görüntü ve ses efekti kısayolları sistem genelinde çalışır: oyun odaktayken bile. Gezinme kısayolları yalnızca KORVA odaktayken.',
              )
            : translate('Tarayıcı sürümünde kısayollar yalnızca KORVA sekmesi odaktayken çalışır.')
        }
        action={
          <Button variant="secondary" size="sm" onClick={() => uiStore.getState().openShortcuts(true)}>
            <Keyboard size={16} aria-hidden />
            {translate('Tüm kısayollar')}
            <span className="font-normal text-muted">{modKeyLabel()}+/</span>
          </Button>
        }
      >
        {translate('Tuş atamaları')}
      </SettingsHeader>
      {GROUPS.filter((name) => actions.some(({ group }) => group === name)).map((name) => (
        <SettingsGroup key={name} title={translate(name)}>
          {actions
            .filter(({ group }) => group === name)
            .map((action) => (
              <KeybindRow key={action.id} action={action} />
            ))}
        </SettingsGroup>
      ))}
    </>
  );
}
