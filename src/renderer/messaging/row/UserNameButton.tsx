import { type CSSProperties, type MouseEvent, type ReactNode, useState } from 'react';
import type { User } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import type { Anchor } from '../../shell/kit/index.ts';
import { Slot } from '../../shell/slots.tsx';

export interface UserNameButtonProps {
  user: User;
  /** Says whom it stands for where the children don't. Then the keyboard passes it by: the name is a button too. */
  label?: string;
  className?: string;
  style?: CSSProperties;
  children: ReactNode;
}

type Opened = { what: 'card'; trigger: HTMLElement } | { what: 'menu'; at: Anchor };

/** An author's name or picture: opens the profile card, and with the other button the person's menu. */
export function UserNameButton({ user, label, className, style, children }: UserNameButtonProps) {
  const [opened, setOpened] = useState<Opened | null>(null);
  const close = () => setOpened(null);

  const toggleCard = ({ currentTarget: trigger }: MouseEvent<HTMLElement>) =>
    setOpened(opened?.what === 'card' ? null : { what: 'card', trigger });
  const openMenu = (event: MouseEvent) => {
    event.preventDefault();
    // Not the message's menu.
    event.stopPropagation();
    setOpened({ what: 'menu', at: { x: event.clientX, y: event.clientY } });
  };

  return (
    <>
      <button
        type="button"
        aria-haspopup="dialog"
        aria-expanded={opened?.what === 'card'}
        aria-label={label}
        tabIndex={label ? -1 : undefined}
        className={className}
        style={style}
        onClick={toggleCard}
        onContextMenu={openMenu}
      >
        {children}
      </button>
      {opened?.what === 'card' && (
        <Slot
          name="profilePopover"
          user={user}
          serverId={ClientStore.getState().currentServerId}
          anchor={opened.trigger}
          trigger={opened.trigger}
          onClose={close}
        />
      )}
      {opened?.what === 'menu' && <Slot name="userMenu" user={user} anchor={opened.at} onClose={close} />}
    </>
  );
}
