/** Tiles written as text, for tests and samples: "r5 k13 w f" are red 5, black 13, the okey and a false okey. */
import type { Tile } from './okey-tiles.ts';

/** Ids count from `from`. The okey is red 5 unless told otherwise. */
export const tiles = (text: string, from = 0, okey = { c: 0, n: 5 }): Tile[] =>
  text
    .split(' ')
    .filter(Boolean)
    .map((name, place) => {
      const i = from + place;
      if (name === 'w') return { i, ...okey, j: true };
      if (name === 'f') return { i, ...okey, f: true };
      return { i, c: 'rybk'.indexOf(name[0]!), n: Number(name.slice(1)) };
    });

export const tileName = ({ c, n, j, f }: Tile): string => (j ? 'w' : f ? 'f' : `${'rybk'[c]}${n}`);
export const tileNames = (group: readonly Tile[]): string => group.map(tileName).join(' ');
