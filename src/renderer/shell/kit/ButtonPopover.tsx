import { Popover } from '@base-ui/react/popover';
import { type ReactNode, useState } from 'react';
import { containedEvents, portalRoot } from './layers.tsx';
import { placeToReturn } from './return-focus.ts';

interface ButtonPopoverProps extends Pick<Popover.Positioner.Props, 'side' | 'align' | 'sideOffset'> {
  /** The button that opened it, and closes it again. */
  anchor: HTMLElement;
  label: string;
  z: number;
  className: string;
  /** It has opened something else, whose clicks don't close it. */
  isBusy?(): boolean;
  onClose(): void;
  children: ReactNode;
}

/** A panel beside its button, open as long as it is mounted. */
export function ButtonPopover(props: ButtonPopoverProps) {
  const { anchor, label, z, className, isBusy, onClose, children, ...place } = props;
  const [home] = useState(() => placeToReturn(anchor) as HTMLElement);
  const dismiss = (_open: boolean, details: Popover.Root.ChangeEventDetails) => {
    if (isBusy?.() || anchor.contains(details.event.target as Node)) details.cancel();
    else onClose();
  };
  return (
    <Popover.Root open onOpenChange={dismiss}>
      <Popover.Portal container={portalRoot()} {...containedEvents}>
        <Popover.Positioner
          anchor={anchor}
          collisionPadding={8}
          positionMethod="fixed"
          style={{ zIndex: z }}
          {...place}
        >
          <Popover.Popup aria-label={label} finalFocus={{ current: home }} className={className}>
            {children}
          </Popover.Popup>
        </Popover.Positioner>
      </Popover.Portal>
    </Popover.Root>
  );
}
