/** Rows of the message list in the page. Every row carries its message id. */
import type { Id } from '../../../domain/records.ts';

const FLASH_MS = 1600;

export const findRow = (messageId: Id, within: ParentNode = document): HTMLElement | null =>
  within.querySelector(`[data-mid="${CSS.escape(messageId)}"]`);

const flashes = new WeakMap<HTMLElement, ReturnType<typeof setTimeout>>();

/** Lights a row up for a moment; again from the start when it is lit already. */
export function flashRow(row: HTMLElement): void {
  clearTimeout(flashes.get(row));
  delete row.dataset.flash;
  // Without a look at the layout between the two the animation would go on.
  void row.offsetWidth;
  row.dataset.flash = '';
  flashes.set(
    row,
    setTimeout(() => delete row.dataset.flash, FLASH_MS),
  );
}
