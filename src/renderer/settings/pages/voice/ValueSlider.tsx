/*
 * Puts the name and the formatted value above a slider; that line is hidden from screen readers,
 * since the Slider gets the same label and format itself.
 */
import { translate } from '../../../core/translate.ts';
import { Slider, type SliderProps } from '../../../shell/kit/index.ts';

/**
 * The sign stands before the number, so 60 reads %60.
 */
export const percent = (n: number): string => translate('%{n}', { n });

/**
 * False is allowed so that a caller can write a condition, && and the text.
 */
interface Props extends SliderProps {
  hint?: string | false;
}

/** A slider under its name, with its value at the right. */
export const ValueSlider = ({ hint, format = percent, ...slider }: Props) => (
  <div>
    <div aria-hidden className="flex justify-between">
      <span className="text-small font-semibold text-fg-2">{slider.label}</span>
      <span className="text-small text-muted tabular-nums">{format(slider.value)}</span>
    </div>
    <Slider {...slider} format={format} />
    {hint && <p className="kit-hint">{hint}</p>}
  </div>
);
