/** The channels of a server as they are listed, and what changes when one of them, or a category, is moved. */
import type { LayoutChange } from '../../../domain/frames.ts';
import type { Category, Channel, Id } from '../../../domain/records.ts';

export interface ChannelOrder {
  categories: readonly Category[];
  /** By category; null holds those without one. */
  lists: ReadonlyMap<Id | null, readonly Channel[]>;
}

export const NO_CHANNELS: readonly Channel[] = [];

export function channelOrder(channels: readonly Channel[], categories: readonly Category[]): ChannelOrder {
  const sorted = categories.toSorted(byPosition);
  const lists = new Map<Id | null, Channel[]>([null, ...sorted.map(({ id }) => id)].map((key) => [key, []]));
  // A channel may still name a category that was just deleted.
  for (const channel of channels.toSorted(byPosition))
    (lists.get(channel.category_id) ?? lists.get(null)!).push(channel);
  return { categories: sorted, lists };
}

/** Whoever moves a channel doesn't see all of them, so two may get the same place. The server lists them like this. */
const byPosition = (a: Placed, b: Placed) => a.position - b.position || (a.id < b.id ? -1 : 1);

type Placed = Pick<Channel, 'id' | 'position'>;

/** The category whose list holds the channel: null for none, undefined for a channel that isn't there. */
export function listOf({ lists }: ChannelOrder, channelId: Id): Id | null | undefined {
  for (const [key, list] of lists) if (list.some(({ id }) => id === channelId)) return key;
  return undefined;
}

/** Only what really changes: the server hears of nothing else. An index beyond the end appends. */
export function moveChannel(
  order: ChannelOrder,
  channelId: Id,
  categoryId: Id | null,
  index: number,
): LayoutChange {
  const source = listOf(order, channelId);
  const channel =
    source === undefined ? undefined : order.lists.get(source)?.find(({ id }) => id === channelId);
  if (source === undefined || !channel || !order.lists.has(categoryId))
    return { categories: [], channels: [] };

  const touched = new Map(
    [source, categoryId].map((key) => [key, order.lists.get(key)!.filter(({ id }) => id !== channelId)]),
  );
  touched.get(categoryId)!.splice(Math.max(0, index), 0, channel);
  const changes = [...touched].flatMap(([key, list]) =>
    list.flatMap(({ id, position, category_id }, place) =>
      position === place && (category_id ?? null) === key ? [] : [{ id, category_id: key, position: place }],
    ),
  );
  return { categories: [], channels: changes };
}

export function moveCategory({ categories }: ChannelOrder, categoryId: Id, index: number): LayoutChange {
  const moved = categories.find(({ id }) => id === categoryId);
  if (!moved) return { categories: [], channels: [] };
  const next = categories.filter((category) => category !== moved);
  next.splice(Math.max(0, index), 0, moved);
  const changes = next.flatMap(({ id, position }, place) =>
    position === place ? [] : [{ id, position: place }],
  );
  return { categories: changes, channels: [] };
}

/** What is dragged in the channel list. */
export interface ChannelDragItem {
  type: 'category' | 'channel';
  id: Id;
}

export interface ChannelDropTarget {
  /** "zone": the place for channels without a category, which has no id. */
  type: 'category' | 'channel' | 'zone';
  id: Id | null;
  where: 'before' | 'after' | 'into';
}

/** What a drop changes. */
export function resolveChannelDrop(
  order: ChannelOrder,
  item: ChannelDragItem,
  { type, id, where }: ChannelDropTarget,
): LayoutChange {
  const after = where === 'after' ? 1 : 0;
  if (item.type === 'category') {
    const others = order.categories.filter((category) => category.id !== item.id);
    const place = others.findIndex((category) => category.id === id);
    return type === 'category' && place >= 0
      ? moveCategory(order, item.id, place + after)
      : { categories: [], channels: [] };
  }
  if (type !== 'channel') return moveChannel(order, item.id, id, Infinity);
  const list = id === null ? undefined : listOf(order, id);
  if (list === undefined) return { categories: [], channels: [] };
  const others = order.lists.get(list)!.filter((channel) => channel.id !== item.id);
  return moveChannel(order, item.id, list, others.findIndex((channel) => channel.id === id) + after);
}
