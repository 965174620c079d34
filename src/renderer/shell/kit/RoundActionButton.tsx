import type { MouseEventHandler, ReactNode } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { IconButton } from './IconButton.tsx';

interface RoundActionButtonProps {
  label: string;
  /** Turns red under the pointer. */
  danger?: boolean;
  /** For a button with a menu: whether it is open. */
  expanded?: boolean;
  onClick: MouseEventHandler<HTMLButtonElement>;
  /** An 18 px glyph. */
  children: ReactNode;
}

/** A disc that reads on any ground, a person's banner too. */
export const RoundActionButton = ({ danger, expanded, ...rest }: RoundActionButtonProps) => (
  <IconButton
    {...rest}
    aria-haspopup={expanded === undefined ? undefined : 'menu'}
    aria-expanded={expanded}
    className={joinClassNames(
      'rounded-full bg-elev hover:bg-elev-2 aria-expanded:bg-elev-2 md:size-9',
      danger && 'hover:text-danger-text',
    )}
  />
);
