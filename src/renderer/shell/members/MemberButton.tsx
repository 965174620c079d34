import { type ComponentProps, type MouseEvent, useState } from 'react';
import type { Id, User } from '../../../domain/records.ts';
import { type Anchor, type Point } from '../kit/index.ts';
import { UserMenu } from '../menus/UserMenu.tsx';
import { Slot, useHasSlot } from '../slots.tsx';

interface Props extends ComponentProps<'button'> {
  user: User;
  serverId: Id;
  /** Where the profile card opens. */
  side: 'left' | 'right';
  /** The card opens where the pointer clicked, not beside the row. */
  atPointer?: boolean;
}

type Popup = { kind: 'card'; anchor: Anchor } | { kind: 'menu'; anchor: Point };

/** A row that stands for a person: it opens their profile card, and their menu. */
export function MemberButton({ user, serverId, side, atPointer, ...button }: Props) {
  const [row, setRow] = useState<HTMLButtonElement | null>(null);
  const [popup, setPopup] = useState<Popup>();
  const hasProfile = useHasSlot('profilePopover');
  const close = () => setPopup(undefined);

  const toggleCard = (event: MouseEvent<HTMLButtonElement>) => {
    // The keyboard's click counts no presses.
    const isPointed = atPointer && event.detail > 0;
    const anchor = isPointed ? { x: event.clientX, y: event.clientY } : event.currentTarget;
    setPopup(popup?.kind === 'card' ? undefined : { kind: 'card', anchor });
  };
  const openMenu = (event: MouseEvent) => {
    event.preventDefault();
    setPopup({ kind: 'menu', anchor: { x: event.clientX, y: event.clientY } });
  };

  return (
    <>
      <button
        type="button"
        {...button}
        ref={setRow}
        aria-expanded={hasProfile ? popup?.kind === 'card' : undefined}
        onClick={hasProfile ? toggleCard : undefined}
        onContextMenu={openMenu}
      />
      {popup?.kind === 'card' && (
        <Slot
          name="profilePopover"
          user={user}
          serverId={serverId}
          side={side}
          anchor={popup.anchor}
          trigger={row}
          onClose={close}
        />
      )}
      {popup?.kind === 'menu' && <UserMenu user={user} anchor={popup.anchor} trigger={row} onClose={close} />}
    </>
  );
}
