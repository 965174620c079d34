import { type ReactNode, useState } from 'react';
import './titlebar.css';

/** The place of a banner under the title bar: it slides open and closed, but is simply there from the start. */
export function BannerPlace({ children }: { children: ReactNode }) {
  // While it closes it shows what it last held.
  const [held, setHeld] = useState(children);
  if (children && children !== held) setHeld(children);
  const isOpen = Boolean(children);
  return (
    <div
      className="banner-place"
      data-open={isOpen || undefined}
      inert={!isOpen}
      onTransitionEnd={({ target, currentTarget }) => {
        if (!isOpen && target === currentTarget) setHeld(null);
      }}
    >
      <div>{children || held}</div>
    </div>
  );
}
