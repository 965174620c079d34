/*
 * Plays batak and king from the first deal to the end, one seated person beside computers, with
 * four seeds each. The `seen` callback checks the cards in the states that the table shows; after
 * the game the totals, the winners and the counted hands are compared with each other.
 */
import { expect, test } from 'vitest';
import { DECK } from '../../domain/games/cards.ts';
import type { TrickState } from '../../domain/games/tricks.ts';
import { batak } from './batak.ts';
import type { Engine } from './engine.ts';
import { king } from './king.ts';
import type { Table } from './table.ts';
import { openTable } from './testing.ts';
import type { Tricks } from './tricks.ts';

const games = {
  batak: batak as unknown as Engine<Tricks, TrickState>,
  king: king as unknown as Engine<Tricks, TrickState>,
};

/** Cards that somebody gets to see, wherever they stand in the state. */
const cardsIn = (state: object) =>
  [...JSON.stringify(state).matchAll(/"([A2-9TJQK][shdc])"/g)].map(([, card]) => card);

test.each(['batak', 'king'] as const)(
  '%s: computers play whole games; no card is lost, doubled or seen by who may not see it',
  (kind) => {
    const seen = (table: Table<Tricks>) => {
      const { hands, trick, done } = table.game;
      if (table.phase !== 'playing') return;
      const cards = [...hands.flat(), ...trick.map(({ card }) => card)];
      expect(new Set(cards).size).toBe(cards.length);
      // A finished trick takes four cards out of play, so after three of them twelve fewer are
      // left. A full trick that still lies there is not in `done` yet; its cards count through
      // `trick`.
      expect(cards).toHaveLength(DECK.length - 4 * done);
      const others = (own: number) => hands.flatMap((hand, seat) => (seat === own ? [] : hand));
      // No seat has the number -1, so for the spectator every hand is somebody else's.
      for (const [user, own] of [
        ['seyirci', -1],
        ['ayse', 0],
      ] as const) {
        const visible = new Set(cardsIn(table.stateFor(user).state));
        expect(others(own).filter((card) => visible.has(card))).toEqual([]);
      }
    };
    for (let seed = 1; seed <= 4; seed++) {
      const { table, sit, fill, playGame, see, counted } = openTable(kind, games[kind], { seed, seen });
      sit('ayse');
      fill(seed % 2 ? 'normal' : 'easy');
      playGame();
      const { seats } = see();
      const totals = seats.map((seat) => seat!.total);
      // A tie at the top gives more than one winner.
      const winners = seats.flatMap((seat, place) => (seat!.total === Math.max(...totals) ? place : []));
      expect(see()).toMatchObject({ winners, phase: 'game_end' });
      expect(counted.filter((entry) => entry.kind === `${kind}_el`)).toHaveLength(table.game.handNo);
    }
  },
);
