/*
 * Lets the drawer pick colour, width and eraser, undo or clear, and see how much ink is left.
 * Colour, width and eraser live in the shared tool of `useCizTool`, which the canvas reads for its
 * next stroke. Undo and clear are sent to the game instead, and the meter follows the state that
 * comes back.
 */
import { Eraser, Trash2, Undo2 } from 'lucide-react';
import type { CSSProperties } from 'react';
import type { CizState } from '../../../../domain/games/ciz.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { translate } from '../../../core/translate.ts';
import { IconButton, Tooltip } from '../../../shell/kit/index.ts';
import type { Act } from '../../kit/index.ts';
import { useCizTool } from './ciz-tool.ts';
import { CIZ_COLOR_NAMES, CIZ_COLORS, CIZ_WIDTH_NAMES } from './strokes.ts';

/**
 * Diameters in pixels of the dots on the buttons. The position, not the diameter, is stored as the
 * tool's size, so the order has to match `CIZ_WIDTH_NAMES`.
 */
const DOTS = [3, 7, 11];
/**
 * The share of used ink above which the meter changes its look; exactly 0.85 doesn't count yet.
 */
const LITTLE_INK = 0.85;

/** What the drawer has at hand. */
export function CizTools({ s, act }: { s: CizState; act: Act }) {
  const [tool, update] = useCizTool();
  // Judged by the strokes in the state, so a first stroke that hasn't come back yet can't be
  // undone or cleared here.
  const isEmpty = !s.strokes.length;
  return (
    <div className="tools">
      <div>
        <span role="group" aria-label={translate('Renk')} className="inks">
          {CIZ_COLORS.map((color, index) => (
            <button
              key={color}
              type="button"
              aria-label={translate(CIZ_COLOR_NAMES[index]!)}
              aria-pressed={!tool.eraser && tool.color === index}
              style={{ '--ink': color } as CSSProperties}
              onClick={() => update({ color: index, eraser: false })}
            />
          ))}
        </span>
        <span role="group" aria-label={translate('Kalınlık')} className="nibs">
          {DOTS.map((dot, index) => (
            <button
              key={dot}
              type="button"
              aria-label={translate(CIZ_WIDTH_NAMES[index]!)}
              aria-pressed={tool.size === index}
              onClick={() => update({ size: index })}
            >
              <i style={{ width: dot, height: dot }} />
            </button>
          ))}
        </span>
        <IconButton
          label={translate('Silgi')}
          active={tool.eraser}
          onClick={() => update({ eraser: !tool.eraser })}
        >
          <Eraser size={18} aria-hidden />
        </IconButton>
        <Tooltip label={translate('Geri al (Ctrl+Z)')}>
          <button
            type="button"
            aria-label={translate('Geri al')}
            disabled={isEmpty}
            className="kit-icon-button"
            onClick={() => act({ op: 'undo' })}
          >
            <Undo2 size={18} aria-hidden />
          </button>
        </Tooltip>
        <IconButton
          label={translate('Temizle')}
          className="clear"
          disabled={isEmpty}
          onClick={() => act({ op: 'clear' })}
        >
          <Trash2 size={18} aria-hidden />
        </IconButton>
      </div>
      <InkMeter {...s} />
    </div>
  );
}

/**
 * With 300 of 1200 used, `used` is 0.25, the label says 75 and the bar is scaled to 0.75. The
 * lower bound of 1 avoids dividing by zero: an `ink_max` of 0 with no ink used reads as full.
 */
function InkMeter({ ink, ink_max }: Pick<CizState, 'ink' | 'ink_max'>) {
  const used = ink / Math.max(1, ink_max);
  const n = Math.round(100 * (1 - used));
  return (
    <span
      role="meter"
      aria-label={translate('Kalan mürekkep')}
      aria-valuenow={n}
      aria-valuemin={0}
      aria-valuemax={100}
      className={joinClassNames('ink', used > LITTLE_INK && 'late')}
    >
      <i style={{ transform: `scaleX(${1 - used})` }} />
      {translate('Mürekkep %{n}', { n })}
    </span>
  );
}
