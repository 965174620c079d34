/** What I tell others about me: my status and what I am doing. */
import { setupActivityReporting } from './activity.ts';
import { setupPresenceAuto } from './auto-dnd.ts';

export * from './achievement-categories.ts';
export * from './activity.ts';
export * from './auto-dnd.ts';
export * from './idle-time.ts';
export * from './my-status.ts';

export function setupPresence(): void {
  setupActivityReporting();
  setupPresenceAuto();
}
