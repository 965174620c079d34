import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import '../shell/theme/theme.css';
import { AppRoot } from './AppRoot.tsx';
import { setup } from './setup.ts';

/** Mostly the first screen is there sooner, and is all that is ever drawn: a boot screen before it would only flash. */
const BOOT_SCREEN_AFTER_MS = 150;
/** What fails again and again mustn't keep the computer busy. */
const REDRAW_PAUSE_MS = 500;

void Promise.race([setup(), new Promise((resolve) => setTimeout(resolve, BOOT_SCREEN_AFTER_MS))]).finally(
  draw,
);

/**
 * After an error that nothing else holds, React takes the whole page away. Translators and other extensions cause such
 * ones by changing what it has drawn. What the page knows lies in its stores: drawn anew, it goes on where it was.
 */
function draw(): void {
  const drawnAt = performance.now();
  const root = document.createElement('div');
  root.id = 'root';
  document.getElementById('root')!.replaceWith(root);
  createRoot(root, {
    onUncaughtError(error) {
      reportError(error);
      setTimeout(draw, drawnAt + REDRAW_PAUSE_MS - performance.now());
    },
  }).render(
    <StrictMode>
      <AppRoot />
    </StrictMode>,
  );
}
