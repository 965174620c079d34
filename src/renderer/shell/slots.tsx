/**
 * What later subjects add to the window: pieces that it mounts, and actions behind its buttons. Until a subject
 * has registered itself, its piece is not there and its button isn't shown.
 */
import type { ComponentType } from 'react';
import { createStore } from '../core/create-store.ts';
import type { Openers, Slots } from './slot-types.ts';

type Pieces = { [Name in keyof Slots]?: ComponentType<Slots[Name]> };

const pieceStore = createStore<Pieces>(() => ({}));
const openerStore = createStore<Partial<Openers>>(() => ({}));

export const registerSlots = (pieces: Pieces): void => pieceStore.setState(pieces);
export const registerOpeners = (openers: Partial<Openers>): void => openerStore.setState(openers);

/** Draws the piece of this name, once it's there. */
export function Slot<Name extends keyof Slots>(all: { name: Name } & Slots[Name]) {
  // Taken apart under a plain type: the union of all props is too much for the compiler.
  const { name, ...props }: { name: keyof Slots } = all;
  const Piece = pieceStore((pieces) => pieces[name]) as ComponentType<object> | undefined;
  return Piece ? <Piece {...props} /> : null;
}

export const useHasSlot = (name: keyof Slots): boolean => pieceStore((pieces) => name in pieces);

/** The same, outside of components. */
export const hasSlot = (name: keyof Slots): boolean => name in pieceStore.getState();

/** The action of this name; undefined as long as nothing stands behind it: then its button isn't shown. */
export const useOpener = <Name extends keyof Openers>(name: Name): Openers[Name] | undefined =>
  openerStore((openers) => openers[name]);

/** The same, outside of components. */
export const opener = <Name extends keyof Openers>(name: Name): Openers[Name] | undefined =>
  openerStore.getState()[name];
