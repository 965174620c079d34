import type { KeyboardEvent } from 'react';

/** Arrows, Home and End move the focus among the rail's buttons. */
export function railKeyNav(event: KeyboardEvent<HTMLElement>): void {
  const all = event.currentTarget.querySelectorAll<HTMLElement>('[data-rail-btn]');
  const buttons = [...all].filter((button) => !button.closest('[inert]'));
  const place = buttons.indexOf(event.target as HTMLElement);
  // A menu or dialog that was opened from here sends its keys too.
  if (place < 0) return;
  const targets: Partial<Record<string, HTMLElement | undefined>> = {
    ArrowUp: buttons[place - 1],
    ArrowDown: buttons[place + 1],
    Home: buttons[0],
    End: buttons.at(-1),
  };
  const target = targets[event.key];
  if (!target || target === event.target) return;
  event.preventDefault();
  target.focus({ preventScroll: true });
  target.scrollIntoView({ block: 'nearest' });
}
