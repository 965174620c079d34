/** The games that the user added or hid. */
import type { GamesConfig } from '../../bridge/korva.ts';

const MOST_CUSTOM = 100;
const MOST_HIDDEN = 200;

/** Program to title, both as the user gave them; checked, because it comes from the page. */
export function customGames(received: unknown): Map<string, string> {
  const valid = gamesConfig(received).custom.filter((entry): entry is GamesConfig['custom'][number] => {
    const { exe, name } = Object(entry) as Record<string, unknown>;
    return typeof exe === 'string' && !!exe && exe.length <= 260 && typeof name === 'string' && !!name.trim();
  });
  return new Map(
    valid.slice(0, MOST_CUSTOM).map(({ exe, name }) => [exe.toLowerCase(), name.trim().slice(0, 64)]),
  );
}

/** Programs or titles, in lower case. */
export const hiddenGames = (received: unknown): Set<string> =>
  new Set(
    gamesConfig(received)
      .hidden.filter((entry) => typeof entry === 'string')
      .slice(0, MOST_HIDDEN)
      .map((entry) => entry.toLowerCase()),
  );

/** Two lists, whatever came; their entries are still unchecked. */
function gamesConfig(received: unknown): Record<keyof GamesConfig, unknown[]> {
  const { custom, hidden } = Object(received) as Record<string, unknown>;
  return {
    custom: Array.isArray(custom) ? custom : [],
    hidden: Array.isArray(hidden) ? hidden : [],
  };
}
