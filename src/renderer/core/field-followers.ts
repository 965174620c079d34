import { useState, useSyncExternalStore } from 'react';

interface Follower {
  /** A bit for each field that concerns it. */
  fields: number;
  tell(): void;
}

/**
 * Who follows which fields of a state. One with many fields changes all the time, and a page has hundreds of views of
 * it: each hears only of the fields that its selector has read. From the 33rd field on two share a bit, and whoever
 * follows one of them looks a little too often.
 */
export class FieldFollowers<State extends object> {
  readonly #fields: readonly (keyof State)[];
  readonly #followers = new Set<Follower>();
  /** The state as selectors see it: what they read of it is noted. */
  readonly #noting: State;
  /** What the selector that runs now has read so far. */
  #read = 0;

  /** Set while a selector runs: functions that it calls have to look at the state through this too. */
  noting: State | undefined;

  constructor(fields: readonly (keyof State)[], newest: () => State) {
    this.#fields = fields;
    const note = (field: keyof State, place: number) => ({
      enumerable: true,
      get: () => {
        this.#read |= 1 << place;
        return newest()[field];
      },
    });
    this.#noting = Object.defineProperties(
      {},
      Object.fromEntries(fields.map((field, place) => [field, note(field, place)])),
    ) as State;
  }

  /** For `useSelected`. */
  newView<Selected>() {
    const follower: Follower = { fields: 0, tell: () => {} };
    let selector: (state: State) => Selected;
    return {
      /** A function made anew for every drawing would cost an effect each time, so `look` stays the same. */
      selects: (select: typeof selector) => {
        selector = select;
      },
      follow: (tell: () => void) => {
        follower.tell = tell;
        return this.#add(follower);
      },
      look: (): Selected => {
        this.#read = 0;
        this.noting = this.#noting;
        try {
          return selector(this.#noting);
        } finally {
          this.noting = undefined;
          // Those from before too: what is looked at now may never be drawn.
          follower.fields |= this.#read;
        }
      },
    };
  }

  follow(fields: readonly (keyof State)[], tell: () => void): () => void {
    return this.#add({
      fields: fields.reduce((bits, field) => bits | (1 << this.#fields.indexOf(field)), 0),
      tell,
    });
  }

  #add(follower: Follower): () => void {
    this.#followers.add(follower);
    return () => this.#followers.delete(follower);
  }

  /** What to tell of: fields with another value, and those whose value has changed in place. */
  changed(before: State, now: State, inPlace: ReadonlySet<unknown>): number {
    let bits = 0;
    for (let place = 0; place < this.#fields.length; place++) {
      const field = this.#fields[place]!;
      if (now[field] !== before[field] || inPlace.has(now[field])) bits |= 1 << place;
    }
    return bits;
  }

  tell(changed: number): void {
    for (const { fields, tell } of this.#followers) if (fields & changed) tell();
  }
}

/** What is selected of the state; the view is drawn again only when that has changed. */
export function useSelected<State extends object, Selected>(
  followers: FieldFollowers<State>,
  select: (state: State) => Selected,
): Selected {
  const [view] = useState(() => followers.newView<Selected>());
  view.selects(select);
  return useSyncExternalStore(view.follow, view.look);
}
