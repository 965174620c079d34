import { CircleAlert, CircleCheck, Info, TriangleAlert } from 'lucide-react';
import type { ReactElement, ReactNode } from 'react';
import { toast as sonner, Toaster } from 'sonner';
import { Button } from './Button.tsx';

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

const ICONS = {
  plain: <Info size={18} aria-hidden />,
  success: <CircleCheck size={18} className="text-speak" aria-hidden />,
  error: <CircleAlert size={18} className="text-danger-text" aria-hidden />,
  warning: <TriangleAlert size={18} className="text-warn" aria-hidden />,
};

const shows =
  (kind: keyof typeof ICONS): ShowToast =>
  (title, { icon = ICONS[kind], description, action, ...options } = {}) =>
    sonner.custom(
      (id) => (
        <div className="kit-toast">
          {icon}
          <div className="min-w-0 flex-1">
            <strong>{title}</strong>
            {description && <p>{description}</p>}
            {action && (
              <Button
                variant="secondary"
                size="sm"
                onClick={() => {
                  sonner.dismiss(id);
                  action.onClick();
                }}
              >
                {action.label}
              </Button>
            )}
          </div>
        </div>
      ),
      options,
    );

/** Says what happened, at the bottom right. */
export const toast = Object.assign(shows('plain'), {
  success: shows('success'),
  error: shows('error'),
  warning: shows('warning'),
  /** Draws the whole toast itself. */
  custom: (render: (id: ToastId) => ReactElement, options?: Pick<ToastOptions, 'id' | 'duration'>): ToastId =>
    sonner.custom(render, options),
  /** Without an id: all of them. */
  dismiss(id?: ToastId): void {
    sonner.dismiss(id);
  },
});

/** The place where toasts appear; the app root mounts it once. */
export const ToastHost = () => (
  <Toaster theme="dark" position="bottom-right" offset={20} mobileOffset={8} gap={12} />
);
