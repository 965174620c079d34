/** What the buttons under the rack do with a hand. */
import { bestGrouping } from '../../../../domain/games/okey-groups.ts';
import { compareTiles, type RackLayout, type Tile } from '../../../../domain/games/okey-tiles.ts';
import { layoutRack } from './rack-layout.ts';

/**
 * Okeys go into the grouping too, unlike below, so one can complete a run such as r12 r13 w.
 */
export function autoArrangeClassic(hand: readonly Tile[]): RackLayout {
  const { groups, singles } = bestGrouping(hand);
  return layoutRack(groups, singles);
}

/** Equal tiles side by side; okeys stay alone. */
export function arrangePairs(hand: readonly Tile[]): RackLayout {
  const { okeys, others } = sortOut(hand);
  const pairs: Tile[][] = [];
  const singles: Tile[] = [];
  for (const tile of others) {
    // Relies on the sorting, which puts equal tiles next to each other. Of three equal ones the
    // first two pair up and the third stays single.
    const last = singles.at(-1);
    if (last && last.c === tile.c && last.n === tile.n) pairs.push([singles.pop()!, tile]);
    else singles.push(tile);
  }
  return layoutRack(pairs, [...singles, ...okeys]);
}

/** Runs first, then sets of what is left. */
export function arrangeRuns101(hand: readonly Tile[]): RackLayout {
  const { okeys, others } = sortOut(hand);
  let left = others;
  // Gives back the group it removes, so it can serve in `map`. It compares the objects themselves,
  // so an equal second tile stays.
  const take = (group: Tile[]) => {
    left = left.filter((tile) => !group.includes(tile));
    return group;
  };
  const runs: Tile[][] = [];
  for (const colour of [0, 1, 2, 3]) {
    const stretches: Tile[][] = [];
    for (const tile of others.filter(({ c }) => c === colour)) {
      const last = stretches.at(-1)?.at(-1);
      // A double doesn't break the run: r1 r2 r3 r3 gives r1 r2 r3, and the other r3 is left for a
      // set.
      if (last?.n === tile.n) continue;
      if (last && last.n + 1 === tile.n) stretches.at(-1)!.push(tile);
      else stretches.push([tile]);
    }
    runs.push(...stretches.filter(({ length }) => length >= 3).map(take));
  }
  const sets: Tile[][] = [];
  for (let number = 13; number >= 1; number--) {
    const same = left.filter(({ n }) => n === number);
    // One tile of each colour; doubles are neighbours because `left` is still sorted.
    const set = same.filter((tile, place) => same[place - 1]?.c !== tile.c);
    if (set.length >= 3) sets.push(take(set));
  }
  return layoutRack([...runs, ...sets], [...left, ...okeys]);
}

const sortOut = (hand: readonly Tile[]) => ({
  okeys: hand.filter((tile) => tile.j),
  others: hand.filter((tile) => !tile.j).toSorted(compareTiles),
});
