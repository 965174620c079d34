import { ROLE_COLORS } from '../../../core/permission-texts.ts';
import { translate } from '../../../core/translate.ts';
import { ColorDiscs, SettingsGroup } from '../../../shell/settings-frame/index.ts';

const AVATAR_COLORS = [...ROLE_COLORS.slice(0, 9), '#5865F2', '#E67E22', '#1ABC9C'];

interface CoverProps {
  value: string | null;
  onChange(color: string | null): void;
}

export const CoverColorGroup = ({ value, onChange }: CoverProps) => (
  <SettingsGroup
    title={translate('Kapak rengi')}
    hint={translate(
      'Afiş yoksa profil kartının üst şeridi. Seçmezsen temanın birincil rengi, tema da yoksa avatar rengin kullanılır.',
    )}
  >
    <div className="colors">
      <button type="button" aria-pressed={value === null} className="kit-pill" onClick={() => onChange(null)}>
        {translate('Avatar rengi')}
      </button>
      <ColorDiscs
        value={value ?? ''}
        onChange={onChange}
        presets={AVATAR_COLORS.map((color) => ({ color, label: translate('Kapak {c}', { c: color }) }))}
        label={translate('Kapak rengi')}
        ownLabel={translate('Özel kapak rengi seç')}
      />
    </div>
  </SettingsGroup>
);

interface AvatarProps {
  value: string;
  onChange(color: string): void;
}

export const AvatarColorGroup = ({ value, onChange }: AvatarProps) => (
  <SettingsGroup title={translate('Avatar rengi')}>
    <div className="colors">
      <ColorDiscs
        value={value}
        onChange={onChange}
        presets={AVATAR_COLORS.map((color) => ({ color, label: color }))}
        label={translate('Avatar rengi')}
        ownLabel={translate('Özel renk seç')}
      />
    </div>
  </SettingsGroup>
);
