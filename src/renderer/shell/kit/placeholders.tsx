import { LoaderCircle } from 'lucide-react';
import type { CSSProperties, ReactNode } from 'react';
import { joinClassNames } from '../../core/classes.ts';

/** Turns while something is under way; stands before the verb in a busy button. */
export const Spinner = ({ size = 16 }: { size?: number }) => (
  <LoaderCircle size={size} className="kit-spinner" aria-hidden />
);

/** A grey shape of what comes. Give it its size with classes or a style. */
export const Skeleton = ({ className, style }: { className?: string; style?: CSSProperties }) => (
  <span aria-hidden className={joinClassNames('kit-skeleton', className)} style={style} />
);

interface EmptyStateProps {
  /** A 32 px glyph. */
  icon?: ReactNode;
  title: ReactNode;
  /** One line why. */
  children?: ReactNode;
  /** One button, `variant="secondary" size="sm"`. */
  action?: ReactNode;
  className?: string;
}

/** What a list shows when there is nothing in it, or when loading it failed. */
export const EmptyState = ({ icon, title, children, action, className }: EmptyStateProps) => (
  <div className={joinClassNames('kit-empty', className)}>
    {icon}
    <strong>{title}</strong>
    {children && <p>{children}</p>}
    {action}
  </div>
);
