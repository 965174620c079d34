import { CircleAlert, CircleCheck, Info, TriangleAlert } from 'lucide-react';
import type { ReactElement, ReactNode } from 'react';
import { toast as sonner, Toaster } from 'sonner';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';

export interface ToastOptions {
  /** A toast with the id of a shown one takes its place. */
  id?: ToastId;
  /** In milliseconds; `Infinity` keeps it until it is dismissed. */
  duration?: number;
  description?: ReactNode;
  /** At most one way on; the toast goes when it is taken. */
  action?: { label: string; onClick(): void };
  /** An 18 px glyph, for plain toasts. */
  icon?: ReactNode;
}

type ToastId = string | number;
type ShowToast = (title: ReactNode, options?: ToastOptions) => ToastId;

/** Says what happened, at the bottom right. */
export const toast = Object.assign<ShowToast, OtherToasts>((title, options) => sonner.info(title, options), {
  success: sonner.success,
  error: sonner.error,
  warning: sonner.warning,
  custom: (render, options) => sonner.custom(render, { ...options, className: 'own-look' }),
  dismiss: (id) => void sonner.dismiss(id),
});

interface OtherToasts {
  success: ShowToast;
  error: ShowToast;
  warning: ShowToast;
  /** Draws the whole toast itself. */
  custom(render: (id: ToastId) => ReactElement, options?: Pick<ToastOptions, 'id' | 'duration'>): ToastId;
  /** Without an id: all of them. */
  dismiss(id?: ToastId): void;
}

const ICONS = {
  info: <Info size={18} aria-hidden />,
  success: <CircleCheck size={18} className="text-speak" aria-hidden />,
  error: <CircleAlert size={18} className="text-danger-text" aria-hidden />,
  warning: <TriangleAlert size={18} className="text-warn" aria-hidden />,
};

/** The place where toasts appear, also those that the core shows; the app root mounts it once. */
export function ToastHost() {
  // Somebody who rings is answered there.
  const isRinging = ClientStore(({ incomingCall }) => incomingCall !== null);
  return (
    <Toaster
      position="bottom-right"
      offset={{ bottom: isRinging ? ABOVE_CALL : 20, right: 20 }}
      // Above the composer
      mobileOffset={{ bottom: isRinging ? ABOVE_CALL : 92, left: 8, right: 8 }}
      gap={12}
      containerAriaLabel={translate('Bildirimler')}
      icons={ICONS}
      toastOptions={{
        unstyled: true,
        classNames: { toast: 'kit-toast', actionButton: 'kit-button secondary small' },
      }}
    />
  );
}

const ABOVE_CALL = 168;
