import type { ComponentProps } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import './kit.css';

/** The green felt that everything of a table lies on. Inside of it gold means me, my turn and my choice. */
export const FeltTable = ({ className, ...rest }: ComponentProps<'div'>) => (
  <div {...rest} className={joinClassNames('felt', className)} />
);
