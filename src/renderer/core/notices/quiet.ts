/** When the page keeps quiet: in quiet hours, while a game runs, while I share my screen. */
import { voiceSessionStore } from '../voice/voice-session-store.ts';
import { focusStore, isGameModeActive } from './focus-store.ts';
import { notifyStore, type QuietHours } from './notify-store.ts';

/** What is held back now: the sound of messages, and notices outside the window. */
export function quietState(): { sound: boolean; desktop: boolean } {
  const { gameMode, hideWhileSharing } = notifyStore.getState();
  const focus = focusStore.getState();
  const inGame = isGameModeActive(focus, gameMode);
  const isHiding = hideWhileSharing && voiceSessionStore.getState().sharing !== null;
  return {
    sound: focus.quietNow || inGame,
    desktop: focus.quietNow || (inGame && gameMode === 'dnd') || isHiding,
  };
}

/** Whether my status shall be do-not-disturb for now. */
export function shouldAutoDnd(): boolean {
  const { gameMode, quiet } = notifyStore.getState();
  const focus = focusStore.getState();
  return (gameMode === 'dnd' && isGameModeActive(focus, gameMode)) || (focus.quietNow && quiet.dnd);
}

/** By the local clock. Hours that go past midnight belong to the day on which they began. */
export function inQuietHours({ enabled, days, start, end }: QuietHours, now: Date): boolean {
  if (!enabled) return false;
  const minute = now.getHours() * 60 + now.getMinutes();
  const today = days.includes(now.getDay());
  const yesterday = days.includes((now.getDay() + 6) % 7);
  if (start === end) return today;
  if (start < end) return today && start <= minute && minute < end;
  return (today && minute >= start) || (yesterday && minute < end);
}

let checkTimer: ReturnType<typeof setTimeout> | undefined;

/** Looks now, and again at every full minute while there are quiet hours. */
export function scheduleQuietCheck(): void {
  clearTimeout(checkTimer);
  const now = new Date();
  const { quiet } = notifyStore.getState();
  const quietNow = inQuietHours(quiet, now);
  if (quietNow !== focusStore.getState().quietNow) focusStore.setState({ quietNow });
  if (!quiet.enabled) return;
  const toNextMinute = 60_000 - (now.getTime() % 60_000);
  checkTimer = setTimeout(scheduleQuietCheck, toNextMinute + 50);
}
