/**
 * The channels between page and host, each named once: which member of `korva` uses it. Their data types
 * follow from the member's own type.
 */
import type { KorvaBridge, OverlayState } from './korva.ts';

/** Page to host, not answered. */
export const SENDS = {
  minimize: 'window:minimize',
  showWindow: 'window:show',
  attention: 'window:attention',
  setBadge: 'window:badge',
  toggleMaximize: 'window:toggle-maximize',
  close: 'window:close',
  setSpellcheck: 'spellcheck:set',
  setLanguage: 'lang:set',
  relaunch: 'app:relaunch',
  selectScreen: 'screen:select',
  gameShareStop: 'gameshare:stop',
  installUpdate: 'update:install',
  download: 'download:start',
  popoutPin: 'popout:pin',
  setBusy: 'update:busy',
  stopAppAudio: 'appaudio:stop',
  diagLog: 'diag:log',
  setVoiceState: 'voice:state',
  markActive: 'presence:active',
  setListeningScan: 'listening:enable',
  setOverlay: 'overlay:update',
  setActivityScan: 'activity:enable',
  setCustomGames: 'activity:games',
  pauseHotkeys: 'hotkeys:pause',
} as const satisfies MemberChannels;

/** Page to host, answered. */
export const REQUESTS = {
  isMaximized: 'window:is-maximized',
  appPrefs: 'prefs:get',
  setAppPrefs: 'prefs:set',
  screenSources: 'screen:sources',
  gameShareFollow: 'gameshare:follow',
  gameShareNow: 'gameshare:now',
  gameShareSource: 'gameshare:source',
  screenAudioSupported: 'screen:supports-audio',
  cameraAccess: 'media:camera-access',
  appVersion: 'app:version',
  updateStatus: 'update:status',
  checkForUpdate: 'update:check',
  popoutPinned: 'popout:pinned',
  appAudioAvailable: 'appaudio:available',
  startAppAudio: 'appaudio:start',
  openDiagFolder: 'diag:open',
  idleSeconds: 'presence:idle-seconds',
  currentListening: 'listening:current',
  overlayDisplays: 'overlay:displays',
  currentActivity: 'activity:current',
  windowedProcesses: 'activity:windows',
  globalPttSupported: 'hotkeys:supported',
  setHotkeys: 'hotkeys:set',
} as const satisfies MemberChannels;

/** Host to page. */
export const EVENTS = {
  onDeepLink: 'deeplink',
  onMaximized: 'window:maximized',
  onGameShareSwitch: 'gameshare:switch',
  onUpdateStatus: 'update:status',
  onIdle: 'presence:idle',
  onListening: 'listening:changed',
  onOverlayDisplaysChanged: 'overlay:displays-changed',
  onActivity: 'activity:changed',
  onHotkeyHold: 'hotkeys:hold',
  onHotkeyAction: 'hotkeys:action',
  onVoiceAction: 'voice:action',
} as const satisfies MemberChannels;

/** Asked by `onDeepLink` when it subscribes. */
export const PENDING_LINK = 'deeplink:pending';
/** Brings the port with an application's sound; the bridge hands it on as a window message. */
export const APP_AUDIO_PORT = 'appaudio:port';
/** Host to the overlay's page. */
export const OVERLAY_STATE = 'overlay:state';

export type SendChannel = (typeof SENDS)[keyof typeof SENDS];

/** Request channels and what the host answers. */
export type RequestAnswers = {
  [M in keyof typeof REQUESTS as (typeof REQUESTS)[M]]: Awaited<ReturnType<KorvaBridge[M]>>;
} & { [PENDING_LINK]: string | null };

/** Event channels and the data that they carry. */
export type EventData = {
  [M in keyof typeof EVENTS as (typeof EVENTS)[M]]: Parameters<Parameters<KorvaBridge[M]>[0]>;
} & { [OVERLAY_STATE]: [OverlayState] };

type MemberChannels = Partial<Record<keyof KorvaBridge, string>>;
