import { CircleAlert, CircleCheck, Info, TriangleAlert } from 'lucide-react';
import { ClientStore } from '../../core/store/index.ts';
import { toastLibrary } from '../../core/toast.ts';
import { translate } from '../../core/translate.ts';

export { toast } from '../../core/toast.ts';

const ICONS = {
  info: <Info size={18} aria-hidden />,
  success: <CircleCheck size={18} className="text-speak" aria-hidden />,
  error: <CircleAlert size={18} className="text-danger-text" aria-hidden />,
  warning: <TriangleAlert size={18} className="text-warn" aria-hidden />,
};

/** The place where toasts appear, also those that the core shows; the app root mounts it once. */
export function ToastHost() {
  const sonner = toastLibrary((state) => state.sonner);
  // Somebody who rings is answered there.
  const isRinging = ClientStore(({ incomingCall }) => incomingCall !== null);
  if (!sonner) return null;
  return (
    <sonner.Toaster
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
