/**
 * Do-not-disturb that comes and goes by itself, with quiet hours and games. It never touches what the user chose:
 * it only begins from online or idle, and only ends what it began.
 */
import { restApi } from '../api/index.ts';
import { gateway } from '../gateway/index.ts';
import {
  asAutoFrom,
  type AutoFrom,
  clearAutoFrom,
  focusStore,
  setAutoFrom,
  setDetectedGame,
} from '../notices/focus-store.ts';
import { loadCustomSounds } from '../notices/index.ts';
import { notifyStore } from '../notices/notify-store.ts';
import { scheduleQuietCheck, shouldAutoDnd } from '../notices/quiet.ts';
import { ClientStore } from '../store/index.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { type OwnStatus, setMyStatus } from './my-status.ts';

/** A change of its own is under way, or will be tried again. */
let isBusy = false;
/** The last switch to do-not-disturb didn't last; it isn't tried again until its reason has ended. */
let isRefused = false;
/** My presence is known: the server has said `ready` on the connection that is open. */
let isReady = false;

function evaluateAutoDnd(): void {
  const { me, gatewayStatus, myPresence } = ClientStore.getState();
  if (isBusy || !isReady || !me || gatewayStatus !== 'open') return;
  const { autoFrom, gameKnown } = focusStore.getState();
  const { status } = myPresence;
  // Changed by hand, maybe on another device: nothing is left to restore.
  if (autoFrom && status !== 'dnd') return clearAutoFrom();

  const isWanted = shouldAutoDnd();
  if (!isWanted) isRefused = false;
  if (isWanted && !isRefused && !autoFrom && (status === 'online' || status === 'idle')) {
    setAutoFrom(status);
    change('dnd', () => {
      isRefused = ClientStore.getState().myPresence.status !== 'dnd';
    });
  } else if (!isWanted && autoFrom && gameKnown) {
    clearAutoFrom();
    change(autoFrom, () => {
      if (ClientStore.getState().myPresence.status === 'dnd') endLater(autoFrom);
    });
  }
}

const RETRY_MS = 15_000;
let retryTimer: ReturnType<typeof setTimeout> | undefined;

/** A computer that wakes up after the quiet hours has no network yet: it must not stay silent all day. */
function endLater(autoFrom: AutoFrom): void {
  setAutoFrom(autoFrom);
  isBusy = true;
  retryTimer = setTimeout(() => {
    isBusy = false;
    evaluateAutoDnd();
  }, RETRY_MS);
}

function change(status: OwnStatus, settled?: () => void): void {
  isBusy = true;
  void setMyStatus({ status }).then(() => {
    isBusy = false;
    settled?.();
    evaluateAutoDnd();
  });
}

/** Nobody will be here to end it. Called while the server still listens to this session. */
export function endAutoDndForSignOut(): void {
  const { autoFrom } = focusStore.getState();
  if (autoFrom) restApi.setStatus({ status: autoFrom }).catch(() => {});
}

/** Begins and ends do-not-disturb with quiet hours and games. Returns what ends all of it. */
export function setupPresenceAuto(): () => void {
  // Where nobody looks for games, it is known that there is none.
  if (!window.korva) setDetectedGame(null);
  void loadCustomSounds();
  scheduleQuietCheck();
  // The timers of a hidden page may have been late.
  document.addEventListener('visibilitychange', scheduleQuietCheck);
  const ends = [
    () => document.removeEventListener('visibilitychange', scheduleQuietCheck),
    notifyStore.subscribe((now, before) => {
      const quietFrom = asAutoFrom(now.quietFrom);
      // Another device has begun it, and may not be there at the end.
      if (quietFrom && now.quietFrom !== before.quietFrom && !focusStore.getState().autoFrom) {
        setAutoFrom(quietFrom);
        evaluateAutoDnd();
      }
      if (now.quiet !== before.quiet) scheduleQuietCheck();
      if (now.quiet !== before.quiet || now.gameMode !== before.gameMode) evaluateAutoDnd();
    }),
    // Not `autoFrom`: that is this file's own.
    focusStore.subscribe((now, before) => {
      if (now.autoFrom === before.autoFrom) evaluateAutoDnd();
    }),
    gateway.onFrame('ready', () => {
      isReady = true;
      // After the store has taken my presence from the same frame.
      queueMicrotask(evaluateAutoDnd);
    }),
    emptyOnSignOut(() => {
      clearTimeout(retryTimer);
      isBusy = isRefused = false;
      clearAutoFrom();
    }),
    ClientStore.subscribe((now, before) => {
      if (!now.me || now.gatewayStatus !== 'open') isReady = false;
      else if (now.me !== before.me || now.myPresence.status !== before.myPresence.status) evaluateAutoDnd();
    }),
  ];
  return () => ends.forEach((end) => end());
}
