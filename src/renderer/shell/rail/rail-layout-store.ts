/**
 * The order of the rail as the user arranged it, in step with the account: a change is sent a moment after it was
 * made, and what the server tells is taken over unless a change of our own is on its way.
 */
import type { Id, RailLayout, RailLayoutItem, Server } from '../../../domain/records.ts';
import { ApiError, apiErrorText, isMissingFeature, restApi } from '../../core/api/index.ts';
import { createStore } from '../../core/create-store.ts';
import { gateway } from '../../core/gateway/index.ts';
import { isPlainObject, readLocal, writeLocal } from '../../core/stores/local-data.ts';
import { emptyOnSignOut } from '../../core/stores/sign-out.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../kit/index.ts';
import { buildRailEntries } from './rail-items.ts';

interface RailLayoutState {
  items: readonly RailLayoutItem[];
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

/** One sign-in. What comes back after it has ended finds another one here, and changes nothing. */
interface LayoutSession {
  /** Null until the gateway is ready: a change before that is nobody's, and the server never hears of it. */
  layoutUserId: Id | null;
  /** The server keeps no layouts: changes stay on this device. */
  layoutSyncOff: boolean;
  /** A change that isn't sent yet. */
  layoutPending: boolean;
  layoutPushing: boolean;
  layoutPushTimer?: ReturnType<typeof setTimeout>;
}

const newSession = (layoutUserId: Id | null): LayoutSession => ({
  layoutUserId,
  layoutSyncOff: false,
  layoutPending: false,
  layoutPushing: false,
});

let session = newSession(null);

/** The servers as the user has arranged them, those in folders included. */
export const serversInRailOrder = (
  servers: readonly Server[],
  items = railLayoutStore.getState().items,
): Server[] =>
  buildRailEntries(items, servers).flatMap((entry) =>
    entry.kind === 'server' ? [entry.server] : entry.servers,
  );

/** The one way for changes that the user makes. */
export function setRailItems(items: readonly RailLayoutItem[]): void {
  if (JSON.stringify(items) === JSON.stringify(railLayoutStore.getState().items)) return;
  railLayoutStore.setState({ items });
  if (session.layoutUserId === null) return;
  writeLocal(localKey(session.layoutUserId), items);
  session.layoutPending = true;
  schedulePushLayout(session);
}

export function setFolderOpen(folderId: Id, open: boolean): void {
  const { [folderId]: _, ...others } = railLayoutStore.getState().open;
  const next = open ? { ...others, [folderId]: true as const } : others;
  railLayoutStore.setState({ open: next });
  writeLocal(OPEN_KEY, next);
}

function schedulePushLayout(owner: LayoutSession, delay = LAYOUT_PUSH_DELAY_MS): void {
  clearTimeout(owner.layoutPushTimer);
  owner.layoutPushTimer = setTimeout(() => void saveServerLayout(owner), delay);
}

async function saveServerLayout(owner: LayoutSession): Promise<void> {
  if (owner.layoutPushing || owner.layoutSyncOff) return;
  owner.layoutPushing = true;
  owner.layoutPending = false;
  let delay = LAYOUT_PUSH_DELAY_MS;
  try {
    const saved = await restApi.putServerLayout([...railLayoutStore.getState().items]);
    if (owner !== session) return;
    railLayoutStore.setState(
      owner.layoutPending ? { rev: saved.rev } : { items: saved.items, rev: saved.rev },
    );
  } catch (error) {
    if (owner !== session) return;
    if (isMissingFeature(error)) {
      owner.layoutSyncOff = true;
    } else if (error instanceof ApiError && error.status === 429) {
      owner.layoutPending = true;
      delay = LAYOUT_RETRY_MS;
    } else {
      toast.error(translate('Sunucu düzeni kaydedilemedi'), { description: apiErrorText(error, '') });
    }
  }
  owner.layoutPushing = false;
  if (owner.layoutPending) schedulePushLayout(owner, delay);
}

/** The layout that comes with every new connection; null from a server that keeps none. */
export function applyServerLayout(layout: RailLayout | null | undefined, userId: Id): void {
  if (userId !== session.layoutUserId) startSession(userId);
  session.layoutSyncOff = !layout;
  if (!layout) {
    const items = readLocal(localKey(userId));
    if (Array.isArray(items)) railLayoutStore.setState({ items: items.filter(isRailItem) });
  } else {
    takeOver(layout);
  }
}

/** A change made on another device. */
export function applyServerLayoutUpdate(layout: RailLayout): void {
  if (layout.rev > railLayoutStore.getState().rev) takeOver(layout);
}

function takeOver({ rev, ...layout }: RailLayout): void {
  if (session.layoutPending || session.layoutPushing) return;
  const items = layout.items.filter(isRailItem);
  railLayoutStore.setState({ items, rev });
  if (session.layoutUserId !== null) writeLocal(localKey(session.layoutUserId), items);
}

function startSession(userId: Id | null): void {
  clearTimeout(session.layoutPushTimer);
  session = newSession(userId);
  railLayoutStore.setState({ items: [], rev: 0 });
}

const resetServerLayout = (): void => startSession(null);

emptyOnSignOut(resetServerLayout);
gateway.onFrame('ready', ({ server_layout, user }) => applyServerLayout(server_layout, user.id));
gateway.onFrame('server_layout_update', applyServerLayoutUpdate);

function readOpenFolders(): Record<Id, true> {
  const stored = readLocal(OPEN_KEY);
  return isPlainObject(stored) ? (stored as Record<Id, true>) : {};
}

/** Another version of the program may have written the rest. */
const isRailItem = (item: unknown): item is RailLayoutItem =>
  isPlainObject(item) && (item.kind === 'server' || (item.kind === 'folder' && Array.isArray(item.servers)));
