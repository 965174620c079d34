/**
 * The order of the rail as the user arranged it, in step with the account: a change is sent a moment after it was
 * made, and what the server tells is taken over unless a change of our own is on its way.
 */
import type { Id, RailLayout, RailLayoutItem, Server } from '../../../domain/records.ts';
import { pause } from '../../core/api/account-session.ts';
import { ApiError, apiErrorText, isAnswerLost, isMissingFeature, restApi } from '../../core/api/index.ts';
import { createStore } from '../../core/create-store.ts';
import { gateway } from '../../core/gateway/index.ts';
import { changeAtOnce, withOwnChange } from '../../core/own-changes.ts';
import { ClientStore } from '../../core/store/index.ts';
import { isPlainObject, readLocal, writeLocal } from '../../core/stores/local-data.ts';
import { emptyOnSignOut } from '../../core/stores/sign-out.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../kit/index.ts';
import { buildRailEntries } from './rail-items.ts';

type RailItems = readonly RailLayoutItem[];

interface RailLayoutState {
  items: RailItems;
  /** Of the layout last taken from the server. */
  rev: number;
  /** The folders that are shown open. They belong to the device, not to the account. */
  open: Readonly<Record<Id, true>>;
}

const OPEN_KEY = 'korva.folders.open';
const localKey = (userId: Id) => `korva.serverLayout.${userId}`;
const LAYOUT_PUSH_DELAY_MS = 350;
const LAYOUT_RETRY_MS = 20_000;

export const railLayoutStore = createStore<RailLayoutState>(() => ({
  items: [],
  rev: 0,
  open: readOpenFolders(),
}));

/** Null until the gateway is ready: a change before that is nobody's, and the server never hears of it. */
let layoutUserId: Id | null = null;
/** The server keeps no layouts: changes stay on this device. */
let layoutSyncOff = false;
/** The server hasn't taken the newest change: it gets it with the next one, or when it is back. */
let layoutPending = false;

/** The servers as the user has arranged them, those in folders included. */
export const serversInRailOrder = (
  servers: readonly Server[],
  items = railLayoutStore.getState().items,
): Server[] =>
  buildRailEntries(items, servers).flatMap((entry) =>
    entry.kind === 'server' ? [entry.server] : entry.servers,
  );

/** The one way for changes that the user makes. */
export function setRailItems(items: RailItems): void {
  const { items: before } = railLayoutStore.getState();
  if (JSON.stringify(items) === JSON.stringify(before)) return;
  if (layoutUserId === null) railLayoutStore.setState({ items });
  else arrange(items, before);
}

const arrange = (items: RailItems, before: RailItems): void =>
  void changeAtOnce({
    subject: 'rail',
    before,
    value: items,
    show: showItems,
    send: saveServerLayout,
    delay: LAYOUT_PUSH_DELAY_MS,
  });

export function setFolderOpen(folderId: Id, open: boolean): void {
  const { [folderId]: _, ...others } = railLayoutStore.getState().open;
  const next = open ? { ...others, [folderId]: true as const } : others;
  railLayoutStore.setState({ open: next });
  writeLocal(OPEN_KEY, next);
}

function showItems(items: RailItems): void {
  railLayoutStore.setState({ items });
  if (layoutUserId !== null) writeLocal(localKey(layoutUserId), items);
}

/** What can't be saved stays on this device. */
async function saveServerLayout(items: RailItems): Promise<void> {
  layoutPending = layoutSyncOff;
  if (layoutSyncOff) return;
  try {
    await restApi.putServerLayout([...items]);
  } catch (error) {
    if (isMissingFeature(error)) {
      layoutSyncOff = layoutPending = true;
    } else if (error instanceof ApiError && error.status === 429) {
      await Promise.race([pause(LAYOUT_RETRY_MS), untilMoved(items)]);
      // A newer order follows by itself.
      if (railLayoutStore.getState().items === items) await saveServerLayout(items);
    } else {
      layoutPending = isAnswerLost(error);
      toast.error(translate('Sunucu düzeni kaydedilemedi'), { description: apiErrorText(error, '') });
    }
  }
}

const untilMoved = (items: RailItems): Promise<void> =>
  new Promise((resolve) => {
    const stop = railLayoutStore.subscribe((state) => {
      if (state.items === items) return;
      stop();
      resolve();
    });
  });

/** The layout that comes with every new connection; null from a server that keeps none. */
export function applyServerLayout(layout: RailLayout | null | undefined, userId: Id): void {
  if (userId !== layoutUserId) {
    layoutPending = false;
    showOwnCopy(userId);
  }
  layoutUserId = userId;
  layoutSyncOff = !layout;
  if (!layout) return;
  if (layoutPending) {
    layoutPending = false;
    arrange(railLayoutStore.getState().items, layout.items);
  }
  takeOver(layout);
}

/** What this device remembers: the rail shows it at once, and seldom has to change when the server has told its own. */
function showOwnCopy(userId: Id): void {
  const items = readLocal(localKey(userId));
  railLayoutStore.setState({ items: Array.isArray(items) ? items.filter(isRailItem) : [], rev: 0 });
}

/** A change made on another device. */
export function applyServerLayoutUpdate(layout: RailLayout): void {
  if (layout.rev > railLayoutStore.getState().rev) takeOver(layout);
}

function takeOver({ rev, items }: RailLayout): void {
  if (layoutPending) return;
  railLayoutStore.setState({ rev });
  showItems(withOwnChange<RailItems>('rail', items.filter(isRailItem)));
}

function resetServerLayout(): void {
  layoutUserId = null;
  railLayoutStore.setState({ items: [], rev: 0 });
}

emptyOnSignOut(resetServerLayout);
ClientStore.subscribe(({ me }, before) => {
  if (me && me.id !== before.me?.id) showOwnCopy(me.id);
});
gateway.onFrame('ready', ({ server_layout, user }) => applyServerLayout(server_layout, user.id));
gateway.onFrame('server_layout_update', applyServerLayoutUpdate);

function readOpenFolders(): Record<Id, true> {
  const stored = readLocal(OPEN_KEY);
  return isPlainObject(stored) ? (stored as Record<Id, true>) : {};
}

/** Another version of the program may have written the rest. */
const isRailItem = (item: unknown): item is RailLayoutItem =>
  isPlainObject(item) && (item.kind === 'server' || (item.kind === 'folder' && Array.isArray(item.servers)));
