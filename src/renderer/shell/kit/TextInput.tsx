import type { ComponentProps } from 'react';
import { joinClassNames } from '../../core/classes.ts';

export const TextInput = ({ className, ...rest }: ComponentProps<'input'>) => (
  <input type="text" {...rest} className={joinClassNames('kit-input', className)} />
);
