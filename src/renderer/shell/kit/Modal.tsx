import { X } from 'lucide-react';
import { type ReactNode, useEffect, useId, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { containedEvents, ZLayer } from './layers.tsx';
import { useModalFocus, useModalKeys } from './modal-focus.ts';

export interface ModalProps {
  open: boolean;
  onClose(): void;
  title: string;
  description?: ReactNode;
  children?: ReactNode;
  /** The row of buttons at the bottom. */
  footer?: ReactNode;
  /** The widest it gets, in pixels. */
  width?: number;
  /** Draws the children only, without title, close button and footer. */
  bare?: boolean;
}

const LEAVE_MS = 120;

/** Mark the element that gets the focus with `data-autofocus`; else the first field or button gets it. */
export function Modal(props: ModalProps) {
  const isLeaving = useLeaving(props.open);
  // While it fades it shows what it last held: its owner has often dropped the texts already.
  const [shown, setShown] = useState(props);
  if (props.open && shown !== props) setShown(props);
  if (!props.open && !isLeaving) return null;
  return createPortal(<Dialog {...shown} open={props.open} />, document.body);
}

function Dialog({ open, onClose, title, description, children, footer, width = 440, bare }: ModalProps) {
  const box = useRef<HTMLDivElement>(null);
  const descriptionId = useId();
  useModalKeys(box, open, onClose);
  useModalFocus(box, open);

  return (
    <ZLayer z={50}>
      <div className={joinClassNames('kit-dialog-layer', !open && 'leaving')} {...containedEvents}>
        <div aria-hidden className="backdrop" onClick={onClose} />
        <div
          ref={box}
          role="dialog"
          aria-modal={open}
          aria-label={title}
          aria-describedby={description && !bare ? descriptionId : undefined}
          tabIndex={-1}
          className="kit-dialog"
          style={{ maxWidth: width }}
        >
          {bare ? (
            children
          ) : (
            <>
              <button
                type="button"
                data-modal-close
                aria-label={translate('Kapat')}
                className="kit-icon-button close"
                onClick={onClose}
              >
                <X size={18} aria-hidden />
              </button>
              <header>
                <h2>{title}</h2>
                {description && <div id={descriptionId}>{description}</div>}
              </header>
              {children && <div className="body">{children}</div>}
              {footer && <footer>{footer}</footer>}
            </>
          )}
        </div>
      </div>
    </ZLayer>
  );
}

/** True for the moment in which something that was open goes away. */
function useLeaving(open: boolean): boolean {
  const [wasOpen, setWasOpen] = useState(open);
  if (open && !wasOpen) setWasOpen(true);

  useEffect(() => {
    if (open || !wasOpen) return;
    const timer = setTimeout(() => setWasOpen(false), LEAVE_MS);
    return () => clearTimeout(timer);
  }, [open, wasOpen]);

  return wasOpen && !open;
}
