/**
 * What the page may ask of the desktop program: the object `window.korva`. In a browser tab it is absent, so
 * every use is optional: `window.korva?.setBadge(…)`.
 *
 * Three kinds of members: those that return nothing are fire-and-forget; those that return a promise are
 * answered by the host and reject when it refuses; those named `on…` subscribe a callback and return the
 * function that ends just that subscription.
 */
import type { Language } from '../domain/records.ts';

export interface KorvaBridge {
  /** "win32", "darwin", "linux"… */
  readonly platform: string;
  /** Delivers the links that open Korva, and once the one that the program was started with. */
  onDeepLink(listener: (link: string) => void): Unsubscribe;

  // The window
  minimize(): void;
  showWindow(): void;
  /** Flashes the taskbar button, or bounces the dock icon once. */
  attention(): void;
  setBadge(badge: BadgeUpdate): void;
  toggleMaximize(): void;
  close(): void;
  isMaximized(): Promise<boolean>;
  /** 1 is normal size; kept between 0.67 and 1.5. */
  setZoom(factor: number): void;

  // Preferences of the program itself
  appPrefs(): Promise<PrefsView>;
  setAppPrefs(patch: PrefsPatch): Promise<PrefsView>;
  setSpellcheck(on: boolean): void;
  /** The language of tray, menus and dialogs. */
  setLanguage(language: Language): void;
  relaunch(): void;
  onMaximized(listener: (maximized: boolean) => void): Unsubscribe;

  // Sharing screens and windows
  screenSources(): Promise<ScreenSource[]>;
  /** Says what the next `getDisplayMedia` call gets; without it that call is refused. */
  selectScreen(share: ShareSelection): void;
  /** Follows a shared game window. Gives what is followed, or null when it belongs to no known game. */
  gameShareFollow(sourceId: string): Promise<string | null>;
  gameShareStop(): void;
  /** After the shared window ended: the window to go on with. May take 90 s. */
  gameShareNow(): Promise<GameShareTarget | null>;
  /** The id of the window to share for a game. */
  gameShareSource(game: string): Promise<string | null>;
  onGameShareSwitch(listener: (target: GameShareTarget) => void): Unsubscribe;
  screenAudioSupported(): Promise<boolean>;
  cameraAccess(): Promise<CameraAccessResult>;

  // Updates
  appVersion(): Promise<string>;
  updateStatus(): Promise<UpdateStatus>;
  checkForUpdate(): Promise<UpdateStatus>;
  installUpdate(): void;

  /** Opens the save dialog for an http or https address. */
  download(url: string, filename: string): void;
  popoutPin(identity: string, pinned: boolean): void;
  popoutPinned(identity: string): Promise<boolean>;
  /** While true, no update installs itself. */
  setBusy(busy: boolean): void;
  onUpdateStatus(listener: (status: UpdateStatus) => void): Unsubscribe;

  // The sound of one application
  appAudioAvailable(): Promise<boolean>;
  /** The sound itself arrives as a window message with `APP_AUDIO_MESSAGE` as data and a port. */
  startAppAudio(sourceId: string): Promise<boolean>;
  stopAppAudio(): void;

  // Diagnostics
  diagLog(lines: string[]): void;
  openDiagFolder(): Promise<unknown>;

  // Voice and presence
  setVoiceState(state: DesktopVoiceState): void;
  onIdle(listener: (idle: boolean) => void): Unsubscribe;
  /** Whole seconds since the user last did anything: keys, mouse, game controller, speaking. */
  idleSeconds(): Promise<number>;
  markActive(): void;
  setListeningScan(on: boolean): void;
  currentListening(): Promise<ListeningRecord | null>;
  onListening(listener: (listening: ListeningRecord | null) => void): Unsubscribe;

  // The overlay over games
  setOverlay(state: OverlayState): void;
  overlayDisplays(): Promise<OverlayDisplay[]>;
  onOverlayDisplaysChanged(listener: () => void): Unsubscribe;

  // Games that run
  setActivityScan(on: boolean, icons?: boolean): void;
  currentActivity(): Promise<ActivityRecord | null>;
  windowedProcesses(): Promise<WindowedProcess[]>;
  setCustomGames(games: GamesConfig): void;
  onActivity(listener: (activity: ActivityRecord | null) => void): Unsubscribe;

  // Hotkeys that work while another program has the focus
  globalPttSupported(): Promise<boolean>;
  setHotkeys(config: HotkeyConfig): Promise<HotkeyBindResult>;
  /** Frees all hotkeys while the user records a new one. */
  pauseHotkeys(on: boolean): void;
  onHotkeyHold(listener: (action: string, down: boolean) => void): Unsubscribe;
  onHotkeyAction(listener: (action: string) => void): Unsubscribe;
  /** From the tray menu. */
  onVoiceAction(listener: (action: VoiceAction) => void): Unsubscribe;
}

/** The only member of `window.overlay`, which the overlay's own page gets instead of `korva`. */
export interface OverlayBridge {
  onState(listener: (state: OverlayState) => void): void;
}

declare global {
  interface Window {
    korva?: KorvaBridge;
    overlay?: OverlayBridge;
  }
}

export type Unsubscribe = () => void;

/** The data of the window message that brings the port with an application's sound. */
export const APP_AUDIO_MESSAGE = 'korva-appaudio';

export type VoiceAction = 'toggle-mute' | 'toggle-deafen' | 'disconnect';

export interface DesktopVoiceState {
  muted: boolean;
  deafened: boolean;
  connected: boolean;
  /** Background blur runs on the user's camera. */
  blur: boolean;
  /** The user shares a screen or a window. */
  sharing: boolean;
}

export interface BadgeUpdate {
  count: number;
  /** Unread messages without a count. */
  dot: boolean;
  /** The badge in words, for screen readers and the tray. */
  label: string;
  /** A 32 by 32 PNG as a data address, for the Windows taskbar. */
  overlay: string | null;
}

/** What the user can switch; `hardwareAcceleration` counts from the next start. */
export interface DesktopPrefs {
  closeToTray: boolean;
  startMinimized: boolean;
  minimizeToTray: boolean;
  hardwareAcceleration: boolean;
  language: Language;
}

export interface PrefsView extends DesktopPrefs {
  /** Whether this run uses hardware acceleration. */
  hardwareAccelerationActive: boolean;
  openAtLogin: boolean;
  loginSupported: boolean;
}

export type PrefsPatch = Partial<DesktopPrefs & { openAtLogin: boolean }>;

export interface ScreenSource {
  /** Begins "screen:" or "window:". */
  id: string;
  name: string;
  kind: 'screen' | 'window';
  /** PNG data addresses. */
  thumbnail: string | null;
  icon: string | null;
}

export interface ShareSelection {
  id: string;
  /** Share the system's sound as well. */
  audio: boolean;
}

export interface GameShareTarget {
  /** A window source id. */
  id: string;
  kind: 'game' | 'client';
}

interface CameraAccessResult {
  granted: boolean;
  platform: string;
}

export type UpdateStatus =
  | { state: 'idle' }
  /** This installation doesn't update itself. */
  | { state: 'never' }
  | { state: 'downloading'; version: string; percent: number }
  | { state: 'ready'; version: string }
  | { state: 'installing'; version: string }
  /** A newer version that the user has to download by hand. */
  | { state: 'manual'; version: string }
  | { state: 'error'; message: string };

export interface ActivityRecord {
  name: string;
  started_at: string;
  /** The user hid this game. */
  hidden?: true;
  /** A PNG in Base64. */
  icon_data?: string;
}

export interface WindowedProcess {
  exe: string;
  title: string;
}

export interface GamesConfig {
  custom: { exe: string; name: string }[];
  /** File names or titles. */
  hidden: string[];
}

export interface ListeningRecord {
  app: string;
  title: string;
  artist: string;
  album: string | null;
  /** The cover in Base64, empty when there is none, and its content type. */
  thumb: string;
  thumb_type: string;
  started_at: string;
}

export interface HotkeyConfig {
  inVoice?: boolean;
  /** Action to the key code, or "Mouse3" to "Mouse5", that is held down. */
  hold?: Record<string, string>;
  /** Action to an accelerator such as "CommandOrControl+Shift+M", or "Mouse3" to "Mouse5". */
  press?: Record<string, string>;
}

export interface HotkeyBindResult {
  /** Hold keys work outside the window. */
  holdGlobal: boolean;
  status: Record<string, 'ok' | 'taken'>;
}

export interface OverlayState {
  visible: boolean;
  /** Top or bottom, then left or right. */
  corner: 'tl' | 'tr' | 'bl' | 'br';
  onlySpeaking: boolean;
  look?: { opacity: number; size: 'sm' | 'md' | 'lg'; avatars: boolean };
  /** "primary" or the id of an `OverlayDisplay`. */
  display: string;
  members: OverlayMember[];
}

export interface OverlayMember {
  id: string;
  name: string;
  avatar: string | null;
  color: string;
  initials: string;
  speaking: boolean;
  muted: boolean;
  deafened: boolean;
}

export interface OverlayDisplay {
  id: string;
  label: string;
  /** Physical pixels. */
  width: number;
  height: number;
  primary: boolean;
}
