import { Popover } from '@base-ui/react/popover';
import { translate } from '../../core/translate.ts';
import { containedEvents, portalRoot, useZIndex, ZLayer } from '../../shell/kit/index.ts';
import { useWindowLeave } from '../../shell/kit/use-dismiss.ts';
import { PinnedMessages, type PinnedMessagesProps } from './PinnedMessages.tsx';
import './actions.css';

interface PinsPopoverProps extends PinnedMessagesProps {
  /** The button that opened it, and closes it again. */
  anchor: HTMLElement;
}

/** Open as long as it is mounted. */
export function PinsPopover({ anchor, ...props }: PinsPopoverProps) {
  const z = useZIndex(60);
  useWindowLeave(props.onClose);
  const dismiss = (_open: boolean, details: Popover.Root.ChangeEventDetails) => {
    if (anchor.contains(details.event.target as Node)) details.cancel();
    else props.onClose();
  };
  return (
    <ZLayer z={z}>
      <Popover.Root open onOpenChange={dismiss}>
        <Popover.Portal container={portalRoot()} {...containedEvents}>
          <Popover.Positioner
            anchor={anchor}
            align="end"
            sideOffset={8}
            collisionPadding={8}
            positionMethod="fixed"
            style={{ zIndex: z }}
          >
            <Popover.Popup
              aria-label={translate('Sabitlenmiş mesajlar')}
              finalFocus={{ current: anchor }}
              className="pins"
            >
              <PinnedMessages {...props} />
            </Popover.Popup>
          </Popover.Positioner>
        </Popover.Portal>
      </Popover.Root>
    </ZLayer>
  );
}
