/** Which screens and dialogs are open. Everything starts closed; whoever wants one shown asks here. */
import type { ReactNode } from 'react';
import type { Id, User } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { emptyOnSignOut } from './sign-out.ts';

/** A question before something that matters happens. */
export interface ConfirmRequest {
  title: string;
  body?: ReactNode;
  /** The confirming button's text: "Ayrıl", "Sil". */
  action: string;
  /** What it says while it runs: "Siliniyor…". */
  underWay?: string;
  danger?: boolean;
  /** What the confirmation does. When it fails, the dialog says so and stays open. */
  run(): Promise<unknown>;
}

export interface ModerationRequest {
  kind: 'kick' | 'ban' | 'timeout' | 'nick';
  serverId: Id;
  user: User;
}

/** A message search and its filters; what isn't given doesn't filter. */
export interface SearchRequest {
  scope: { kind: 'server' | 'channel'; id: Id };
  q: string;
  author?: Id;
  has?: 'file' | 'image' | 'link';
  pinned?: boolean;
  /** Local days as "2025-01-31"; `until` is the first day left out. */
  from?: string;
  until?: string;
  /** Only messages that mention me. */
  mentions?: boolean;
  /** The oldest first. */
  oldest?: boolean;
}

interface UiFields {
  /** The open page of the settings. */
  settings: string | null;
  showMembers: boolean;
  sharePicker: boolean;
  /** The open share picker changes the source of the running share. */
  sharePickerSwitch: boolean;
  serverSettings: { serverId: Id; tab: string } | null;
  channelSettings: { channelId: Id; tab: string } | null;
  botDirectory: boolean;
  confirm: ConfirmRequest | null;
  moderate: ModerationRequest | null;
  /** The invite code of the open join dialog. */
  joinCode: string | null;
  /** For the sign-in screen, from a link in a mail. */
  resetToken: string | null;
  /** The server whose notification dialog is open. */
  notifyServer: Id | null;
  /** A tab that the friends page shall change to. */
  friendsTab: string | null;
  search: SearchRequest | null;
  switcher: boolean;
  shortcuts: boolean;
  onboarding: boolean;
}

interface UiState extends UiFields {
  openSettings(page?: string): void;
  closeSettings(): void;
  openServerSettings(serverId: Id, tab?: string): void;
  closeServerSettings(): void;
  openChannelSettings(channelId: Id, tab?: string): void;
  closeChannelSettings(): void;
  openBotDirectory(open: boolean): void;
  ask(request: ConfirmRequest): void;
  closeConfirm(): void;
  openModerate(request: ModerationRequest): void;
  closeModerate(): void;
  openJoin(code: string | null): void;
  openReset(token: string | null): void;
  openNotify(serverId: Id | null): void;
  openFriends(tab: string | null): void;
  openSearch(request: SearchRequest): void;
  closeSearch(): void;
  /** Without an argument the other way round. */
  toggleSwitcher(open?: boolean): void;
  toggleMembers(): void;
  openShortcuts(open: boolean): void;
  openOnboarding(open: boolean): void;
  openSharePicker(mode?: 'switch'): void;
  closeSharePicker(): void;
}

const CLOSED: UiFields = {
  settings: null,
  showMembers: true,
  sharePicker: false,
  sharePickerSwitch: false,
  serverSettings: null,
  channelSettings: null,
  botDirectory: false,
  confirm: null,
  moderate: null,
  joinCode: null,
  resetToken: null,
  notifyServer: null,
  friendsTab: null,
  search: null,
  switcher: false,
  shortcuts: false,
  onboarding: false,
};

export const uiStore = createStore<UiState>((set) => ({
  ...CLOSED,
  openSettings: (page = 'voice') => set({ settings: page }),
  closeSettings: () => set({ settings: null }),
  openServerSettings: (serverId, tab = 'general') => set({ serverSettings: { serverId, tab } }),
  closeServerSettings: () => set({ serverSettings: null }),
  openChannelSettings: (channelId, tab = 'general') => set({ channelSettings: { channelId, tab } }),
  closeChannelSettings: () => set({ channelSettings: null }),
  openBotDirectory: (open) => set({ botDirectory: open }),
  ask: (request) => set({ confirm: request }),
  closeConfirm: () => set({ confirm: null }),
  openModerate: (request) => set({ moderate: request }),
  closeModerate: () => set({ moderate: null }),
  openJoin: (code) => set({ joinCode: code }),
  openReset: (token) => set({ resetToken: token }),
  openNotify: (serverId) => set({ notifyServer: serverId }),
  openFriends: (tab) => set({ friendsTab: tab }),
  openSearch: (request) => set({ search: request }),
  closeSearch: () => set({ search: null }),
  toggleSwitcher: (open) => set(({ switcher }) => ({ switcher: open ?? !switcher })),
  toggleMembers: () => set(({ showMembers }) => ({ showMembers: !showMembers })),
  openShortcuts: (open) => set({ shortcuts: open }),
  openOnboarding: (open) => set({ onboarding: open }),
  openSharePicker: (mode) => set({ sharePicker: true, sharePickerSwitch: mode === 'switch' }),
  closeSharePicker: () => set({ sharePicker: false }),
}));

// What is open is about the account, or hides the sign-in form. An invite may have been opened for whoever signs in
// next.
emptyOnSignOut(() => uiStore.setState(({ showMembers, joinCode }) => ({ ...CLOSED, showMembers, joinCode })));
