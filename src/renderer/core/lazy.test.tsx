/*
 * Exercises late sections from the first import to the retry, together with the queue that loads
 * ahead and the decision to reload an outdated page. Loaders are mocks that fail once or settle on
 * demand, so each test controls when a section arrives. The queue, the first-screen promise and
 * the boundary are module state shared by these tests.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { Component, type ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { lazyWithRetry, setupLateSections } from './lazy.ts';
import { loadSoon, loadWhatIsNeededSoon } from './load-soon.ts';
import { shouldReloadForChunkError } from './missing-files.ts';

/**
 * It never resets `failed` itself. Trying again works because `LazySection` keys the boundary by
 * attempt, which mounts a fresh one.
 */
class Boundary extends Component<{ onRetry(): void; children: ReactNode }, { failed: boolean }> {
  override state = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });
  override render() {
    return this.state.failed ? <button onClick={this.props.onRetry}>Yeniden</button> : this.props.children;
  }
}

test('a section that failed to load is imported again when the user tries again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  setupLateSections(Boundary);
  const load = vi.fn(async () => ({ name }: { name: string }) => <p>Merhaba {name}</p>);
  // Only the first call rejects; the second falls through to the component above.
  load.mockRejectedValueOnce(new Error('offline'));
  const Section = lazyWithRetry(load);
  render(<Section name="Ayşe" />);
  fireEvent.click(await screen.findByText('Yeniden'));
  await screen.findByText('Merhaba Ayşe');
  expect(load).toHaveBeenCalledTimes(2);

  // A second mount starts with the section kept from the first, so the loader isn't called a third
  // time.
  render(<Section name="Ali" />);
  await screen.findByText('Merhaba Ali');
  expect(load).toHaveBeenCalledTimes(2);
});

const gone = new TypeError('Failed to fetch dynamically imported module: https://korva.example/assets/a.js');

test('an updated page starts again, but never twice within a minute', () => {
  sessionStorage.clear();
  const reloads = (now: number, fields = {}, error: unknown = gone) =>
    shouldReloadForChunkError(error, {
      isDesktop: false,
      isOnline: true,
      now,
      storage: sessionStorage,
      ...fields,
    });
  // These three are refused before storage is touched, so the reload at 1000 is the first one
  // remembered.
  expect(reloads(0, { isOnline: false })).toBe(false);
  expect(reloads(0, { isDesktop: true })).toBe(false);
  expect(reloads(0, {}, new Error('x is undefined'))).toBe(false);
  expect(reloads(1000)).toBe(true);
  // 31,000 − 1,000 is 30,000 ms, under the minute; at 61,000 the difference is exactly 60,000,
  // which is enough.
  expect(reloads(31_000)).toBe(false);
  expect(reloads(61_000)).toBe(true);
  expect(reloads(200_000, {}, new Error('Loading chunk quick-switcher failed.'))).toBe(true);
});

test('what was loaded ahead of need is there with the first drawing', async () => {
  const Section = lazyWithRetry(async () => () => <p>Menü</p>, { soon: true });
  await loadWhatIsNeededSoon();
  // `getByText` doesn't wait, so the section must be there in the first render.
  render(<Section />);
  expect(screen.getByText('Menü')).toBeTruthy();
});

test('what is loaded ahead of need comes file by file, and leaves the line to others', async () => {
  let arrive = (): void => {};
  const next = vi.fn(async () => {});
  loadSoon(() => new Promise((_, refuse) => (arrive = () => refuse(new Error('offline')))));
  loadSoon(next);
  const all = loadWhatIsNeededSoon();
  // `arrive` gets its real function only once the first loader runs, which is a timer task later.
  // Called sooner, it would do nothing and `all` would never settle.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(next).not.toHaveBeenCalled();
  arrive();
  await all;
  expect(next).toHaveBeenCalledOnce();
});

test('a section that shows nothing at first is asked for again without a word', async () => {
  setupLateSections(Boundary);
  const load = vi.fn(async () => () => <p>Başarım</p>);
  load.mockRejectedValueOnce(new Error('offline'));
  const Section = lazyWithRetry(load, { isQuiet: true });
  render(<Section />);
  // A quiet section doesn't call its loader until this has announced the first screen.
  await loadWhatIsNeededSoon();
  // The retry comes after 3000 ms, longer than the default wait of `findByText`.
  await screen.findByText('Başarım', undefined, { timeout: 30_000 });
  expect(screen.queryByText('Yeniden')).toBeNull();
});
