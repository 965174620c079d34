import type { KeyboardEvent } from 'react';

/** For each button of the rail: arrows, Home and End move the focus among them. */
export function railKeyNav(event: KeyboardEvent<HTMLElement>): void {
  const button = event.currentTarget;
  const all = button.closest('.rail')?.querySelectorAll<HTMLElement>('[data-rail-btn]') ?? [];
  const buttons = [...all].filter((other) => !other.closest('[inert]'));
  const place = buttons.indexOf(button);
  const targets: Partial<Record<string, HTMLElement | undefined>> = {
    ArrowUp: buttons[place - 1],
    ArrowDown: buttons[place + 1],
    Home: buttons[0],
    End: buttons.at(-1),
  };
  const target = targets[event.key];
  if (!target || target === button) return;
  event.preventDefault();
  target.focus({ preventScroll: true });
  target.scrollIntoView({ block: 'nearest' });
}
