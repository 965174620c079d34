/**
 * A `korva` object for tests of the page: it records what the page asks, answers as a fresh desktop program
 * would, and lets the test raise the host's events.
 *
 *   const desktop = recordKorva();
 *   desktop.answers.idleSeconds = () => 700;
 *   desktop.raise('onIdle', true);
 *   expect(desktop.calls('setBadge')).toEqual([[{ count: 3, … }]]);
 *   desktop.remove();
 */
import { EVENTS, REQUESTS, SENDS } from './channels.ts';
import type { DesktopPrefs, KorvaBridge } from './korva.ts';

interface RecordedKorva {
  korva: KorvaBridge;
  /** The arguments of each call of a member, oldest first. */
  calls<M extends Member>(member: M): Parameters<KorvaBridge[M]>[];
  /** Replace a function here to change an answer; one that throws refuses the request. */
  answers: Answers;
  /** Calls every subscriber of an event. */
  raise<E extends keyof typeof EVENTS>(event: E, ...data: Parameters<Parameters<KorvaBridge[E]>[0]>): void;
  /** How many callbacks an event has now. */
  subscribers(event: keyof typeof EVENTS): number;
  /** Takes the object off the window again. */
  remove(): void;
}

type Member = Exclude<keyof KorvaBridge, 'platform'>;
type Request = keyof typeof REQUESTS;
type Answers = {
  [M in Request]: (
    ...args: Parameters<KorvaBridge[M]>
  ) => Awaited<ReturnType<KorvaBridge[M]>> | ReturnType<KorvaBridge[M]>;
};

/** Makes the object, and puts it on the window. */
export function recordKorva(platform = 'win32'): RecordedKorva {
  const recorded = new Map<string, unknown[][]>();
  const listeners = new Map<string, Set<(...data: unknown[]) => void>>();
  const answers = defaultAnswers(platform);

  const record = (member: string, args: unknown[]) =>
    recorded.set(member, [...(recorded.get(member) ?? []), args]);
  const subscribe = (event: string, listener: (...data: unknown[]) => void) => {
    // A wrapper, so that one callback may subscribe twice, as in the real bridge.
    const own = (...data: unknown[]) => listener(...data);
    listeners.set(event, (listeners.get(event) ?? new Set()).add(own));
    return () => void listeners.get(event)?.delete(own);
  };

  const members: Record<string, unknown> = { platform };
  for (const member of [...Object.keys(SENDS), 'setZoom']) {
    members[member] = (...args: unknown[]) => void record(member, args);
  }
  for (const member of Object.keys(REQUESTS) as Request[]) {
    members[member] = async (...args: unknown[]) => {
      record(member, args);
      return (answers[member] as (...args: unknown[]) => unknown)(...args);
    };
  }
  for (const event of Object.keys(EVENTS)) {
    members[event] = (listener: (...data: unknown[]) => void) => {
      record(event, [listener]);
      return subscribe(event, listener);
    };
  }
  const korva = members as unknown as KorvaBridge;
  window.korva = korva;

  return {
    korva,
    answers,
    calls: (member) => (recorded.get(member) ?? []) as never,
    raise: (event, ...data) => [...(listeners.get(event) ?? [])].forEach((listener) => listener(...data)),
    subscribers: (event) => listeners.get(event)?.size ?? 0,
    remove() {
      if (window.korva === korva) delete window.korva;
    },
  };
}

function defaultAnswers(platform: string): Answers {
  const windows = platform === 'win32';
  const prefs: DesktopPrefs & { openAtLogin: boolean } = {
    closeToTray: true,
    startMinimized: true,
    minimizeToTray: false,
    hardwareAcceleration: true,
    language: 'tr',
    openAtLogin: true,
  };
  const view = () => ({ ...prefs, hardwareAccelerationActive: true, loginSupported: true });
  return {
    isMaximized: () => false,
    appPrefs: view,
    setAppPrefs: (patch) => Object.assign(prefs, patch) && view(),
    screenSources: () => [],
    gameShareFollow: () => null,
    gameShareNow: () => null,
    gameShareSource: () => null,
    screenAudioSupported: () => windows,
    cameraAccess: () => ({ granted: true, platform }),
    appVersion: () => '0.1.0',
    updateStatus: () => ({ state: 'idle' }),
    checkForUpdate: () => ({ state: 'idle' }),
    popoutPinned: () => false,
    appAudioAvailable: () => windows,
    startAppAudio: () => false,
    openDiagFolder: () => '',
    idleSeconds: () => 0,
    currentListening: () => null,
    overlayDisplays: () => [{ id: '1', label: '', width: 1920, height: 1080, primary: true }],
    currentActivity: () => null,
    windowedProcesses: () => [],
    globalPttSupported: () => windows,
    setHotkeys: (config) => ({
      holdGlobal: windows,
      status: Object.fromEntries(Object.keys(config.press ?? {}).map((action) => [action, 'ok'])),
    }),
  };
}
