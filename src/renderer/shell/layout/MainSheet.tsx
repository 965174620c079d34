import type { ReactNode } from 'react';
import './layout.css';

/** What the window is open for; lists and people stand on the desk around it. */
export const MainSheet = ({ children }: { children: ReactNode }) => (
  <main className="main-sheet">{children}</main>
);
