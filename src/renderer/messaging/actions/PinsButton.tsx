/*
 * Shows the pin button of a chat header and, while it is open, the popover hung from it. The
 * anchor doubles as the open state: null is closed, so each opening mounts the popover afresh and
 * closing unmounts it.
 */
import { Pin } from 'lucide-react';
import type { Id } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { IconButton, latePopup, useAnchor } from '../../shell/kit/index.ts';

export interface PinsButtonProps {
  channelId: Id;
  canPin: boolean;
}

/**
 * Imported dynamically, so the header doesn't pull in the popover's code with its own.
 */
const PinsPopover = latePopup(async () => (await import('./PinsPopover.tsx')).PinsPopover, {
  soon: true,
});

/** In the header of a chat: what is pinned there. */
export function PinsButton(props: PinsButtonProps) {
  const { anchor, toggle, close } = useAnchor();
  return (
    <>
      <IconButton
        label={translate('Sabitlenmiş mesajlar')}
        tooltipSide="bottom"
        active={anchor !== null}
        aria-expanded={anchor !== null}
        aria-haspopup="dialog"
        onClick={toggle}
      >
        <Pin size={18} aria-hidden />
      </IconButton>
      {anchor && <PinsPopover {...props} anchor={anchor} onClose={close} />}
    </>
  );
}
