/*
 * The form for a role's name, colours, icon and two display switches. It is fully controlled: each
 * input shows a field of the draft and reports just that field through `onChange`, so the changes
 * pile up in the draft until the editor saves them. The colours are left to `RoleColors`, which
 * gets the same draft and callback.
 */
import { ROLE_NAME_MAX } from '../../../domain/limits.ts';
import { translate } from '../../core/translate.ts';
import { Field, Switch, TextInput } from '../../shell/kit/index.ts';
import { SettingRow, SettingsGroup } from '../../shell/settings-frame/index.ts';
import type { RoleDraft } from './role-draft.ts';
import { RoleColors } from './RoleColors.tsx';
import { RoleIconPicker } from './RoleIconPicker.tsx';

interface Props {
  draft: RoleDraft;
  /**
   * A partial change, such as only `hoist`. Fields that aren't named in it are meant to stay as
   * they are.
   */
  onChange(fields: Partial<RoleDraft>): void;
  /**
   * Set for a viewer who doesn't outrank the role and so may look but not change.
   */
  disabled: boolean;
}

/** What people see of a role. */
export function RoleDisplayTab({ draft, onChange, disabled }: Props) {
  // Only for the hint on mentions, which would otherwise read "@" with nothing after it when the
  // name is blank. The draft keeps the name as typed, blanks included.
  const role = draft.name.trim() || translate('rol');
  // A disabled fieldset switches off the native form controls inside it, so they needn't be told
  // one by one. The icon picker is also given the flag directly.
  return (
    <fieldset disabled={disabled}>
      <Field label={translate('Rol adı')}>
        {(id) => (
          <TextInput
            id={id}
            maxLength={ROLE_NAME_MAX}
            autoComplete="off"
            value={draft.name}
            onChange={(event) => onChange({ name: event.target.value })}
          />
        )}
      </Field>
      <RoleColors draft={draft} onChange={onChange} />
      <SettingsGroup
        title={translate('Rol simgesi')}
        hint={translate('Üyenin adının yanında görünür (simgesi olan en üst rolünün).')}
      >
        <RoleIconPicker value={draft.icon} onChange={(icon) => onChange({ icon })} disabled={disabled} />
      </SettingsGroup>
      <SettingsGroup title={translate('Görüntüleme')}>
        <SettingRow
          title={translate('Rol üyelerini çevrimiçi üyelerden ayrı göster')}
          hint={translate(
            'Bu roldeki çevrimiçi üyeler üye listesinde kendi başlığı altında listelenir. Bir üye yalnızca bir kez görünür: bu ayarı açık en üstteki rolünün altında.',
          )}
          control={
            <Switch
              label={translate('Üye listesinde ayrı göster')}
              checked={draft.hoist}
              onChange={(hoist) => onChange({ hoist })}
            />
          }
        />
        <SettingRow
          title={translate('Herkes bu rolden bahsedebilsin')}
          hint={translate(
            'Mesajda “@{role}” yazılınca bu roldeki herkes bildirim alır. Yazarken “@” ile önerilir.',
            { role },
          )}
          control={
            <Switch
              label={translate('Bahsedilebilir')}
              checked={draft.mentionable}
              onChange={(mentionable) => onChange({ mentionable })}
            />
          }
        />
      </SettingsGroup>
    </fieldset>
  );
}
