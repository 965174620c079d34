import type { ComponentProps } from 'react';
import type { Id, User } from '../../../domain/records.ts';
import { usePersonPopups } from '../person-popups.tsx';

interface Props extends ComponentProps<'button'> {
  user: User;
  serverId: Id;
  /** Where the profile card opens. */
  side: 'left' | 'right';
  /** The card opens where the pointer clicked, not beside the row. */
  atPointer?: boolean;
}

/** A row that stands for a person: it opens their profile card, and their menu. */
export function MemberButton({ user, serverId, side, atPointer, ...props }: Props) {
  const { button, popups } = usePersonPopups({ user, serverId, side, atPointer });
  return (
    <>
      <button type="button" {...props} {...button} />
      {popups}
    </>
  );
}
