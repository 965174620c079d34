/** The menus over a watched stream. */
import { Camera, PictureInPicture2, SlidersHorizontal } from 'lucide-react';
import type { Id } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { type PopMode, voiceFacade, voiceSessionStore, type WatchQuality } from '../../core/voice/index.ts';
import { Menu, type MenuItemRecord, useAnchor } from '../../shell/kit/index.ts';
import { WATCH_QUALITY_LABELS } from '../constants.ts';
import { toggleStreamPopout } from '../popouts/toggle-popout.ts';
import { type StreamCam, streamCamStore } from '../stage-layout.ts';
import { ViewerChromeButton } from './ViewerChromeButton.tsx';

/**
 * For the menus whose entries carry a description; the camera menu has bare labels and takes less.
 */
const WIDTH = 290;
const CAMERA_WIDTH = 240;

/**
 * The labels are translated once, when the module loads, and not again at each drawing. The order
 * here is the order in the menu.
 */
const CAMERA_LAYOUTS: readonly { layout: StreamCam['layout']; label: string }[] = [
  { layout: 'corner', label: translate('Köşede küçük pencere') },
  { layout: 'side', label: translate('Yan yana') },
  { layout: 'hidden', label: translate('Gizle') },
];

/** Where the streamer's camera shows. */
export function StreamCameraMenu() {
  // Taken without a selector, so the menu is drawn again for whatever changes in this store.
  const { layout, swapped, set } = streamCamStore();
  const { anchor, toggle, close } = useAnchor();
  // The places exclude each other and use "selected", while the swap below is a switch of its own
  // and uses "checked".
  const items: MenuItemRecord[] = [
    { kind: 'label', label: translate('Kamera') },
    ...CAMERA_LAYOUTS.map((one) => ({
      label: one.label,
      selected: one.layout === layout,
      // Hands over the layout alone; whether the pictures are swapped stays as it was.
      onSelect: () => set({ layout: one.layout }),
    })),
    { kind: 'separator' },
    {
      label: translate('Kamera büyük, yayın küçük'),
      checked: swapped,
      disabled: layout === 'hidden',
      // Turns round the value of this drawing. With the camera hidden the entry is disabled, but
      // the stored choice remains and holds again once the camera shows.
      onSelect: () => set({ swapped: !swapped }),
    },
  ];
  // The anchor is also the open state: null means closed. The button always gets a boolean, never
  // undefined, because that is what makes it announce a menu.
  return (
    <>
      <ViewerChromeButton label={translate('Kamera düzeni')} expanded={anchor !== null} onClick={toggle}>
        <Camera size={18} aria-hidden />
      </ViewerChromeButton>
      {anchor && <Menu anchor={anchor} align="end" width={CAMERA_WIDTH} items={items} onClose={close} />}
    </>
  );
}

/**
 * The order here is the order in the menu. The names come from WATCH_QUALITY_LABELS, so a new
 * quality needs an entry there too.
 */
const QUALITIES: readonly { quality: WatchQuality; description: string }[] = [
  {
    quality: 'auto',
    description: translate('Bağlantın daralınca kalite kendiliğinden düşer, takılmaz.'),
  },
  { quality: 'high', description: translate('Her zaman yayıncının gönderdiği en yüksek kalite.') },
  {
    quality: 'low',
    description: translate('En düşük katman (360p): mobil veri ya da zayıf internet için.'),
  },
];

/** In what quality the watched streams are received. */
export function StreamQualityMenu() {
  // Each selector picks a single value, so other changes of the session, such as who speaks, don't
  // draw the menu again.
  const current = voiceSessionStore((session) => session.watchQuality);
  const hasLayers = voiceSessionStore((session) => session.watchLayers);
  const { anchor, toggle, close } = useAnchor();
  // Without layers "auto" stays open to choice while "high" and "low" are disabled. The mark
  // follows the session all the same, so a quality chosen earlier can be both marked and disabled.
  const items: MenuItemRecord[] = [
    { kind: 'label', label: translate('Yayın kalitesi') },
    ...QUALITIES.map(({ quality, description }) => ({
      label: WATCH_QUALITY_LABELS[quality],
      description,
      selected: quality === current,
      disabled: quality !== 'auto' && !hasLayers,
      // Nothing is kept here: the mark moves when the session's watchQuality does.
      onSelect: () => voiceFacade.setWatchQuality(quality),
    })),
  ];
  // The list is built anew at each drawing, so adding to it doesn't pile up notes.
  if (!hasLayers) {
    items.push({
      kind: 'custom',
      render: () => (
        <p className="stream-note">
          {translate(
            'Bu yayında tek kalite var. Yayıncı "Zayıf bağlantılar için düşük kalite katmanı"nı açarsa seçim etkili olur.',
          )}
        </p>
      ),
    });
  }
  // The button names the quality in use, as in "Kalite: Otomatik", so its accessible name changes
  // with the choice. Whoever looks it up by name must reckon with that.
  return (
    <>
      <ViewerChromeButton
        label={translate('Kalite: {quality}', { quality: WATCH_QUALITY_LABELS[current] })}
        expanded={anchor !== null}
        onClick={toggle}
      >
        <SlidersHorizontal size={18} aria-hidden />
      </ViewerChromeButton>
      {anchor && <Menu anchor={anchor} align="end" width={WIDTH} items={items} onClose={close} />}
    </>
  );
}

/** Shows the stream outside the page. */
export function PopoutMenu({ identity }: { identity: Id }) {
  const { anchor, toggle, close } = useAnchor();
  // Full screen is left first and waited for, and the stream moves out only then. If leaving
  // fails, the error is dropped and the stream is moved nevertheless.
  const pop = async (mode: PopMode) => {
    // What is full screen would go on covering everything.
    if (document.fullscreenElement) await document.exitFullscreen().catch(() => {});
    await toggleStreamPopout(identity, mode);
  };
  // The entries are made while the menu is open, so whether the browser offers picture-in-picture
  // is asked at that moment.
  return (
    <>
      <ViewerChromeButton
        label={translate('Ayrı pencerede izle')}
        expanded={anchor !== null}
        onClick={toggle}
      >
        <PictureInPicture2 size={18} aria-hidden />
      </ViewerChromeButton>
      {anchor && (
        <Menu
          anchor={anchor}
          align="end"
          width={WIDTH}
          onClose={close}
          items={[
            { kind: 'label', label: translate('Ayrı pencerede izle') },
            {
              label: translate('Ayrı pencere'),
              description: translate(
                'Büyük, taşınabilir pencere; istersen üstte sabitle. Ses ve kalite denetimiyle',
              ),
              onSelect: () => void pop('window'),
            },
            {
              label: translate('Görüntü içinde görüntü'),
              description: document.pictureInPictureEnabled
                ? translate('Sistemin kendi penceresi; yalnızca görüntü')
                : translate('Bu sürümde kullanılamıyor'),
              disabled: !document.pictureInPictureEnabled,
              // Where the browser has no picture-in-picture the entry stays visible but disabled,
              // and its description says so instead of promising a window.
              onSelect: () => void pop('pip'),
            },
          ]}
        />
      )}
    </>
  );
}
