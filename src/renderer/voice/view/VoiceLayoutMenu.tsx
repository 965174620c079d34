/*
 * Provides the header button that opens a menu for arranging the stage and adjusting incoming
 * sound. The button holds the anchor; the menu exists only while there is one, so its store
 * subscriptions last only as long as it is open. Choices are written straight to the preferences,
 * pin and audio stores, and the menu renders again from them, which keeps the marks right in
 * entries that leave it open.
 */
import { LayoutGrid } from 'lucide-react';
import type { Id } from '../../../domain/records.ts';
import { audioStore, prefsStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { IconButton, Menu, menuOfGroups, useAnchor } from '../../shell/kit/index.ts';
import { audioProfileMenuItems } from '../audio-profile-menu-items.ts';
import { pinnedTileStore, setPinnedTile } from '../stage-layout.ts';

const WIDTH = 290;

/** How people are arranged, and how I hear them. */
export function VoiceLayoutMenu({ channelId }: { channelId: Id }) {
  const { anchor, toggle, close } = useAnchor();
  return (
    <>
      <IconButton
        label={translate('Görünüm ve ses seçenekleri')}
        tooltipSide="bottom"
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        onClick={toggle}
      >
        <LayoutGrid size={18} aria-hidden />
      </IconButton>
      {anchor && <OptionsMenu channelId={channelId} anchor={anchor} onClose={close} />}
    </>
  );
}

interface OptionsMenuProps {
  channelId: Id;
  anchor: HTMLElement;
  onClose(): void;
}

function OptionsMenu({ channelId, ...menu }: OptionsMenuProps) {
  const layout = prefsStore((prefs) => prefs.voiceLayout);
  // A pin in another channel doesn't count here.
  const isPinned = pinnedTileStore(({ channel, user }) => channel === channelId && user !== null);
  // Whatever changes there may change the profile in use.
  const { normalize, userVolumes, set } = audioStore();
  // Nobody stored, or everybody stored at 100, means there is nothing to reset; one person at 80
  // enables the entry.
  const isChanged = Object.values(userVolumes).some((percent) => percent !== 100);
  // Returns the handler for one layout. It also drops the pin, because useFocusedSpeaker puts a
  // pinned person before either layout and the choice would otherwise not show on the stage.
  const choose = (voiceLayout: typeof layout) => () => {
    prefsStore.getState().set({ voiceLayout });
    setPinnedTile(channelId, null);
  };

  // While somebody is pinned neither layout is marked as selected, and the entry to unpin appears;
  // otherwise its place holds false.
  const items = menuOfGroups(
    [
      { kind: 'label', label: translate('Düzen') },
      {
        label: translate('Izgara'),
        description: translate('Herkes eşit boyda'),
        selected: layout === 'grid' && !isPinned,
        keepOpen: true,
        onSelect: choose('grid'),
      },
      {
        label: translate('Konuşanı öne al'),
        description: translate('Konuşan kişi büyük, diğerleri altta'),
        selected: layout === 'speaker' && !isPinned,
        keepOpen: true,
        onSelect: choose('speaker'),
      },
      isPinned && {
        label: translate('Sabitlemeyi kaldır'),
        onSelect: () => setPinnedTile(channelId, null),
      },
    ],
    audioProfileMenuItems(),
    [
      { kind: 'label', label: translate('Gelen ses') },
      {
        label: translate('Konuşmacı seviyelerini dengele'),
        description: translate('Kısık konuşanı yükseltir, bağıranı yumuşatır'),
        checked: normalize,
        keepOpen: true,
        onSelect: () => set({ normalize: !normalize }),
      },
      {
        label: translate('Herkesin sesini sıfırla'),
        description: isChanged
          ? translate('Kişi başı ses düzeyleri %100’e döner')
          : translate('Herkes zaten %100'),
        disabled: !isChanged,
        // An empty map is enough: VoiceTile takes a missing entry as 100.
        onSelect: () => set({ userVolumes: {} }),
      },
    ],
  );
  return <Menu {...menu} align="end" width={WIDTH} items={items} />;
}
