import type { VideoPlace } from '../../core/voice/index.ts';

/**
 * Judges a picture by the window that it is in. The media library would judge it by the page, which may be minimised
 * meanwhile, and stop it.
 */
export function popoutElementInfo(element: HTMLVideoElement, popout: Window): VideoPlace {
  const { document: page } = popout;
  const resized = new (popout as Window & typeof globalThis).ResizeObserver(() => place.handleResize?.());
  const follow = () => {
    place.visible = place.pictureInPicture = !page.hidden;
    place.visibilityChangedAt = Date.now();
    place.handleVisibilityChanged?.();
  };
  const place: VideoPlace = {
    element,
    width: () => element.clientWidth,
    height: () => element.clientHeight,
    visible: !page.hidden,
    pictureInPicture: !page.hidden,
    visibilityChangedAt: 0,
    observe() {
      resized.observe(element);
      page.addEventListener('visibilitychange', follow);
    },
    stopObserving() {
      resized.disconnect();
      page.removeEventListener('visibilitychange', follow);
    },
  };
  return place;
}
