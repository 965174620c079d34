import type { Korva } from './korva.ts';

/** What an area keeps in memory, apart for each running server: tests run several in one process. */
export function inMemory<State>(make: (korva: Korva) => State): (korva: Korva) => State {
  const states = new WeakMap<Korva, State>();
  return (korva) => {
    let state = states.get(korva);
    if (!state) states.set(korva, (state = make(korva)));
    return state;
  };
}
