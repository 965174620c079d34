/*
 * Checks that pop-out windows, picture-in-picture videos and the session stay in step, and that
 * only a close by the user asks the engine to bring the stream back. The stores, the video map and
 * the engine mock are shared, so the tests depend on their order and clean up behind them.
 */
import { expect, test, vi } from 'vitest';
import {
  attachPopoutTrack,
  closePopout,
  onPopoutClosed,
  popoutStore,
  popoutVideos,
  registerVoiceEngine,
  syncPopouts,
  type VideoTrack,
  type VoiceOperations,
  voiceSessionStore,
} from './index.ts';

const setPopped = vi.fn();
registerVoiceEngine(async () => ({ setPopped }) as unknown as VoiceOperations);

/** A window that tells of its end, as real ones do. */
function openWindow(streamerId: string): Window {
  const opened = { close: () => onPopoutClosed(streamerId, opened) } as unknown as Window;
  popoutStore.setState({ windows: { [streamerId]: opened } });
  voiceSessionStore.setState({ popped: { [streamerId]: 'window' } });
  return opened;
}

test('a stream returns to the page when the user closes its window, not when the page does', async () => {
  const end = syncPopouts();
  openWindow('ayse');
  // The subscriber forgets the window before closing it, so the close event finds nothing to match
  // and setPopped isn't called.
  voiceSessionStore.setState({ popped: {} });
  expect(popoutStore.getState().windows).toEqual({});

  openWindow('ali');
  closePopout('ali');
  openWindow('veli').close();
  // The first call has to load the engine, so it arrives later. Only veli's window was closed from
  // outside.
  await vi.waitFor(() => expect(setPopped.mock.calls).toEqual([['veli', null]]));
  end();
  setPopped.mockClear();
});

test('the late end of a window leaves alone what has taken its place', () => {
  const end = syncPopouts();
  const before = openWindow('ayse');
  voiceSessionStore.setState({ popped: {} });
  const video = document.createElement('video');
  popoutVideos.set('ayse', video);
  voiceSessionStore.setState({ popped: { ayse: 'pip' } });
  onPopoutClosed('ayse', before);
  expect(popoutVideos.get('ayse')).toBe(video);
  // The engine is loaded by now, so a wrong call would already have been made here.
  expect(setPopped).not.toHaveBeenCalled();
  closePopout('ayse');
  end();
});

test('a changed source moves to the same picture', () => {
  const track = () => ({ attach: vi.fn(), detach: vi.fn() }) as unknown as VideoTrack;
  const [before, after] = [track(), track()];
  const video = document.createElement('video');
  popoutVideos.set('ayse', video);
  attachPopoutTrack('ayse', before);
  // The same track again returns early, so it isn't attached twice.
  attachPopoutTrack('ayse', before);
  expect(before.attach).toHaveBeenCalledExactlyOnceWith(video);
  attachPopoutTrack('ayse', after);
  expect(before.detach).toHaveBeenCalledWith(video);
  expect(after.attach).toHaveBeenCalledWith(video);
});
