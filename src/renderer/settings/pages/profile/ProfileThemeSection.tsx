import { Pipette } from 'lucide-react';
import type { CSSProperties } from 'react';
import { translate } from '../../../core/translate.ts';
import { SettingsGroup } from '../../../shell/settings-frame/index.ts';
import { hexToRgb } from '../../../shell/theme/index.ts';
import { isSame } from './profile-draft.ts';
import type { ProfileEditor } from './use-profile-draft.ts';

const PROFILE_THEME_PRESETS: readonly (readonly [string, string])[] = [
  ['#3B4A6B', '#1E2433'],
  ['#5B3A6E', '#22182B'],
  ['#2F5D50', '#14231F'],
  ['#7A3E2E', '#2A1712'],
  ['#4A4E57', '#1A1B1F'],
  ['#6B5A2E', '#221D10'],
];

export function ProfileThemeSection({ editor: { draft, change } }: { editor: ProfileEditor }) {
  const { theme } = draft;
  const isChosen = (pair: readonly string[]) =>
    isSame(
      pair,
      theme?.map((color) => color.toUpperCase()),
    );
  return (
    <SettingsGroup
      title={translate('Profil teması')}
      hint={translate(
        'Kartın zemini birincil renkten ikinciye geçer. Yazıların okunur kalması için renkler zemine hafifçe karışır.',
      )}
    >
      <div className="colors">
        <button
          type="button"
          aria-pressed={theme === null}
          className="kit-pill"
          onClick={() => change({ theme: null })}
        >
          {translate('Tema yok')}
        </button>
        {PROFILE_THEME_PRESETS.map(([a, b]) => (
          <button
            key={a}
            type="button"
            aria-pressed={isChosen([a, b])}
            aria-label={translate('Tema {a} – {b}', { a, b })}
            className="theme"
            style={{ '--from': a, '--to': b } as CSSProperties}
            onClick={() => change({ theme: [a, b] })}
          />
        ))}
      </div>
      {theme && (
        <div className="pair">
          <ColorInputButton
            value={theme[0]}
            label={translate('Birincil renk')}
            onChange={(color) => change({ theme: [color, theme[1]] })}
          />
          <ColorInputButton
            value={theme[1]}
            label={translate('İkincil renk')}
            onChange={(color) => change({ theme: [theme[0], color] })}
          />
        </div>
      )}
    </SettingsGroup>
  );
}

interface ColorInputButtonProps {
  value: string;
  label: string;
  /** Gets capitals. */
  onChange(color: string): void;
}

const ColorInputButton = ({ value, label, onChange }: ColorInputButtonProps) => (
  <label className="kit-input">
    <i style={{ background: value }} />
    <span className="grow">{value.toUpperCase()}</span>
    <Pipette size={16} aria-hidden />
    <input
      type="color"
      aria-label={label}
      value={hexToRgb(value) ? value.toLowerCase() : undefined}
      onChange={(event) => onChange(event.target.value.toUpperCase())}
    />
  </label>
);
