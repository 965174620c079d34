import type { ReactNode } from 'react';

/** One key of a shortcut. */
export const KeyCap = ({ children }: { children: ReactNode }) => <kbd className="kit-key">{children}</kbd>;
