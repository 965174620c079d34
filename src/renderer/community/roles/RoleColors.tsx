/*
 * Edits the two colours of a role draft and shows a name in them. It holds no state: each control
 * reports the fields it changes, and the new draft comes back as a prop, so the preview follows at
 * once, before anything is saved. The second colour depends on the first, and its controls appear
 * only while both are set.
 */
import { roleColorCss } from '../../../domain/permissions.ts';
import { ROLE_COLORS } from '../../core/permission-texts.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, Switch } from '../../shell/kit/index.ts';
import { nameStyle } from '../../shell/members/index.ts';
import { ColorDiscs, ColorWell, SettingRow, SettingsGroup } from '../../shell/settings-frame/index.ts';
import { defaultSecondaryColor, type RoleDraft } from './role-draft.ts';

interface Props {
  draft: RoleDraft;
  /**
   * Gets only the fields that change. Merging them into the draft is up to its owner.
   */
  onChange(fields: Partial<RoleDraft>): void;
}

/**
 * The colour value is its own label.
 */
const PALETTE = ROLE_COLORS.map((color) => ({ color, label: color }));
/** "No colour" takes the place of the grey. */
const FIRST_COLORS = PALETTE.slice(0, -1);

/** One colour for the names of those who have the role, or two that flow into each other. */
export function RoleColors({ draft, onChange }: Props) {
  // Turning the gradient off sets `second` to null, so turning it on again starts from
  // `defaultSecondaryColor` and not from the colour chosen before.
  const { color, secondary_color: second } = draft;
  // While there is no first colour the gradient switch is disabled, and the hint says what has to
  // be done first.
  const hint = color ? translate('Ad soldan sağa ikinci renge akar.') : translate('Önce bir rol rengi seç.');
  return (
    <SettingsGroup
      title={translate('Rol rengi')}
      hint={translate('Üyelerin adı, renkli en üst rolünün renginde görünür.')}
    >
      <div className="role-colors">
        <ColorWell value={color} onChange={(next) => onChange({ color: next })} />
        <ColorDiscs
          label={translate('Hazır renkler')}
          none={{
            label: translate('Renksiz'),
            // Both go together. A second colour left behind would stay in the draft while its
            // switch is off and disabled.
            onChoose: () => onChange({ color: null, secondary_color: null }),
          }}
          presets={FIRST_COLORS}
          value={color ?? ''}
          onChange={(next) => onChange({ color: next })}
        />
      </div>
      <SettingRow
        title={translate('İki renkli ad (gradyan)')}
        hint={`${hint} ${translate('“Adları rol renginde göster” kapalı olanlar adı düz görür.')}`}
        control={
          <Switch
            label={translate('İki renkli ad')}
            checked={Boolean(color && second)}
            disabled={!color}
            onChange={(on) =>
              onChange({ secondary_color: on && color ? defaultSecondaryColor(color) : null })
            }
          />
        }
      />
      {color && second && (
        <div className="role-colors">
          <ColorWell value={second} onChange={(next) => onChange({ secondary_color: next })} />
          <ColorDiscs
            label={translate('İkinci renk')}
            blendFrom={color}
            presets={PALETTE}
            value={second}
            onChange={(next) => onChange({ secondary_color: next })}
          />
        </div>
      )}
      <NamePreview draft={draft} />
    </SettingsGroup>
  );
}

/** How my own name would look, whatever I have chosen to see of colours. */
function NamePreview({ draft }: { draft: RoleDraft }) {
  // As long as there is no `me`, the avatar is left out and the role's name stands in. If that is
  // blank too, the plain word for a role is shown, so the preview line is never empty.
  const me = ClientStore((state) => state.me);
  return (
    <div aria-hidden className="role-name-preview">
      {me && <Avatar user={me} size={40} />}
      <p>
        <strong style={nameStyle(roleColorCss(draft))}>
          {me?.display_name || draft.name.trim() || translate('Rol')}
        </strong>{' '}
        <time>{translate('bugün 21:40')}</time>
        <span>{translate('Yeni rengim nasıl görünüyor?')}</span>
      </p>
    </div>
  );
}
