/**
 * Streams that are shown outside the main window: in windows of their own, or picture in picture. The voice
 * subject opens them; here they are kept in step with the session.
 */
import type { Id } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { voiceFacade } from './voice-facade.ts';
import { type VideoTrack, voiceSessionStore } from './voice-session-store.ts';

/** The smallest window, and the one that the browser gives when it allows no other. */
export const POPOUT_WIDTH = 480;
export const POPOUT_HEIGHT = 270;

/** The open windows by streamer. */
export const popoutStore = createStore<{ windows: Record<Id, Window> }>(() => ({ windows: {} }));
/** For picture in picture: the hidden elements that play the streams, and what each of them plays. */
export const popoutVideos = new Map<Id, HTMLVideoElement>();
const popoutTracks = new Map<Id, VideoTrack>();

/** The browser's window that stays on top, where there is one. */
export const pictureInPictureApi = (
  window as {
    documentPictureInPicture?: { requestWindow(size: { width: number; height: number }): Promise<Window> };
  }
).documentPictureInPicture;

/** Follows a streamer who changed the source. */
export function attachPopoutTrack(streamerId: Id, track: VideoTrack | undefined): void {
  const video = popoutVideos.get(streamerId);
  const before = popoutTracks.get(streamerId);
  if (!video || before === track) return;
  before?.detach(video);
  track?.attach(video);
  if (track) popoutTracks.set(streamerId, track);
  else popoutTracks.delete(streamerId);
}

/** Forgets the element and gives it back, playing nothing. */
export function detachPopoutVideo(streamerId: Id): HTMLVideoElement | undefined {
  attachPopoutTrack(streamerId, undefined);
  const video = popoutVideos.get(streamerId);
  popoutVideos.delete(streamerId);
  return video;
}

/**
 * This window went away, or picture in picture ended for this element. If the user did it, the stream returns to the
 * page. If the page did, it has forgotten the two before, and may show the stream elsewhere by now.
 */
export function onPopoutClosed(streamerId: Id, closed: Window | HTMLVideoElement): void {
  const shown = popoutStore.getState().windows[streamerId] ?? popoutVideos.get(streamerId);
  if (closed !== shown) return;
  forgetWindow(streamerId);
  detachPopoutVideo(streamerId)?.remove();
  if (voiceSessionStore.getState().popped[streamerId]) voiceFacade.setPopped(streamerId, null);
}

export function closePopout(streamerId: Id): void {
  const opened = popoutStore.getState().windows[streamerId];
  if (!opened && !popoutVideos.has(streamerId)) return;
  forgetWindow(streamerId);
  opened?.close();
  const video = detachPopoutVideo(streamerId);
  if (video && document.pictureInPictureElement === video) {
    document.exitPictureInPicture().catch(() => {});
  }
  video?.remove();
}

export const focusPopout = (streamerId: Id): void => popoutStore.getState().windows[streamerId]?.focus();

/** The stream ends for me, or only returns to the page. */
export const closePopoutOrUnwatch = (streamerId: Id, unwatch: boolean): void =>
  unwatch ? voiceFacade.unwatch(streamerId) : voiceFacade.setPopped(streamerId, null);

/** Keeps windows and session in step. Returns what ends it. */
export function syncPopouts(): () => void {
  const closeAll = () => {
    for (const opened of Object.values(popoutStore.getState().windows)) opened.close();
  };
  const end = voiceSessionStore.subscribe((now, before) => {
    if (now.videoTracks !== before.videoTracks) {
      for (const streamerId of popoutVideos.keys()) {
        attachPopoutTrack(streamerId, now.videoTracks[streamerId]);
      }
    }
    if (now.popped !== before.popped) {
      for (const streamerId of Object.keys(before.popped)) {
        if (!now.popped[streamerId]) closePopout(streamerId);
      }
    }
  });
  window.addEventListener('pagehide', closeAll);
  return () => {
    window.removeEventListener('pagehide', closeAll);
    end();
  };
}

function forgetWindow(streamerId: Id): void {
  const { [streamerId]: opened, ...others } = popoutStore.getState().windows;
  if (opened) popoutStore.setState({ windows: others });
}
