/** Whether somebody plays with a game controller. Runs in the watcher's page, so it uses nothing from outside. */

export interface Pad {
  index: number;
  id: string;
  mapping: string;
  buttons: readonly { pressed: boolean; value: number }[];
  axes: readonly number[];
}

/** Compares with the samples of the last look, which it replaces. */
export function padActivity(pads: Pad[], samples: Record<string, number[]>): boolean {
  let isActive = false;
  for (const { index, id, mapping, buttons, axes } of pads) {
    const pressed = buttons.map((button) => Math.max(button.value || 0, button.pressed ? 1 : 0));
    const sample = [...pressed, ...axes.map((value) => value || 0)];
    const key = `${index}:${id}`;
    const before = samples[key];
    samples[key] = sample;
    const hasMoved =
      before?.length === sample.length && sample.some((value, at) => Math.abs(value - before[at]!) > 0.2);
    // What is held counts too, where the numbers are known to rest at zero.
    const isHeld =
      mapping === 'standard' &&
      (pressed.some((value) => value > 0.3) || axes.some((value) => Math.abs(value) > 0.35));
    isActive ||= hasMoved || isHeld;
  }
  return isActive;
}
