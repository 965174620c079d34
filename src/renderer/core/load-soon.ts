/** What nearly everybody uses, but the first screen doesn't need. */

let tellFirstScreen = (): void => {};
export const firstScreen = new Promise<void>((resolve) => (tellFirstScreen = resolve));

const neededSoon: (() => Promise<unknown>)[] = [];

export const loadSoon = (load: () => Promise<unknown>): void => void neededSoon.push(load);

/**
 * For when the first screen stands. What can't be had now is asked for again when it is shown. Each begins in a task of
 * its own: slow phones would stand still while all of them do.
 */
export async function loadWhatIsNeededSoon(): Promise<void> {
  tellFirstScreen();
  const begin = (load: () => Promise<unknown>, at: number) =>
    new Promise((resolve) => setTimeout(resolve, at)).then(load);
  await Promise.allSettled(neededSoon.splice(0).map(begin));
}
