import { Check, Pipette, X } from 'lucide-react';
import type { CSSProperties } from 'react';
import { translate } from '../../core/translate.ts';
import { radioGroupKeys, Tooltip } from '../kit/index.ts';
import { accentPalette, hexToRgb } from '../theme/index.ts';
import './settings-frame.css';

interface ColorDiscsProps {
  /** As "#RRGGBB", in any case. */
  value: string;
  /** Gets capitals. */
  onChange(color: string): void;
  presets: readonly { color: string; label: string }[];
  /** The accessible name of the group. */
  label: string;
  /** The accessible name of the last disc, which takes any colour. Without it there is none. */
  ownLabel?: string;
  /** A first disc for no colour; then `value` is empty. */
  none?: { label: string; onChoose(): void };
  /** Each disc shows the way from this colour to its own. */
  blendFrom?: string;
}

/** A few colours at hand, and any other. */
export function ColorDiscs({ value, onChange, presets, label, ownLabel, none, blendFrom }: ColorDiscsProps) {
  const isChosen = (color: string) => color.toUpperCase() === value.toUpperCase();
  const chosen = presets.findIndex(({ color }) => isChosen(color));
  const isOwn = chosen < 0 && hexToRgb(value) !== null;
  return (
    <div role="radiogroup" aria-label={label} className="color-discs">
      {none && (
        <Tooltip label={none.label}>
          <button
            type="button"
            role="radio"
            aria-checked={!value}
            aria-label={none.label}
            tabIndex={chosen < 0 ? 0 : -1}
            onClick={none.onChoose}
            onKeyDown={radioGroupKeys}
          >
            {value ? <X size={16} aria-hidden /> : <Check size={16} aria-hidden />}
          </button>
        </Tooltip>
      )}
      {presets.map((preset, place) => (
        <Tooltip key={preset.color} label={preset.label}>
          <button
            type="button"
            role="radio"
            aria-checked={place === chosen}
            aria-label={preset.label}
            tabIndex={place === (none ? chosen : Math.max(0, chosen)) ? 0 : -1}
            style={discStyle(preset.color, blendFrom)}
            onClick={() => onChange(preset.color)}
            onKeyDown={radioGroupKeys}
          >
            {place === chosen && <Check size={16} aria-hidden />}
          </button>
        </Tooltip>
      ))}
      {ownLabel !== undefined && (
        <Tooltip label={translate('Özel renk')}>
          <label data-chosen={isOwn || undefined} style={isOwn ? discStyle(value) : undefined}>
            <Pipette size={16} aria-hidden />
            <input
              type="color"
              aria-label={ownLabel}
              value={hexToRgb(value) ? value.toLowerCase() : presets[0]?.color.toLowerCase()}
              onChange={(event) => onChange(event.target.value.toUpperCase())}
            />
          </label>
        </Tooltip>
      )}
    </div>
  );
}

const discStyle = (color: string, blendFrom?: string) =>
  ({
    '--disc': color,
    background: blendFrom && `linear-gradient(135deg, ${blendFrom}, ${color})`,
    color: accentPalette(color).ink,
  }) as CSSProperties;
