/*
 * Offers a server's channels of one kind, led by an entry for none. The channels and categories
 * come from the client's store and are put in order here; the rest of the props go straight to the
 * select.
 */
import { useMemo } from 'react';
import type { Category, Channel, Id } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { Select } from '../../shell/kit/index.ts';

interface Props {
  serverId: Id;
  kind: 'text' | 'voice';
  /** Empty for none. */
  value: Id | '';
  onChange(value: Id | ''): void;
  label: string;
}

/**
 * One shared array, because a new `[]` from the selectors would be another reference at each
 * reading and have the options built anew.
 */
const NONE: never[] = [];

/** One of a server's channels, or none. */
export function ChannelSelect({ serverId, kind, ...select }: Props) {
  const channels = ClientStore(({ details }) => details[serverId]?.channels ?? NONE);
  const categories = ClientStore(({ details }) => details[serverId]?.categories ?? NONE);
  const { value } = select;
  const options = useMemo(() => {
    const all = [{ value: '', label: translate('Kapalı') }, ...channelsOfKind(channels, categories, kind)];
    // Others may have chosen a channel that I don't see.
    if (!all.some((option) => option.value === value)) {
      // Without this entry the select would hold a value that none of its options has. The empty
      // value never gets here, as the first entry matches it.
      all.push({ value, label: translate('Göremediğin bir kanal') });
    }
    return all;
  }, [channels, categories, kind, value]);
  return <Select {...select} options={options} />;
}

/** In the order of the channel list. */
function channelsOfKind(channels: readonly Channel[], categories: readonly Category[], kind: Props['kind']) {
  const positions = new Map(categories.map(({ id, position }) => [id, position]));
  // Adding 1 keeps the category at position 0 apart from the channels without a category, which
  // get 0 and come first. Thus a loose channel at position 3 stands before one at position 0 in
  // the first category.
  const groupOf = ({ category_id }: Channel) => (category_id ? (positions.get(category_id) ?? 0) + 1 : 0);
  return channels
    .filter((channel) => channel.kind === kind)
    .toSorted((a, b) => groupOf(a) - groupOf(b) || a.position - b.position)
    .map(({ id, name }) => ({ value: id, label: kind === 'text' ? `# ${name}` : name }));
}
