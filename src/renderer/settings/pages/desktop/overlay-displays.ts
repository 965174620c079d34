import type { KorvaBridge, OverlayDisplay } from '../../../../bridge/korva.ts';
import { translate } from '../../../core/translate.ts';

/** Tells the screens now and whenever they change. Returns what ends it. */
export function watchOverlayDisplays(
  korva: KorvaBridge,
  tell: (displays: OverlayDisplay[]) => void,
): () => void {
  // An overtaken answer doesn't count.
  let latest = 0;
  const ask = () => {
    const request = ++latest;
    korva.overlayDisplays().then(
      (displays) => request === latest && tell(displays),
      () => {},
    );
  };
  const end = korva.onOverlayDisplaysChanged(ask);
  ask();
  return () => {
    latest += 1;
    end();
  };
}

/** The choices; one that isn't plugged in now is still there for when it comes back. */
export function overlayDisplayLabels(
  displays: readonly OverlayDisplay[],
  chosen: string,
): { value: string; label: string }[] {
  const options = displays.map(({ id, label, width, height, primary }, place) => {
    const name = label || translate('Ekran {n}', { n: place + 1 });
    return {
      value: id,
      label: `${name} · ${width}×${height}${primary ? ` (${translate('birincil')})` : ''}`,
    };
  });
  const isThere = chosen === 'primary' || displays.some(({ id }) => id === chosen);
  return [
    { value: 'primary', label: translate('Birincil ekran') },
    ...options,
    ...(isThere ? [] : [{ value: chosen, label: translate('Takılı olmayan ekran (birincil kullanılıyor)') }]),
  ];
}
