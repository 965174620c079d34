/** What becomes of the rights of a channel that is moved into a private category, or out of one. */
import { isPrivateChannel, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Category, Channel, PermissionOverwrite } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { channelNamePrefix } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../kit/index.ts';

const MOST_NAMES = 5;

/**
 * Without any of its own the channel takes on the category's; otherwise others than those may go on seeing it, and what
 * it took on in a private category stays.
 */
export function tellWhoSees(
  channel: Channel,
  from: Category | undefined,
  category: Category | undefined,
): void {
  const isClosing = category && isPrivateChannel(category);
  const isLeavingClosed = from && isPrivateChannel(from) && isPrivateChannel(channel);
  if (!isClosing && !isLeavingClosed) return;
  const name = channelNamePrefix(channel.kind) + channel.name;
  if (!channel.overwrites.length) {
    toast.info(translate('{name} artık özel', { name }), {
      description: translate(
        'Kategorinin izinlerini aldı: onu artık yalnızca kategoriye erişimi olanlar görür.',
      ),
    });
  } else if (textOf(channel.overwrites) !== textOf(category?.overwrites ?? [])) {
    toast.warning(translate('{name} kendi izinlerini korudu', { name }), {
      description: translate('Şu an görebilenler: {list}', { list: viewersOf(channel) }),
    });
  }
}

const textOf = (overwrites: readonly PermissionOverwrite[]): string =>
  JSON.stringify(
    overwrites
      .map(({ target_id, allow, deny }) => [target_id, allow, deny])
      .toSorted(([a], [b]) => (a! < b! ? -1 : 1)),
  );

function viewersOf(channel: Channel): string {
  if (!isPrivateChannel(channel)) return translate('herkes');
  const { roles = [], members = [] } = ClientStore.getState().details[channel.server_id] ?? {};
  const names = channel.overwrites
    .filter(({ allow }) => allow & PERMISSIONS.VIEW_CHANNEL)
    .flatMap(
      ({ target_id }) =>
        roles.find(({ id }) => id === target_id)?.name ??
        findMember(members, target_id)?.user.display_name ??
        [],
    );
  if (!names.length) return translate('yalnızca sunucu sahibi ve yöneticiler');
  const list = names.slice(0, MOST_NAMES).join(', ');
  return names.length > MOST_NAMES ? `${list}…` : list;
}
