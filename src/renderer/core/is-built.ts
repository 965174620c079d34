/**
 * What isn't there yet isn't offered: every button, menu item and notice that leads to one of these asks here first.
 *
 * Whoever lands one deletes its line. The type check then names each place that asked, tests included, and there the
 * question goes as well. With the last line this file goes.
 */
export const isBuilt = {
  channelSettings: false,
};
