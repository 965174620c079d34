/*
 * Lets the user choose a skin tone from a row of hands, each drawn in its own tone. It acts as one
 * radio group: Tab reaches only the checked hand, and `radioGroupKeys` handles the keys inside.
 */
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { radioGroupKeys } from '../../shell/kit/index.ts';
import './reactions.css';
import { applySkinTone, SKIN_TONE_LABELS } from './skin-tone.ts';

interface Props {
  /**
   * An index into `SKIN_TONE_LABELS`. With a value outside it no hand would be checked, and Tab
   * would reach none.
   */
  value: number;
  onChange(tone: number): void;
  className?: string;
}

/** The tone of hands and people. */
export const SkinTones = ({ value, onChange, className }: Props) => (
  <div
    role="radiogroup"
    aria-label={translate('Ten rengi')}
    className={joinClassNames('skin-tones', className)}
  >
    {SKIN_TONE_LABELS.map((label, tone) => (
      <button
        key={label}
        type="button"
        role="radio"
        aria-checked={tone === value}
        aria-label={label}
        tabIndex={tone === value ? 0 : -1}
        onClick={() => onChange(tone)}
        onKeyDown={radioGroupKeys}
      >
        {applySkinTone('✋', tone)}
      </button>
    ))}
  </div>
);
