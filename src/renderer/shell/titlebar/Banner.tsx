import { AnimatePresence, m } from 'motion/react';
import type { ReactNode } from 'react';
import { useReducedMotion } from '../kit/index.ts';

const CLOSED = { height: 0, opacity: 0 };
const OPEN = { height: 'auto', opacity: 1 };

/** The place of a banner under the title bar: it slides open and closed, but is simply there from the start. */
export function BannerPlace({ children }: { children: ReactNode }) {
  const isStill = useReducedMotion();
  return (
    <AnimatePresence initial={false}>
      {children && (
        <m.div
          initial={CLOSED}
          animate={OPEN}
          exit={CLOSED}
          transition={{ duration: isStill ? 0 : 0.2, ease: [0.23, 1, 0.32, 1] }}
          className="flex-none overflow-hidden"
        >
          {children}
        </m.div>
      )}
    </AnimatePresence>
  );
}
