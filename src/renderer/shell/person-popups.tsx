import { type MouseEvent, type ReactNode, useState } from 'react';
import type { Id, User } from '../../domain/records.ts';
import type { Anchor } from './kit/index.ts';
import { UserMenu } from './menus/index.ts';
import { Slot } from './slots.tsx';

interface Options {
  user: User;
  serverId: Id | null;
  /** Where the profile card opens; right when not given. */
  side?: 'left' | 'right';
  /** The card opens where the pointer clicked, not beside the button. */
  atPointer?: boolean;
}

interface Popup {
  kind: 'card' | 'menu';
  anchor: Anchor;
  trigger: HTMLElement;
}

/**
 * What a button that stands for a person opens: their profile card, and their menu with the other mouse button.
 * `popups` is drawn beside the button.
 */
export function usePersonPopups({ user, serverId, side, atPointer }: Options) {
  const [popup, setPopup] = useState<Popup>();
  const onClose = () => setPopup(undefined);

  const onClick = (event: MouseEvent<HTMLElement>) => {
    const trigger = event.currentTarget;
    // The keyboard's click counts no presses.
    const isPointed = atPointer && event.detail > 0;
    const anchor = isPointed ? { x: event.clientX, y: event.clientY } : trigger;
    setPopup(popup ? undefined : { kind: 'card', anchor, trigger });
  };
  const onContextMenu = (event: MouseEvent<HTMLElement>) => {
    event.preventDefault();
    // What the button stands in has a menu of its own.
    event.stopPropagation();
    const anchor = { x: event.clientX, y: event.clientY };
    setPopup({ kind: 'menu', anchor, trigger: event.currentTarget });
  };

  const place = popup && { user, anchor: popup.anchor, trigger: popup.trigger, onClose };
  const popups: ReactNode =
    place && popup.kind === 'card' ? (
      <Slot name="profilePopover" serverId={serverId} side={side} {...place} />
    ) : (
      place && <UserMenu {...place} />
    );
  return {
    isOpen: popup !== undefined,
    popups,
    button: {
      'aria-haspopup': 'dialog' as const,
      'aria-expanded': popup !== undefined,
      onClick,
      onContextMenu,
    },
  };
}
