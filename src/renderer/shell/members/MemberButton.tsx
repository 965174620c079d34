import { type ComponentProps, use } from 'react';
import type { Id, User } from '../../../domain/records.ts';
import { Tooltip } from '../kit/index.ts';
import { usePersonPopups } from '../person-popups.tsx';
import { RowTabIndex } from './VirtualRows.tsx';

interface Props extends ComponentProps<'button'> {
  user: User;
  serverId: Id;
  /** The row's `strong` text, for where it's cut. */
  name: string;
  /** Where the profile card opens. */
  side: 'left' | 'right';
  /** The card opens where the pointer clicked, not beside the row. */
  atPointer?: boolean;
}

/** A row that stands for a person: it opens their profile card, and their menu. */
export function MemberButton({ user, serverId, name, side, atPointer, ...props }: Props) {
  const tabIndex = use(RowTabIndex);
  const { button, popups, isOpen } = usePersonPopups({ user, serverId, side, atPointer });
  return (
    <>
      <Tooltip label={isOpen ? null : name} side={side} whereCut="strong">
        <button type="button" tabIndex={tabIndex} {...props} {...button} />
      </Tooltip>
      {popups}
    </>
  );
}
