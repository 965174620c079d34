import type { ComponentProps } from 'react';
import { BareTextArea } from './BareTextArea.tsx';

interface GrowingTextAreaProps extends ComponentProps<'textarea'> {
  value: string;
}

/**
 * As high as its text, up to the height that the style sheet allows. A hidden copy of the text gives the height,
 * so that nobody has to measure after every key.
 */
export const GrowingTextArea = ({ value, ...rest }: GrowingTextAreaProps) => (
  <div className="kit-growing" data-copy={value}>
    <BareTextArea rows={1} {...rest} value={value} />
  </div>
);
