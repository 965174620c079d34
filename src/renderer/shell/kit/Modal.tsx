import type { ReactNode } from 'react';
import { useLatched } from '../../core/lazy.ts';
import { latePopup } from './late-popup.tsx';

export interface ModalProps {
  open: boolean;
  onClose(): void;
  title: string;
  description?: ReactNode;
  children?: ReactNode;
  /** Of several that share a title: each begins at its beginning, whatever has the focus in it. */
  step?: unknown;
  /** The row of buttons at the bottom. */
  footer?: ReactNode;
  /** The widest it gets, in pixels. */
  width?: number;
  /** Draws the children only, without title, close button and footer. */
  bare?: boolean;
}

const Dialog = latePopup<ModalProps>(async () => (await import('./ModalDialog.tsx')).ModalDialog, {
  soon: true,
});

/** Mark the element that gets the focus with `data-autofocus` or `autoFocus`; else the first field or button gets it. */
export function Modal(props: ModalProps) {
  // It stays to fade out. Most dialogs of a page are never opened.
  return useLatched(props.open) ? <Dialog {...props} /> : null;
}
