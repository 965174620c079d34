/*
 * Lays the hand out as buttons on a grid of slots and lets each be selected by click or dragged
 * away. `useRackLayout` fits the remembered slots to the current hand and returns them with a
 * setter, the pair that `TileRack` takes as `layout` and `onLayout`. A drag runs through `begin`,
 * `move` and `end`, which share refs instead of state, so that following the pointer needs no
 * render here. On release `onDrop` is asked first, and a tile it refuses may still move to another
 * slot.
 */
import {
  type CSSProperties,
  type PointerEvent,
  type RefObject,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { RACK_COLUMNS, RACK_ROWS, type RackLayout, type Tile } from '../../../../domain/games/okey-tiles.ts';
import type { OkeyStateBase } from '../../../../domain/games/okey-normal.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { gameSoundRecipes, useFocusOnTurn, zoomOf } from '../../kit/index.ts';
import { OkeyTile, TileFlyIn } from './OkeyTile.tsx';
import { pileElement, seatElement } from './places.ts';
import { keepLayout, moveTileToSlot, type RackLayouts, reconcileRackLayout } from './rack-layout.ts';
import { tileLabel } from './tile-names.ts';

/** A layout that follows the hand, and is remembered as long as the hand lasts. */
export function useRackLayout(
  layouts: RackLayouts,
  key: string,
  hand: readonly Tile[],
  arrange: (hand: readonly Tile[]) => RackLayout,
): [RackLayout, (layout: RackLayout) => void] {
  // Read on mount only: a changed `key` isn't looked up until the component mounts anew.
  const [stored, setStored] = useState(() => layouts.get(key) ?? arrange(hand));
  const [fittedHand, setFittedHand] = useState<readonly Tile[]>();
  const layout = useMemo(() => reconcileRackLayout(stored, hand), [stored, hand]);
  // Tiles keep their slots when others leave.
  if (fittedHand !== hand) {
    // Setting state while rendering makes React render again at once. `fittedHand` ends that, so
    // `hand` must stay the same array between renders; one built anew in each would loop.
    setFittedHand(hand);
    setStored(layout);
  }
  // An empty layout isn't kept, so a hand that is empty for a while doesn't wipe the remembered
  // slots.
  useEffect(() => {
    if (layout.size) keepLayout(layouts, key, layout);
  }, [layouts, key, layout]);
  return [layout, setStored];
}

/** What a dragged tile can be let go over: my corner, the finish area, or a meld by its id. */
type DropZone = 'discard' | 'finish' | number;

export interface Drag {
  tile: Tile;
  over: DropZone | null;
}

/**
 * The dragged tile itself lies topmost under the pointer, so the search goes on through what is
 * below it.
 */
function zoneAt(x: number, y: number): DropZone | null {
  for (const element of document.elementsFromPoint(x, y)) {
    const zone = element.closest<HTMLElement>('[data-meld], [data-discard], [data-finish]');
    // The id is still text here, so meld "0" counts as well.
    if (zone?.dataset.meld) return Number(zone.dataset.meld);
    // `data-discard` needs a value that isn't empty, or the corner would count as the finish area.
    if (zone) return zone.dataset.discard ? 'discard' : 'finish';
  }
  return null;
}

/**
 * How long a dropped tile waits for its answer before it goes back.
 */
const ANSWER_MS = 2000;
/**
 * Shorter movements remain a click.
 */
const LEAST_DRAG = 5;

interface TileRackProps {
  state: OkeyStateBase;
  hand: readonly Tile[];
  layout: RackLayout;
  onLayout(layout: RackLayout): void;
  /** Of a tile, in pixels. */
  widest: number;
  table: RefObject<HTMLElement | null>;
  canPlay: boolean;
  selected: number | null;
  onSelect(id: number | null): void;
  glow(tile: Tile): 'gold' | 'ember' | undefined;
  /** Called when a drag begins, comes over something else, and ends. */
  onDrag(drag: Drag | null): void;
  /** Whether the place where it was let go took the tile. */
  onDrop(drag: Drag): boolean;
}

export function TileRack({
  state,
  hand,
  layout,
  onLayout,
  widest,
  table,
  canPlay,
  selected,
  onSelect,
  glow,
  onDrag,
  onDrop,
}: TileRackProps) {
  const rack = useRef<HTMLDivElement>(null);
  useFocusOnTurn(rack, canPlay && 'throw');

  // What lies there from the beginning doesn't fly in.
  const isDealt = useRef(false);
  // The tiles' layout effects run before this one, so on the first mount `getSource` still finds
  // false.
  useEffect(() => {
    isDealt.current = true;
  }, []);
  const getSource = () => {
    const { last, me } = state;
    if (!isDealt.current) return null;
    // Seat 0 is a seat too, hence the check of the type.
    const isTaken = last?.kind === 'take' && typeof me.take_from === 'number';
    return isTaken ? seatElement(table.current, me.take_from!) : pileElement(table.current);
  };

  const drag = useRef<(Drag & { pointer: number; x: number; y: number; hasMoved: boolean }) | null>(null);
  // The tile whose drag has just ended, until `toggle` has swallowed its click.
  const dragged = useRef<number | null>(null);
  useEffect(() => {
    // Time has run out, and it was thrown for me.
    if (!drag.current || hand.some(({ i }) => i === drag.current!.tile.i)) return;
    // The button left together with its tile, so `end` won't run, and `begin` refuses a new drag
    // while this is set.
    drag.current = null;
    onDrag(null);
  }, [hand, onDrag]);

  // A tile that was thrown stays where it was dropped until the server takes it.
  const thrown = useRef<{ element: HTMLElement; timer: ReturnType<typeof setTimeout> } | null>(null);
  const putBack = (element: HTMLElement) => {
    element.classList.remove('dragged');
    element.style.transform = '';
  };
  const begin = (event: PointerEvent<HTMLElement>, tile: Tile) => {
    if (event.button !== 0 || drag.current) return;
    // `thrown` remembers one tile, so the one still waiting goes back before another can replace
    // it.
    if (thrown.current) {
      clearTimeout(thrown.current.timer);
      putBack(thrown.current.element);
    }
    // From here on the pointer's events come to this button even outside it, so `currentTarget`
    // stays the tile.
    event.currentTarget.setPointerCapture(event.pointerId);
    // A drag may end without a click; its mark must not swallow the next one.
    dragged.current = null;
    const { clientX: x, clientY: y, pointerId: pointer } = event;
    drag.current = { tile, over: null, pointer, x, y, hasMoved: false };
  };
  const move = (event: PointerEvent<HTMLElement>) => {
    const held = drag.current;
    // Also true when nothing is held, and for a second finger.
    if (held?.pointer !== event.pointerId) return;
    const element = event.currentTarget;
    const zoom = zoomOf(element);
    // The transform is in the element's own pixels: 30 on the screen at a zoom of 1.5 are 20 here.
    const [x, y] = [(event.clientX - held.x) / zoom, (event.clientY - held.y) / zoom];
    // 3 across and 4 down make exactly 5, which is a drag. Once begun, it goes on even back at the
    // start.
    if (!held.hasMoved && Math.hypot(x, y) < LEAST_DRAG) return;
    element.classList.add('dragged');
    element.style.transform = `translate(${x}px, ${y}px) scale(1.08)`;
    const over = zoneAt(event.clientX, event.clientY);
    if (!held.hasMoved || over !== held.over) onDrag({ tile: held.tile, over });
    // Comes after the comparison above, which needs the old zone.
    Object.assign(held, { hasMoved: true, over });
  };
  const end = (event: PointerEvent<HTMLElement>, isDropped: boolean) => {
    const held = drag.current;
    if (held?.pointer !== event.pointerId) return;
    drag.current = null;
    // No drag, so the click that follows selects the tile.
    if (!held.hasMoved) return;
    dragged.current = held.tile.i;
    const element = event.currentTarget;
    // A tile that was taken keeps its transform until its button goes or the time is up. A
    // cancelled drag asks nobody.
    if (isDropped && onDrop(held)) {
      thrown.current = { element, timer: setTimeout(() => putBack(element), ANSWER_MS) };
    } else {
      putBack(element);
      if (isDropped) dropOnRack(held.tile, event.clientX, event.clientY);
    }
    onDrag(null);
  };
  const dropOnRack = (tile: Tile, clientX: number, clientY: number) => {
    const { left, top, width, height } = rack.current!.getBoundingClientRect();
    const [x, y] = [(clientX - left) / width, (clientY - top) / height];
    // Half a rack's height above and below still counts; `within` then pulls the place into the
    // nearest row.
    if (x < 0 || x > 1 || y < -0.5 || y > 1.5) return;
    const within = (place: number, count: number) => Math.min(count - 1, Math.max(0, Math.floor(place)));
    // With 2 rows of 15, x = 0.5 and y = 0.75 give row 1, column 7: slot 22.
    const slot = within(y * RACK_ROWS, RACK_ROWS) * RACK_COLUMNS + within(x * RACK_COLUMNS, RACK_COLUMNS);
    if (slot === layout.get(tile.i)) return;
    gameSoundRecipes.chip();
    onLayout(moveTileToSlot(layout, tile.i, slot));
  };
  const toggle = (tile: Tile) => {
    // The click that ends a drag.
    if (dragged.current === tile.i) dragged.current = null;
    else onSelect(selected === tile.i ? null : tile.i);
  };

  const place = (slot: number) =>
    ({ '--row': Math.floor(slot / RACK_COLUMNS), '--column': slot % RACK_COLUMNS }) as CSSProperties;
  return (
    <div ref={rack} className="rack" style={{ '--widest': `${widest}px` } as CSSProperties}>
      <div>
        <i style={place(0)} />
        <i style={place(RACK_COLUMNS)} />
        {hand.map((tile) => {
          // Without a slot there is no row or column to draw it at.
          const slot = layout.get(tile.i);
          if (slot === undefined) return null;
          const isSelected = tile.i === selected;
          return (
            <button
              key={tile.i}
              type="button"
              aria-label={tileLabel(tile)}
              aria-pressed={isSelected}
              className={joinClassNames(isSelected && 'raised')}
              style={place(slot)}
              onPointerDown={(event) => begin(event, tile)}
              onPointerMove={move}
              onPointerUp={(event) => end(event, true)}
              onPointerCancel={(event) => end(event, false)}
              onClick={() => toggle(tile)}
            >
              <TileFlyIn from={getSource}>
                <OkeyTile tile={tile} selected={isSelected} glow={glow(tile)} />
              </TileFlyIn>
            </button>
          );
        })}
      </div>
    </div>
  );
}
