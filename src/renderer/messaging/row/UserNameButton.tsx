import type { CSSProperties, ReactNode } from 'react';
import type { User } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { usePersonPopups } from '../../shell/person-popups.tsx';

interface UserNameButtonProps {
  user: User;
  /** Says whom it stands for where the children don't. Then the keyboard passes it by: the name is a button too. */
  label?: string;
  className?: string;
  style?: CSSProperties;
  children: ReactNode;
}

/** An author's name or picture: opens the profile card, and with the other button the person's menu. */
export function UserNameButton({ user, label, children, ...look }: UserNameButtonProps) {
  const { currentServerId: serverId } = ClientStore.getState();
  const { button, popups } = usePersonPopups({ user, serverId });
  return (
    <>
      <button type="button" aria-label={label} tabIndex={label ? -1 : undefined} {...look} {...button}>
        {children}
      </button>
      {popups}
    </>
  );
}
