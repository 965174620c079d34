import type { ComponentProps } from 'react';
import { joinClassNames } from '../../core/classes.ts';

/** The look of `TextInput` for texts of several lines. */
export const TextArea = ({ className, ...rest }: ComponentProps<'textarea'>) => (
  <textarea rows={3} {...rest} className={joinClassNames('kit-input', className)} />
);
