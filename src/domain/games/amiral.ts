/** Amiral Battı: the sea and its ships, and what people see of the table. */
import type { GameMe, GameSeat, GameStateBase } from './common.ts';

export const SEA_SIZE = 10;

export interface Ship {
  /** Its left end, or its upper one. */
  x: number;
  y: number;
  len: number;
  dir: 'h' | 'v';
  sunk?: boolean;
}

export interface Sea {
  /** My own; of others only what has been sunk, until the end. */
  ships: Ship[];
  /** One character for each cell, row by row: "." unknown, "o" a miss, "*" known to be empty, "x" a hit. */
  marks: string;
}

export interface AmiralSeat extends GameSeat {
  /** The fleet lies as it shall. */
  ready: boolean;
  /** Ships that haven't been sunk. */
  afloat: number;
  shots: number;
  hits: number;
}

export interface Shot {
  seat: number;
  x: number;
  y: number;
  hit: boolean;
  /** The length of the ship that it sank, or 0. */
  sunk: number;
}

export interface AmiralState extends GameStateBase<
  AmiralSeat,
  GameMe & { queued?: { x: number; y: number } | null }
> {
  phase: 'lobby' | 'placing' | 'playing' | 'game_end';
  boards: Sea[];
  /** The lengths of all ships. */
  fleet: number[];
  turn_ms: number;
  last: Shot | null;
  winner: number | null;
}

export const cellAt = (x: number, y: number): number => y * SEA_SIZE + x;

export const shipCells = ({ x, y, len, dir }: Ship): number[] =>
  Array.from({ length: len }, (_, place) => (dir === 'h' ? cellAt(x + place, y) : cellAt(x, y + place)));

export const isInSea = (x: number, y: number): boolean => x >= 0 && x < SEA_SIZE && y >= 0 && y < SEA_SIZE;

export const shipInBounds = ({ x, y, len, dir }: Ship): boolean =>
  isInSea(x, y) && (dir === 'h' ? x : y) + len <= SEA_SIZE;

/** A cell and the up to eight around it. */
export function cellsAround(cell: number): number[] {
  const [column, row] = [cell % SEA_SIZE, Math.floor(cell / SEA_SIZE)];
  const near = [-1, 0, 1];
  return near.flatMap((y) =>
    near.flatMap((x) => (isInSea(column + x, row + y) ? cellAt(column + x, row + y) : [])),
  );
}

/** Ships may not touch, not even corner to corner. */
export function isFleetValid(ships: readonly Ship[]): boolean {
  const taken = new Set<number>();
  return ships.every((ship) => {
    if (!shipInBounds(ship)) return false;
    const cells = shipCells(ship);
    const isFree = !cells.some((cell) => cellsAround(cell).some((near) => taken.has(near)));
    for (const cell of cells) taken.add(cell);
    return isFree;
  });
}
