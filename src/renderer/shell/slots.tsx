/** Where the window, or one subject, shows a piece that a later subject draws. Everything else is simply imported. */
import type { ComponentType } from 'react';
import { createStore } from '../core/create-store.ts';
import type { Slots } from './slot-types.ts';

type Pieces = { [Name in keyof Slots]?: ComponentType<Slots[Name]> };

const pieceStore = createStore<Pieces>(() => ({}));

/** Called by the subject that draws them, when it is set up. */
export const registerSlots = (pieces: Pieces): void => pieceStore.setState(pieces);

/** Draws the piece of this name, once it's there. */
export function Slot<Name extends keyof Slots>(all: { name: Name } & Slots[Name]) {
  // Taken apart under a plain type: the union of all props is too much for the compiler.
  const { name, ...props }: { name: keyof Slots } = all;
  const Piece = pieceStore((pieces) => pieces[name]) as ComponentType<object> | undefined;
  return Piece ? <Piece {...props} /> : null;
}
