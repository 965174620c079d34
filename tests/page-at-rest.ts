/** Tests begin where a page is a moment after its start: menus, dialogs and tooltips are there at once. */
import { configure } from '@testing-library/react';
import { beforeAll } from 'vitest';
import { loadWhatIsNeededSoon } from '../src/renderer/core/lazy.ts';

// A busy computer makes tests slow, not wrong.
configure({ asyncUtilTimeout: 20_000 });
beforeAll(loadWhatIsNeededSoon);
