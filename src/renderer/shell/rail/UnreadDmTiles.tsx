/*
 * Shows a tile for each conversation with unread messages and animates its coming, going and
 * moving. The unread ids are diffed against the slots on show, so a conversation that has been
 * read stays as a leaving slot until its timer drops it. Tiles present from the first load appear
 * without an entrance. After each change of slots, the new positions are compared with the
 * remembered ones, and tiles slide from the old place to the new.
 */
import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import { ClientStore, dmDisplayName } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Avatar, useReducedMotion } from '../kit/index.ts';
import { PoppingBadge } from './badges.tsx';
import { DmAvatar } from './DmAvatar.tsx';
import { diffDmSlots, type DmTileSlot } from './dm-slots.ts';
import { RailTile } from './RailTile.tsx';
import { useUnreadDmIds } from './server-marks.ts';

/**
 * As long as SLIDE lasts; the leaving tile stays mounted for this time.
 */
const TILE_LEAVE_MS = 240;
const UNREAD_TILES_SETTLE_MS = 800;
const SLIDE: KeyframeAnimationOptions = { duration: 240, easing: 'cubic-bezier(0.77, 0, 0.175, 1)' };

/** The conversations with unread messages, above the servers. */
export function UnreadDmTiles() {
  const [slots, drop] = useDmSlots(useUnreadDmIds());
  const list = useRef<HTMLDivElement>(null);
  useSliding(list, slots);
  return (
    <div ref={list} className="rail-dms">
      {slots.map((slot) => (
        <DmSlot key={slot.id} slot={slot} onGone={drop} />
      ))}
    </div>
  );
}

function DmSlot({
  slot: { id, leaving, static: isStatic },
  onGone,
}: {
  slot: DmTileSlot;
  onGone(id: Id): void;
}) {
  // If the conversation gets unread again before the time is up, the cleanup stops the timer and
  // the tile stays.
  useEffect(() => {
    if (!leaving) return;
    const timer = setTimeout(() => onGone(id), TILE_LEAVE_MS);
    return () => clearTimeout(timer);
  }, [leaving, id, onGone]);

  return (
    <div data-dm={id} inert={leaving} className={leaving ? 'leaves' : isStatic ? undefined : 'enters'}>
      <UnreadDmTile id={id} />
    </div>
  );
}

function UnreadDmTile({ id }: { id: Id }) {
  const live = ClientStore((state) => state.dms[id]);
  // A tile on its way out still shows what it last counted.
  const [dm, setDm] = useState(live);
  // Set while rendering, and it ends because dm then equals live. When the count falls from 3 to 0
  // nothing is copied, so the leaving tile still says 3 instead of 0.
  if (live && live.unread > 0 && live !== dm) setDm(live);
  if (!dm) return null;

  const name = dmDisplayName(dm);
  const label = translate('{name}, {n} okunmamış mesaj', { name, n: dm.unread });
  // A single partner is drawn without presence; DmAvatar would add it, and is used here for
  // groups.
  const partner = dm.kind === 'dm' ? dm.recipients[0] : undefined;
  return (
    <RailTile
      label={label}
      tip={name}
      pill="unread"
      className="round"
      onClick={() => ClientStore.getState().selectDm(id)}
    >
      {partner ? (
        <Avatar user={partner} size={48} />
      ) : (
        <DmAvatar dm={dm} size={48} ring="var(--color-rail)" />
      )}
      <PoppingBadge count={dm.unread} label={translate('{n} okunmamış mesaj', { n: dm.unread })} />
    </RailTile>
  );
}

/** The tiles for the conversations, those that are leaving included, and what drops one that has left. */
function useDmSlots(ids: readonly Id[]): [DmTileSlot[], (id: Id) => void] {
  const isSettled = useIsSettled();
  const [state, setState] = useState(() => ({ ids, slots: diffDmSlots([], ids, true) }));
  // Removes the slot only if it is still leaving, so a late call can't take away a tile that has
  // come back. Its fixed identity also keeps the timers in DmSlot from starting again at each
  // render.
  const drop = useCallback(
    (id: Id) =>
      setState((now) => ({ ...now, slots: now.slots.filter((slot) => !slot.leaving || slot.id !== id) })),
    [],
  );
  // Compared by reference: the caller must pass the same array while nothing has changed. A fresh
  // one at every render would set the state each time and never come to rest.
  if (state.ids === ids) return [state.slots, drop];
  const slots = diffDmSlots(state.slots, ids, !isSettled);
  // Stored during the render, together with the ids it was made from, so the next pass returns
  // above.
  setState({ ids, slots });
  return [slots, drop];
}

/** False until the first load is over: what it brings was there before, and doesn't come in one by one. */
function useIsSettled(): boolean {
  const isLoaded = ClientStore((state) => state.readStatesLoaded);
  const [isSettled, setSettled] = useState(false);
  useEffect(() => {
    if (!isLoaded) return;
    // Counted from the moment the read states are loaded. Once settled, it stays so.
    const timer = setTimeout(() => setSettled(true), UNREAD_TILES_SETTLE_MS);
    return () => clearTimeout(timer);
  }, [isLoaded]);
  return isSettled;
}

/** Tiles that change their place slide there, and what stands below follows. */
function useSliding(list: RefObject<HTMLDivElement | null>, slots: readonly DmTileSlot[]): void {
  const isReduced = useReducedMotion();
  // Kept in a ref, because remembering a measurement must not cause another render.
  const before = useRef({ tops: new Map<string, number>(), height: 0 });

  // Runs after the DOM has changed but before it is painted, so a tile is never seen at its new
  // place before it slides there.
  useLayoutEffect(() => {
    const element = list.current;
    if (!element) return;
    const { tops, height } = before.current;
    const tiles = [...element.querySelectorAll<HTMLElement>('[data-dm]')];
    // Saved before the check for reduced motion, so the positions are up to date if that setting
    // is switched off later.
    before.current = {
      tops: new Map(tiles.map((tile) => [tile.dataset.dm!, tile.offsetTop])),
      height: element.offsetHeight,
    };
    if (isReduced) return;
    for (const tile of tiles) {
      // The old top minus the new one: a tile that went from 112 to 56 starts 56 pixels lower and
      // slides up. A new tile has no old top, gets 0 and is skipped.
      const way = (tops.get(tile.dataset.dm!) ?? tile.offsetTop) - tile.offsetTop;
      if (Math.abs(way) <= 1) continue;
      // Tiles that move up pass over those that move down.
      const frame = { transform: `translateY(${way}px)`, zIndex: way > 0 ? 1 : 0 };
      tile.animate([frame, { ...frame, transform: 'none' }], SLIDE);
    }
    // The height glides only if it has changed and at least one slot isn't static; with static
    // slots alone, the list takes its new height at once.
    const isNew = slots.some((slot) => !slot.static) && height !== element.offsetHeight;
    if (isNew) element.animate([{ height: `${height}px` }, { height: `${element.offsetHeight}px` }], SLIDE);
  }, [list, slots, isReduced]);
}
