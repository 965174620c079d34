/** Which steps lie between two states, and which checkers they moved. */
import type { TavlaState, TavlaStep } from '../../../../domain/games/tavla.ts';

export interface Shown {
  owner: number | null;
  steps: TavlaStep[];
}

/** The steps that the board shows as the last ones. */
export function animatedSteps({ phase, stage, turn, played, last }: TavlaState): Shown {
  if (phase === 'playing' && stage !== 'roll') return { owner: turn, steps: played };
  return { owner: last?.seat ?? null, steps: last?.steps ?? [] };
}

const sameStep = (a: TavlaStep, b: TavlaStep): boolean => a.from === b.from && a.to === b.to;

export const isStepPrefix = (a: readonly TavlaStep[], b: readonly TavlaStep[]): boolean =>
  a.length <= b.length && a.every((step, place) => sameStep(step, b[place]!));

interface Change {
  owner: number;
  forward: TavlaStep[];
  undone: TavlaStep[];
}

/** What has happened since; nothing when it can't be told. */
export function changeBetween(now: TavlaState, before: TavlaState): Change | null {
  if (now.game_no !== before.game_no) return null;
  const [{ owner, steps }, old] = [animatedSteps(now), animatedSteps(before)];
  if (now.rolls === before.rolls && owner === old.owner) {
    if (owner === null) return null;
    if (isStepPrefix(old.steps, steps)) return { owner, forward: steps.slice(old.steps.length), undone: [] };
    if (isStepPrefix(steps, old.steps)) return { owner, forward: [], undone: old.steps.slice(steps.length) };
    return null;
  }
  // The end of a turn has come together with the next throw.
  const { last } = now;
  if (!last || last.seat !== old.owner || !isStepPrefix(old.steps, last.steps)) return null;
  return { owner: last.seat, forward: last.steps.slice(old.steps.length), undone: [] };
}

interface Chain {
  /** Every place that the checker comes to, its origin first. */
  places: number[];
  hits: number[];
}

/** Steps that one checker made one after the other are one movement. */
export function chainsOf(steps: readonly TavlaStep[]): Chain[] {
  const chains: Chain[] = [];
  for (const { from, to, hit } of steps) {
    let chain = chains.at(-1);
    if (!chain || chain.places.at(-1) !== from) {
      chain = { places: [from], hits: [] };
      chains.push(chain);
    }
    chain.places.push(to);
    if (hit) chain.hits.push(to);
  }
  return chains;
}
