import type { ComponentProps } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { BareTextArea } from './BareTextArea.tsx';

/** The look of `TextInput` for texts of several lines. */
export const TextArea = ({ className, ...rest }: ComponentProps<'textarea'>) => (
  <BareTextArea rows={3} {...rest} className={joinClassNames('kit-input', className)} />
);
