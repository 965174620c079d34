/*
 * Wraps the list of pins in a popover placed at the pressed button. One `onClose` serves three
 * ways out: the window-leave hook, the popover itself and the list inside. The same `z` goes to
 * the popover and to the layer around it, so the two agree.
 */
import { translate } from '../../core/translate.ts';
import { ButtonPopover } from '../../shell/kit/ButtonPopover.tsx';
import { useZIndex, ZLayer } from '../../shell/kit/index.ts';
import { useWindowLeave } from '../../shell/kit/use-dismiss.ts';
import { PinnedMessages, type PinnedMessagesProps } from './PinnedMessages.tsx';
import './actions.css';

interface PinsPopoverProps extends PinnedMessagesProps {
  anchor: HTMLElement;
}

export function PinsPopover({ anchor, ...props }: PinsPopoverProps) {
  const z = useZIndex(60);
  useWindowLeave(props.onClose);
  return (
    <ZLayer z={z}>
      <ButtonPopover
        anchor={anchor}
        label={translate('Sabitlenmiş mesajlar')}
        z={z}
        align="end"
        sideOffset={8}
        className="pins"
        onClose={props.onClose}
      >
        <PinnedMessages {...props} />
      </ButtonPopover>
    </ZLayer>
  );
}
