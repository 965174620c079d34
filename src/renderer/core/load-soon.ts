/** What nearly everybody uses, but the first screen doesn't need. */

let tellFirstScreen = (): void => {};
export const firstScreen = new Promise<void>((resolve) => (tellFirstScreen = resolve));

const neededSoon: (() => Promise<unknown>)[] = [];

export const loadSoon = (load: () => Promise<unknown>): void => void neededSoon.push(load);

/**
 * For when the first screen stands. What can't be had now is asked for again when it is shown. One after the other:
 * browsers open six connections to a server, and on a slow line whoever signs in would wait behind all these files, for
 * too long. Each begins in a task of its own: slow phones would stand still while all of them do.
 */
export async function loadWhatIsNeededSoon(): Promise<void> {
  tellFirstScreen();
  for (const load of neededSoon.splice(0)) {
    await new Promise((resolve) => setTimeout(resolve));
    await load().catch(() => {});
  }
}
