import { ScrollText, Volume1 } from 'lucide-react';
import { openRules, serverExtrasStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import type { ServerMenuProps } from '../slot-types.ts';
import { Slot, useHasSlot, useOpener } from '../slots.tsx';
import { only } from './ChannelMenu.tsx';

/** The menu of a server, from the rail and from the head of its list, with what the server has besides channels. */
export function ServerMenu({ view = [], ...props }: ServerMenuProps) {
  const { id, entry_sounds: hasSounds } = props.server;
  const hasRules = serverExtrasStore((state) => Boolean(state.rules[id]));
  const canShowRules = useHasSlot('rulesGate');
  const chooseSound = useOpener('entrySound');
  const own = [
    ...only(hasRules && canShowRules, {
      label: translate('Sunucu kuralları'),
      icon: <ScrollText size={16} />,
      onSelect: () => openRules(id),
    }),
    ...only(hasSounds && chooseSound, {
      label: translate('Giriş sesim'),
      icon: <Volume1 size={16} />,
      onSelect: () => chooseSound?.(id),
    }),
  ];
  return <Slot name="serverMenu" {...props} view={[...own, ...view]} />;
}
