import { CircleAlert, CircleCheck, Info, TriangleAlert } from 'lucide-react';
import { toastLibrary } from '../../core/toast.ts';
import { translate } from '../../core/translate.ts';
import { useToastPlace } from './toast-place.ts';

export { toast } from '../../core/toast.ts';

const ICONS = {
  info: <Info size={18} aria-hidden />,
  success: <CircleCheck size={18} className="text-speak" aria-hidden />,
  error: <CircleAlert size={18} className="text-danger-text" aria-hidden />,
  warning: <TriangleAlert size={18} className="text-warn" aria-hidden />,
};

/** Theirs would be Alt+T, which writes ₺ on a Mac. */
const NO_KEY: string[] = [];

/** Draws the toasts, also those that the core shows; the app root mounts it once. */
export function ToastHost() {
  const sonner = toastLibrary((state) => state.sonner);
  return sonner ? <Toasts {...sonner} /> : null;
}

function Toasts({ Toaster, useSonner }: Pick<typeof import('sonner'), 'Toaster' | 'useSonner'>) {
  const { bottom, right } = useToastPlace(useSonner().toasts.length > 0);
  return (
    // Told of the focus, the library would give it back to where it was before whenever it leaves a toast.
    <div onFocusCapture={(event) => event.stopPropagation()}>
      <Toaster
        position="bottom-right"
        hotkey={NO_KEY}
        offset={{ bottom, right }}
        mobileOffset={{ bottom, left: 8, right: 8 }}
        gap={12}
        containerAriaLabel={translate('Bildirimler')}
        icons={ICONS}
        toastOptions={{
          unstyled: true,
          classNames: { toast: 'kit-toast', actionButton: 'kit-button secondary small' },
        }}
      />
    </div>
  );
}
