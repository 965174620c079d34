import type { Size } from '../../shell/kit/index.ts';

/**
 * The three rooms for which a table is laid out; within each it stretches, and what is still too high is drawn smaller
 * (`useFittingTable`). Stylesheets find it as `data-size` on the `.game-body` around the table.
 */
export type PanelSize =
  /** The main area: views get `wide`. */
  | 'large'
  /** A phone, or a panel beside a stream: things stand below each other. */
  | 'tall'
  /** A low window, a phone held sideways, or a panel under the stage: things stand beside each other. */
  | 'low';

/** Large cards and boards take this much. */
const LARGE = { width: 440, height: 560 };

export function panelSizeOf({ width, height }: Size, hasMainArea: boolean): PanelSize {
  if (hasMainArea && width >= LARGE.width && height >= LARGE.height) return 'large';
  return width > height ? 'low' : 'tall';
}
