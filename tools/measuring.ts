/** What several measurements of `bench/` need. */

export const median = (values: readonly number[]): number =>
  values.toSorted((a, b) => a - b)[values.length >> 1]!;

/** Runs in the page: milliseconds from a click until its effect has been painted. */
export const clickAndPaint = (button: HTMLElement | SVGElement): Promise<number> =>
  new Promise((resolve) => {
    const start = performance.now();
    (button as HTMLElement).click();
    requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)));
  });
