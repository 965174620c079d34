/*
 * Lets a player arrange their ships before the battle by dragging, by keyboard or with the
 * buttons. A changed fleet is checked, shown at once from local state and sent whole as a 'place'
 * action; the served fleet takes over again when it matches or when the local copy expires. A drag
 * is kept apart from the fleet and is committed only when it ends. While the player is ready,
 * presses, turns and keyboard choices have no effect on the ships.
 */
import { RotateCw } from 'lucide-react';
import { type PointerEvent, useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  type AmiralState,
  cellAt,
  isFleetValid,
  SEA_SIZE,
  type Ship,
  shipCells,
} from '../../../../domain/games/amiral.ts';
import { joinClassNames } from '../../../core/classes.ts';
import { TEXT_FIELD } from '../../../core/hands.ts';
import { translate } from '../../../core/translate.ts';
import { Button } from '../../../shell/kit/index.ts';
import { type Act, type Point, SeatAvatar, useCountdown, usePressAndDrag, useSize } from '../../kit/index.ts';
import { cellOf, SeaGrid } from './SeaGrid.tsx';
import { FleetList, ShipShape } from './ships.tsx';
import { placementLayout } from './sizes.ts';

interface FleetPlacementEditorProps {
  s: AmiralState;
  /** My seat. */
  me: number;
  act: Act;
  wide: boolean;
  deadlineAt: number | null;
}

/** What was sent is shown for so long, whatever the server says. */
const SENT_MS = 2500;
/**
 * How long a ship stays marked as bad after a turn or a drop that was refused.
 */
const FLASH_MS = 650;
const LATE_SECONDS = 10;

/**
 * Compares place by place, so the same ships in another order count as different. It leaves sunk
 * out, as that is not sent either.
 */
const sameFleet = (one: readonly Ship[], other: readonly Ship[]): boolean =>
  one.length === other.length &&
  one.every(({ x, y, len, dir }, place) => {
    const ship = other[place]!;
    return ship.x === x && ship.y === y && ship.len === len && ship.dir === dir;
  });

/**
 * The lower bound is 0: with a max of 6, -2 becomes 0 and 8 becomes 6.
 */
const clamp = (value: number, max: number): number => Math.min(max, Math.max(0, value));

/** Puts a ship at another place, within the sea. */
function shipAt(ship: Ship, x: number, y: number): Ship {
  // x and y name the left or upper end, so the room left depends on the direction: a ship of 4 can
  // start no further than x 6 when it lies across, but at x 9 when it points down.
  const [across, down] = ship.dir === 'h' ? [ship.len, 1] : [1, ship.len];
  return { ...ship, x: clamp(x, SEA_SIZE - across), y: clamp(y, SEA_SIZE - down) };
}

interface Held {
  index: number;
  /** The cell of the ship that was taken hold of. */
  grip: number;
  /**
   * Replaced whenever the pointer reaches another cell, so it holds where the ship would land,
   * while the fleet keeps the old place.
   */
  ship: Ship;
  /**
   * Stays true when the ship is brought back to its start; letting go then selects it and doesn't
   * turn it.
   */
  hasMoved: boolean;
}

/** My fleet, before the battle: ships are dragged and turned, never added or removed. */
export function FleetPlacementEditor({ s, me, act, wide, deadlineAt }: FleetPlacementEditorProps) {
  const room = useRef<HTMLDivElement>(null);
  const size = useSize(room);
  // As long as the measured width is 0 the layout is asked for without a size.
  const { row, bare, cell } = placementLayout(size.width ? size : null, wide);
  const locked = s.seats[me]?.ready ?? false;
  const served = s.boards[me]?.ships ?? [];
  const [sent, setSent] = useState<Ship[] | null>(null);
  // Set while rendering: React renders again at once, and as sent is null by then, this can't
  // loop.
  if (sent && sameFleet(sent, served)) setSent(null);
  // All edits start from this fleet, so a second turn builds on the first one before the server
  // has answered.
  const fleet = sent ?? served;
  const [selected, setSelected] = useState<number | null>(null);
  // An object and not a bare number: refusing the same ship twice gives a new value, which
  // restarts the timer in useForget.
  const [flash, setFlash] = useState<{ index: number } | null>(null);
  const [drag, setDrag] = useState<{ index: number; ship: Ship } | null>(null);
  useForget(sent, setSent, SENT_MS);
  useForget(flash, setFlash, FLASH_MS);

  // Commits one ship's new place. An unchanged fleet sends nothing, an invalid one only flashes,
  // and just what passes both checks is shown and sent.
  const change = (index: number, ship: Ship) => {
    const next = fleet.with(index, ship);
    if (sameFleet(next, fleet)) return;
    if (!isFleetValid(next)) return setFlash({ index });
    setSent(next);
    // The whole fleet goes out, with only the four fields that describe a place.
    act({ op: 'place', ships: next.map(({ x, y, len, dir }) => ({ x, y, len, dir })) });
  };
  const turn = (index: number) => {
    const ship = fleet[index];
    if (locked || !ship) return;
    // The first cell stays where it is unless the turned ship would leave the sea: one of 4 at x 8
    // that pointed down starts at x 6 once it lies across.
    change(index, shipAt({ ...ship, dir: ship.dir === 'h' ? 'v' : 'h' }, ship.x, ship.y));
  };
  // The first press chooses a ship, the next one on the same ship turns it.
  const press = (index: number) => (index === selected ? turn(index) : setSelected(index));
  useTurnKey(selected === null ? null : () => turn(selected));

  // Gives -1 on open water. It searches the fleet and not the drag, so a dragged ship still counts
  // at its old place.
  const shipOn = ({ x, y }: Point) => fleet.findIndex((ship) => shipCells(ship).includes(cellAt(x, y)));
  const follow = (held: Held, event: PointerEvent) => {
    const at = cellOf(event);
    // Beside the sea the ship waits at the last cell it had.
    if (!at) return;
    const { dir } = held.ship;
    // Without the grip the ship's first cell would jump to the pointer. Held at its second cell,
    // grip 1, a horizontal ship goes to x 6 when the pointer is at x 7.
    const ship = shipAt(
      held.ship,
      at.x - (dir === 'h' ? held.grip : 0),
      at.y - (dir === 'v' ? held.grip : 0),
    );
    // Moves within the same cell end here and cause no render.
    if (ship.x === held.ship.x && ship.y === held.ship.y) return;
    held.hasMoved = true;
    // Written into the held object itself, since letGo reads the ship from there.
    held.ship = ship;
    setDrag({ index: held.index, ship });
  };
  // Drop, click and cancel all end here; whether the ship has moved decides between a press and a
  // new place.
  const letGo = ({ index, ship, hasMoved }: Held) => {
    setDrag(null);
    if (!hasMoved) return press(index);
    setSelected(index);
    change(index, ship);
  };
  const handlers = usePressAndDrag<Held>({
    threshold: 0,
    press(event) {
      const at = cellOf(event);
      if (locked || !at) return undefined;
      const index = shipOn(at);
      const ship = fleet[index];
      // Pressing open water drops the selection and starts no drag.
      if (!ship) {
        setSelected(null);
        return undefined;
      }
      return { index, ship, grip: ship.dir === 'h' ? at.x - ship.x : at.y - ship.y, hasMoved: false };
    },
    drag: follow,
    drop(held, event) {
      // Catches up with the point of release before the ship is committed.
      follow(held, event);
      letGo(held);
    },
    click: letGo,
    cancel: letGo,
  });
  // By keyboard a ship is chosen, then its new place.
  const choose = (at: Point) => {
    if (locked) return;
    const index = shipOn(at);
    // A cell under any ship counts as a press on it, even under the chosen one, which then turns.
    // Only open water moves the chosen ship, with its first cell put there.
    if (index >= 0) press(index);
    else if (selected !== null) change(selected, shipAt(fleet[selected]!, at.x, at.y));
  };

  // The same check that change makes, so the colour during a drag foretells whether the drop is
  // accepted.
  const isFine = drag !== null && isFleetValid(fleet.with(drag.index, drag.ship));
  return (
    <div ref={room} className="room">
      <div className={joinClassNames('dock', row && 'in-row', bare && 'bare')}>
        <SeaGrid
          cell={cell}
          sea={s.boards[me]}
          ships={fleet}
          own
          label={translate('DONANMAN')}
          placing={{
            locked,
            handlers,
            choose,
            shipState(index) {
              // The dragged ship comes first: its old place stays visible as a ghost while the
              // moving copy is drawn separately.
              if (index === drag?.index) return 'ghost';
              if (index === flash?.index) return 'bad';
              return index === selected && !locked ? 'selected' : undefined;
            },
            zone: drag && <Zone {...drag.ship} isFine={isFine} />,
            ghost: drag && (
              <g opacity="0.75">
                <ShipShape ship={drag.ship} own state={isFine ? 'drag' : 'bad'} />
              </g>
            ),
          }}
        />
        <div className="order">
          <header>
            <h3>{locked ? translate('Hazırsın') : translate('Gemilerini diz')}</h3>
            <Countdown deadlineAt={deadlineAt} />
          </header>
          <p>
            {locked
              ? translate('Rakip hazır olunca savaş başlar.')
              : translate(
                  'Gemiyi sürükle; seçili gemiye tıkla ya da R ile döndür. Gemiler birbirine değemez, çapraz da.',
                )}
          </p>
          <div className="buttons">
            <Button
              size="sm"
              variant="secondary"
              disabled={locked || selected === null}
              onClick={() => turn(selected!)}
            >
              <RotateCw size={16} aria-hidden />
              {translate('Döndür')}
            </Button>
            <Button
              size="sm"
              variant="secondary"
              disabled={locked}
              onClick={() => {
                setSelected(null);
                // Otherwise a fleet sent just before would hide the random one until it expires.
                setSent(null);
                act({ op: 'random_place' });
              }}
            >
              {translate('Rastgele diz')}
            </Button>
            <Button
              size="sm"
              variant={locked ? 'secondary' : undefined}
              onClick={() => act({ op: 'ready', on: !locked })}
            >
              {locked ? translate('Hazırı kaldır') : translate('Hazır')}
            </Button>
          </div>
          <FleetList fleet={s.fleet} sunk={[]} />
          <Opponent seat={s.seats[1 - me] ?? null} />
        </div>
      </div>
    </div>
  );
}

/** Sets it back after a while, each time that it is set. */
function useForget<Value>(value: Value | null, set: (value: null) => void, ms: number): void {
  // An effect event calls the latest setter without being a dependency, so a new function on each
  // render doesn't restart the timer.
  const forget = useEffectEvent(() => set(null));
  useEffect(() => {
    if (value === null) return;
    const timer = setTimeout(() => forget(), ms);
    // A newer value clears the old timer, so the time counts from the last one set.
    return () => clearTimeout(timer);
  }, [value, ms]);
}

/** R turns the chosen ship, wherever the focus is, but for what is typed. */
function useTurnKey(turn: (() => void) | null): void {
  // The effect depends on this flag and not on turn, which is a new function on each render; the
  // listener stays in place meanwhile.
  const isOn = turn !== null;
  const press = useEffectEvent((event: KeyboardEvent) => {
    // Ctrl+R and the like stay with the browser; lower case lets R work with Shift or Caps Lock
    // too.
    if (event.key.toLowerCase() !== 'r' || event.ctrlKey || event.metaKey || event.altKey) return;
    // The target of a key event on window need not be an element, and closest exists only on
    // elements.
    if (event.target instanceof Element && event.target.closest(TEXT_FIELD)) return;
    event.preventDefault();
    turn?.();
  });
  useEffect(() => {
    if (!isOn) return;
    const listen = (event: KeyboardEvent) => press(event);
    window.addEventListener('keydown', listen);
    return () => window.removeEventListener('keydown', listen);
  }, [isOn]);
}

/** The ship and the cells around it that have to stay free. */
function Zone({ x, y, len, dir, isFine }: Ship & { isFine: boolean }) {
  // One cell more on each side: a horizontal ship of 3 at 4, 5 gets a zone of 5 by 3 cells that
  // starts at 3, 4.
  const [width, height] = dir === 'h' ? [len + 2, 3] : [3, len + 2];
  return (
    <rect
      x={10 * (x - 1)}
      y={10 * (y - 1)}
      width={10 * width}
      height={10 * height}
      rx="3"
      className={joinClassNames('zone', !isFine && 'bad')}
    />
  );
}

function Countdown({ deadlineAt }: { deadlineAt: number | null }) {
  // Null shows no clock at all.
  const seconds = useCountdown(deadlineAt);
  if (seconds === null) return null;
  return (
    <span className={joinClassNames('clock', seconds <= LATE_SECONDS && 'late')}>
      {translate('{n} sn', { n: seconds })}
    </span>
  );
}

const Opponent = ({ seat }: { seat: AmiralState['seats'][number] }) =>
  seat && (
    <footer className={joinClassNames(seat.ready && 'ready')}>
      <SeatAvatar userId={seat.user} size={24} className="flat" />
      <span>{seat.ready ? translate('Hazır') : translate('Diziyor…')}</span>
    </footer>
  );
