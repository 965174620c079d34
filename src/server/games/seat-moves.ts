/** What people do at every table: sitting down, computers, options, the start. */
import { invalid } from '../core/errors.ts';
import { move, type Move } from './engine.ts';
import type { Table } from './table.ts';

export const seatMoves: Record<string, Move<object>> = {
  sit: move({
    read: (fields) => (fields.has('seat') ? fields.integer('seat') : undefined),
    forAll: true,
    make(table, seat, place, userId) {
      if (place !== undefined && place >= table.seats.length) throw invalid('Bilinmeyen hamle.');
      if (seat >= 0) throw invalid('Zaten masadasın.');
      if (table.engine.sitDown?.(table, place, userId)) return;
      // Without a lobby one sits down at any time.
      if (!table.isLobby && !table.engine.firstPhase) return sitDownInGame(table, place, userId);
      if (place !== undefined && table.seats[place]) throw invalid('Bu koltuk dolu.');
      const free = place ?? table.seats.indexOf(null);
      if (free < 0) throw invalid('Masa dolu.');
      table.seat(free, userId);
    },
  }),

  leave: move({ make: (table, seat) => table.leave(seat) }),

  /** Somebody is there again for whom a computer plays, and has nothing to do right now. */
  back: move({ make: () => false }),

  add_bot: move({
    read: (fields) => ({ place: fields.integer('seat'), level: fields.oneOf('level', ['easy', 'normal']) }),
    forAll: true,
    make(table, seat, { place, level }) {
      if (place >= table.seats.length) throw invalid('Bilinmeyen hamle.');
      if (table.engine.peopleOnly) throw invalid('Bu oyunda bilgisayar oyuncu yok.');
      requireSeat(seat);
      if (!table.isLobby) throw invalid('Oyun sürüyor.');
      if (table.seats[place]) throw invalid('Bu koltuk dolu.');
      table.seatComputer(place, level);
    },
  }),

  remove_bot: move({
    read: (fields) => fields.integer('seat'),
    forAll: true,
    make(table, seat, place) {
      requireSeat(seat);
      if (!table.isLobby) throw invalid('Oyun sürüyor.');
      if (!table.seats[place]?.bot) throw invalid('Bu koltukta bilgisayar yok.');
      table.free(place);
    },
  }),

  config: move({
    read: (fields) => fields,
    forAll: true,
    make(table, seat, fields) {
      const { options = {}, optionsRefusal = 'Oyun sürüyor; bitince değiştirebilirsin.' } = table.engine;
      const name = Object.keys(options).find((option) => fields.has(option));
      if (!name) throw invalid('Bilinmeyen hamle.');
      requireSeat(seat);
      if (!table.isLobby) throw invalid(optionsRefusal);
      options[name]!(table, fields);
    },
  }),

  start: move({
    forAll: true,
    make(table, seat) {
      const { engine } = table;
      if (!engine.start) throw invalid('Bilinmeyen hamle.');
      requireSeat(seat);
      if (table.isPlaying && table.hasJustBegun) return false;
      if (table.isPlaying) throw invalid('Oyun zaten sürüyor.');
      const refusal = table.taken < engine.players ? tooFew(engine) : engine.refuseStart?.(table);
      if (refusal) throw invalid(refusal);
      return void table.begin();
    },
  }),
};

function requireSeat(seat: number): void {
  if (seat < 0) throw invalid('Önce masaya otur.');
}

/**
 * A computer's seat comes with all that belongs to it; an empty one is for the next hand. Whoever has played before comes
 * back to the same cards: nobody looks at one hand after the other.
 */
function sitDownInGame(table: Table, place: number | undefined, userId: string): void {
  const open = table.isOver ? [] : [...table.seats.keys()];
  const isWanted = (index: number) => place === undefined || index === place;
  const computers = open.filter((index) => table.seats[index]?.bot && !table.engine.isOut?.(table, index));
  const former = table.formerSeat(userId);
  const mayChange = former === undefined || !table.engine.keepsSecrets;
  const taken =
    computers.find((index) => index === former) ?? computers.find((index) => mayChange && isWanted(index));
  if (taken !== undefined) return table.seat(taken, userId);
  const empty = table.engine.letsWait
    ? open.find((index) => isWanted(index) && !table.seats[index])
    : undefined;
  if (empty === undefined) throw invalid('Oyun sürüyor; bitince oturabilirsin.');
  table.seat(empty, userId, { waiting: true });
  table.engine.joined?.(table, empty);
}

/** Whole sentences: they are looked up in the page's catalog as they arrive. */
const tooFew = ({ seats, players }: { seats: number; players: number }): string => {
  if (players === 4) return 'Dört oyuncu gerekiyor.';
  if (players === 5) return 'En az beş oyuncu gerekiyor.';
  return seats === 2 ? 'İki oyuncu gerekiyor.' : 'En az iki oyuncu gerekiyor.';
};
