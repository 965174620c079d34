/**
 * Sections of the interface that are loaded when they are first shown. A subject gives its late pieces to the
 * window as `lazyWithRetry(() => import(…))`, so the place where a piece is registered is the list of them.
 */
import {
  type ComponentType,
  createElement,
  type PropsWithChildren,
  type ReactNode,
  useEffect,
  useState,
} from 'react';
import { firstScreen, loadSoon, loadWhatIsNeededSoon } from './load-soon.ts';
import { reloadOnChunkError } from './missing-files.ts';

type Boundary = ComponentType<PropsWithChildren<{ onRetry(): void }>>;

let boundary: Boundary = ({ children }) => children;

/** `next` shows a section that failed to load, with a way to try again. The kit has it. */
export function setupLateSections(next: ComponentType<{ onRetry(): void; children: ReactNode }>): void {
  boundary = next as Boundary;
  window.addEventListener('vite:preloadError', ({ payload }) => reloadOnChunkError(payload));
  setTimeout(loadWhatIsNeededSoon, FIRST_SCREEN_MS);
}

/** By then the first screen stands, and nothing takes its place on the way from the server. */
const FIRST_SCREEN_MS = 1500;

const QUIET_RETRY_MS = 3000;

/**
 * A component that loads itself when it is first shown; after a failure it can be tried again. Not with React's own
 * `lazy`: that holds back what it has loaded for up to 300 ms, so that fallbacks don't flicker, and there is none.
 */
export function lazyWithRetry<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  { soon = false, isQuiet = false }: LazyOptions = {},
): ComponentType<Props> {
  let loaded: ComponentType<Props> | undefined;
  const loadAhead = async () => (loaded = await load());
  if (soon === 'now') loadAhead().catch(() => {});
  else if (soon) loadSoon(loadAhead);

  return function LazySection(props: Props) {
    const [attempt, setAttempt] = useState(0);
    const [state, setState] = useState<LoadState<Props>>({ section: loaded });
    const isWaiting = !state.section && !state.error;
    useEffect(() => {
      if (!isWaiting) return;
      let isWanted = true;
      let timer: ReturnType<typeof setTimeout> | undefined;
      (isQuiet ? firstScreen.then(load) : load()).then(
        (section) => {
          loaded = section;
          if (isWanted) setState({ section });
        },
        (error: unknown) => {
          if (!isWanted) return;
          // Nobody misses it yet, so nobody needs to hear of it.
          if (isQuiet) timer = setTimeout(() => setAttempt(attempt + 1), QUIET_RETRY_MS);
          else setState({ error });
        },
      );
      return () => {
        isWanted = false;
        clearTimeout(timer);
      };
    }, [isWaiting, attempt]);
    const retry = () => {
      setState({});
      setAttempt(attempt + 1);
    };
    return createElement(
      boundary,
      { key: attempt, onRetry: retry },
      createElement(Loaded<Props>, { ...state, props }),
    );
  };
}

interface LoadState<Props> {
  section?: ComponentType<Props>;
  error?: unknown;
}

function Loaded<Props extends object>({ section, error, props }: LoadState<Props> & { props: Props }) {
  // For the boundary around it.
  if (error) throw error;
  return section ? createElement(section, props) : null;
}

interface LazyOptions {
  /**
   * Nearly everybody uses it: it comes with `loadWhatIsNeededSoon`, and its first use isn't felt. `now`: the first
   * screen will show it.
   */
  soon?: boolean | 'now';
  /** It has nothing to show at first, and so doesn't come before the first screen stands. */
  isQuiet?: boolean;
}

/** True from the first time that the flag was: keeps a late section mounted once it was shown. */
export function useLatched(flag: boolean): boolean {
  const [wasOn, setWasOn] = useState(flag);
  if (flag && !wasOn) setWasOn(true);
  return flag || wasOn;
}
