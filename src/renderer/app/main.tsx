import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import '../shell/theme/theme.css';
import { AppRoot } from './AppRoot.tsx';
import { setup } from './setup.ts';

setup();
createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <AppRoot />
  </StrictMode>,
);
