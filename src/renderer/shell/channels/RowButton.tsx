import type { ComponentProps } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { Tooltip } from '../kit/index.ts';

interface Props extends ComponentProps<'button'> {
  /** Names the row as well: who hears it doesn't see where the button stands. */
  'aria-label': string;
  tip: string;
  'data-beside'?: true;
}

/** A small button at the end of a row. */
export const RowButton = ({ tip, className, ...props }: Props) => (
  <Tooltip label={tip}>
    <button type="button" className={joinClassNames('kit-icon-button', className)} {...props} />
  </Tooltip>
);
