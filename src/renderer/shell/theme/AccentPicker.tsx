/*
 * Offers the accent presets, a colour of one's own and a way back to the default, with a sample
 * and a warning below. It keeps no state: every choice leaves through `onChange`, and nothing
 * changes here until the caller passes the new `value` in.
 */
import { RotateCcw } from 'lucide-react';
import { translate } from '../../core/translate.ts';
import { Button } from '../kit/index.ts';
import { ColorDiscs } from '../settings-frame/ColorDiscs.tsx';
import { accentWarning } from './accent.ts';
import './theme-picker.css';
import { ACCENT_PRESETS, DEFAULT_ACCENT } from './themes.ts';

interface Props {
  /**
   * Also called by the reset button, which is shown only while `value`, in capitals, differs from
   * `DEFAULT_ACCENT`.
   */
  value: string;
  onChange(color: string): void;
}

/** The accent, with what it looks like and what speaks against it. */
export function AccentPicker({ value, onChange }: Props) {
  // Undefined when nothing is wrong. The status paragraph stays in place even then, because screen
  // readers announce text that changes inside an existing live region more reliably.
  const warning = accentWarning(value);
  return (
    <div className="accent-picker">
      <div className="flex flex-wrap items-center gap-3">
        <ColorDiscs
          label={translate('Vurgu rengi')}
          ownLabel={translate('Özel vurgu rengi seç')}
          presets={ACCENT_PRESETS}
          value={value}
          onChange={onChange}
        />
        {value.toUpperCase() !== DEFAULT_ACCENT && (
          <Button variant="ghost" size="sm" onClick={() => onChange(DEFAULT_ACCENT)}>
            <RotateCcw size={14} aria-hidden />
            {translate("Kor'a dön")}
          </Button>
        )}
      </div>
      <p className="accent-sample">
        <span className="bg-ember text-ember-ink">{translate('Birincil düğme')}</span>
        <span className="bg-ember-soft text-ember">{translate('Kalite çipi')}</span>
        <code>{value.toUpperCase()}</code>
      </p>
      <p role="status" className="text-small text-warn">
        {warning}
      </p>
    </div>
  );
}
