/*
 * Shows the entries of `THEMES` as a radio group in which pressing a card stores its id in the
 * preferences. Accent and saturation go down to each card, which fits them to its own theme's
 * background before drawing. The picture takes its colours as plain fills and not from the
 * document's style variables, so a card can show a theme that isn't the one in use.
 */
import { Check } from 'lucide-react';
import { prefsStore } from '../../core/stores/prefs-store.ts';
import { translate } from '../../core/translate.ts';
import { radioGroupKeys } from '../kit/index.ts';
import { accentPalette } from './accent.ts';
import './theme-picker.css';
import { type Theme, type ThemeId, THEMES } from './themes.ts';

/** The themes, each as a picture of the window in it. */
export function ThemeCards() {
  // Without a selector this follows the whole store, so a change to the accent or saturation
  // redraws the pictures at once.
  const { theme, accent, saturation, set } = prefsStore();
  return (
    <div role="radiogroup" aria-label={translate('Tema')} className="theme-cards">
      {(Object.keys(THEMES) as ThemeId[]).map((id) => (
        <ThemeCard
          key={id}
          id={id}
          selected={id === theme}
          accent={accent}
          saturation={saturation}
          onSelect={() => set({ theme: id })}
        />
      ))}
    </div>
  );
}

interface ThemeCardProps {
  id: ThemeId;
  selected: boolean;
  /**
   * As chosen, not yet fitted to a background. Text that isn't "#rrggbb" falls back to the default
   * accent in `accentPalette`.
   */
  accent: string;
  /**
   * In percent: `accentPalette` limits it to 0 to 100 and divides, so 80 keeps 0.8 of the colour.
   */
  saturation: number;
  onSelect(): void;
}

/**
 * The selected card alone has `tabIndex` 0, which makes the group a single Tab stop; moving
 * between cards is left to `radioGroupKeys`. The `aria-label` replaces the card's content as its
 * name, so it has to include the label as well as the hint.
 */
function ThemeCard({ id, selected, accent, saturation, onSelect }: ThemeCardProps) {
  const theme = THEMES[id];
  // Measured against this theme's `main`, so a dark accent may be lightened more on one card than
  // on another, just as it would be once that theme is applied.
  const { ember, ink } = accentPalette(accent, saturation, theme.main);
  return (
    <button
      type="button"
      role="radio"
      aria-checked={selected}
      aria-label={`${theme.label}: ${theme.hint}`}
      tabIndex={selected ? 0 : -1}
      onClick={onSelect}
      onKeyDown={radioGroupKeys}
    >
      <ThemeSwatch t={theme} ember={ember} ink={ink} />
      <span>
        {theme.label}
        {selected && <Check size={16} aria-hidden />}
      </span>
    </button>
  );
}

/** Rail, channels, two messages and the field to write in. */
const ThemeSwatch = ({ t, ember, ink }: { t: Theme; ember: string; ink: string }) => (
  <svg viewBox="0 0 200 116" aria-hidden>
    <path fill={t.rail} d="M0 0h200v116H0z" />
    <path fill={t.side} d="M24 0h176v116H24z" />
    <rect x="6" y="8" width="12" height="12" rx="4" fill={ember} />
    <rect x="6" y="24" width="12" height="12" rx="4" fill={t.elev2} />
    <rect x="6" y="40" width="12" height="12" rx="4" fill={t.elev2} />
    <g fill={t.elev2}>
      <rect x="32" y="12" width="26" height="4" rx="2" />
      <rect x="32" y="40" width="22" height="4" rx="2" />
      <rect x="32" y="52" width="28" height="4" rx="2" />
    </g>
    <rect x="29" y="22" width="38" height="12" rx="4" fill={t.elev} />
    <circle cx="35" cy="28" r="2" fill={ember} />
    <rect x="41" y="26" width="20" height="4" rx="2" fill="#c6cad3" />
    <rect x="72.5" y="6.5" width="121" height="103" rx="6" fill={t.main} stroke={t.line} />
    <circle cx="86" cy="24" r="6" fill="#4DA3FF" />
    <circle cx="86" cy="50" r="6" fill="#B57CFF" />
    <g fill="#a0a5b1">
      <rect x="98" y="18" width="24" height="4" rx="2" />
      <rect x="98" y="44" width="30" height="4" rx="2" />
    </g>
    <g fill={t.elev2}>
      <rect x="98" y="26" width="74" height="4" rx="2" />
      <rect x="98" y="52" width="56" height="4" rx="2" />
    </g>
    <rect x="80" y="90" width="106" height="14" rx="5" fill={t.elev} />
    <rect x="174" y="92" width="10" height="10" rx="3.5" fill={ember} />
    <path d="M177 97h4" stroke={ink} strokeWidth="1.5" strokeLinecap="round" />
  </svg>
);
