/**
 * Tests begin where a page is a moment after its start, and as if no test had been there before: its font has come, menus,
 * dialogs and tooltips are there at once, no toast lies over them, and the mouse rests on nothing.
 */
import { configure } from '@testing-library/react';
import { toast } from 'sonner';
import { afterEach, beforeAll } from 'vitest';
import { userEvent } from 'vitest/browser';
import { loadWhatIsNeededSoon } from '../src/renderer/core/load-soon.ts';

// Before the test's own imports: stores read what they have kept when they are loaded.
localStorage.clear();
sessionStorage.clear();

// A busy computer makes tests slow, not wrong.
configure({ asyncUtilTimeout: 20_000 });
beforeAll(loadWhatIsNeededSoon);
// Text is set anew when its font arrives: that may move a button while it is pressed.
beforeAll(() => document.fonts.load("1em 'Onest Variable'", 'ağ'));

let hasMouseMoved = true;
addEventListener('mousemove', () => (hasMouseMoved = true), true);

afterEach(async () => {
  toast.dismiss();
  if (!hasMouseMoved) return;
  const corner = document.createElement('i');
  corner.style.cssText = 'position: fixed; inset: 0 auto auto 0; width: 8px; height: 8px; z-index: 9999';
  document.body.append(corner);
  await userEvent.hover(corner, { force: true });
  corner.remove();
  hasMouseMoved = false;
});
