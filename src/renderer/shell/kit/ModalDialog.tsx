import { Dialog } from '@base-ui/react/dialog';
import { X } from 'lucide-react';
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { say } from '../../core/say.ts';
import { translate } from '../../core/translate.ts';
import { hasTypedText } from '../../core/unfinished.ts';
import { containedEvents, ZLayer } from './layers.tsx';
import { firstStop, useModalKeys, useModalReturn } from './modal-focus.ts';
import type { ModalProps } from './Modal.tsx';
import { useLeaveFullScreen } from './use-leave-full-screen.ts';

/** The whole of a `Modal`. */
export function ModalDialog(props: ModalProps) {
  const { open, onClose } = props;
  // While it fades it shows what it last held: its owner has often dropped the texts already.
  const [shown, setShown] = useState(props);
  if (open && shown !== props) setShown(props);
  const box = useRef<HTMLDivElement>(null);
  if (!shown.open) return null;

  const dismiss = (_open: boolean, details: Dialog.Root.ChangeEventDetails) => {
    // A click beside it is easily made: what somebody has written stays.
    if (details.reason === 'outside-press' && box.current && hasTypedText(box.current)) return;
    if (details.reason !== 'escape-key') return onClose();
    // Escape has been dealt with before any element saw it, or it belongs to a layer above.
    details.cancel();
    details.allowPropagation();
  };

  return (
    <Dialog.Root open={open} modal="trap-focus" onOpenChange={dismiss}>
      <Dialog.Portal container={document.body}>
        <ZLayer z={50}>
          <Box {...shown} open={open} box={box} />
        </ZLayer>
      </Dialog.Portal>
    </Dialog.Root>
  );
}

interface BoxProps extends ModalProps {
  box: RefObject<HTMLDivElement | null>;
}

function Box({
  box,
  open,
  onClose,
  title,
  description,
  children,
  step,
  footer,
  width = 440,
  bare,
}: BoxProps) {
  useModalKeys(box, open, onClose);
  useModalReturn(box, open);
  useLeaveFullScreen(box, open);
  // Another title is the next step, which begins at its beginning.
  useLayoutEffect(() => {
    box.current?.scrollTo(0, 0);
    box.current?.querySelector(':scope > .body')?.scrollTo(0, 0);
  }, [box, title, step]);
  const told = useRef(title);
  useEffect(() => {
    if (told.current !== title) say(title);
    told.current = title;
  }, [title]);

  return (
    <Dialog.Viewport className="kit-dialog-layer" {...containedEvents}>
      <Dialog.Backdrop forceRender className="backdrop" />
      <Dialog.Popup
        ref={box}
        data-under-toasts
        aria-modal={open}
        aria-label={title}
        className="kit-dialog"
        style={{ maxWidth: width }}
        initialFocus={() => {
          // A field with `autoFocus` has it already.
          if (document.activeElement !== box.current && box.current?.contains(document.activeElement))
            return false;
          // Base UI would scroll to it: in a low window the title would be gone before anybody has read it.
          const stop = firstStop(box.current);
          stop?.focus({ preventScroll: true });
          return stop ? false : null;
        }}
        finalFocus={false}
        // Base UI would keep the arrow keys from everything that listens on the window.
        onKeyDown={(event) => event.preventBaseUIHandler()}
      >
        {bare ? (
          children
        ) : (
          <>
            <Dialog.Close data-modal-close aria-label={translate('Kapat')} className="kit-icon-button close">
              <X size={18} aria-hidden />
            </Dialog.Close>
            <header>
              <h2>{title}</h2>
              {description && <Dialog.Description render={<div />}>{description}</Dialog.Description>}
            </header>
            {children && <div className="body">{children}</div>}
            {footer && <footer>{footer}</footer>}
          </>
        )}
      </Dialog.Popup>
    </Dialog.Viewport>
  );
}
