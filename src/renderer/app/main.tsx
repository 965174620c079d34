import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import '../shell/theme/theme.css';
import { AppRoot } from './AppRoot.tsx';
import { setup } from './setup.ts';

/** Mostly the first screen is there sooner, and is all that is ever drawn: a boot screen before it would only flash. */
const BOOT_SCREEN_AFTER_MS = 150;

void Promise.race([setup(), new Promise((resolve) => setTimeout(resolve, BOOT_SCREEN_AFTER_MS))]).finally(
  () =>
    createRoot(document.getElementById('root')!).render(
      <StrictMode>
        <AppRoot />
      </StrictMode>,
    ),
);
