/** Notices of the operating system, at most one in 2.5 seconds for each conversation. */
import type { User } from '../../../domain/records.ts';
import { translate } from '../translate.ts';
import { steadyNow } from '../server-time.ts';
import { noticeAvatarCached } from './notice-icon.ts';
import { notifyStore } from './notify-store.ts';
import { isTellingWindow } from './telling-window.ts';

const NOTICE_THROTTLE_MS = 2500;

/** A notice of the operating system. */
export interface DesktopNotice {
  /** The conversation: it has at most one notice at a time. */
  key: string;
  title: string;
  author: User;
  /** What the author is called in that server. */
  authorName?: string;
  /** The text begins with the author's name. */
  showAuthor: boolean;
  text: string;
  call?: boolean;
  onClick(): void;
  /** Asked again right before it is shown. */
  stillWanted?(): boolean;
}

interface Conversation {
  /** Notices asked for since the user last looked. */
  count: number;
  shownAt: number;
  /** The newest that waits for its turn. */
  pending?: DesktopNotice;
  timer?: ReturnType<typeof setTimeout>;
}

const pendingNotices = new Map<string, Conversation>();
const shownNotices = new Map<string, Notification>();

export function showDesktopNotice(notice: DesktopNotice): void {
  if (!isTellingWindow() || !('Notification' in window) || Notification.permission === 'denied') return;
  if (Notification.permission === 'default') {
    askAtNextClick(notice);
    return;
  }
  const { key } = notice;
  const conversation = pendingNotices.get(key) ?? { count: 0, shownAt: 0 };
  pendingNotices.set(key, conversation);
  conversation.count += 1;
  const wait = conversation.shownAt + NOTICE_THROTTLE_MS - steadyNow();
  if (wait <= 0) return void renderDesktopNotice(notice, conversation);
  conversation.pending = notice;
  conversation.timer ??= setTimeout(() => {
    const { pending } = conversation;
    conversation.timer = undefined;
    conversation.pending = undefined;
    if (pending) void renderDesktopNotice(pending, conversation);
  }, wait);
}

let isAskingAtClick = false;

/** Firefox and Safari let a page ask only somebody who has just clicked in it. */
function askAtNextClick(notice: DesktopNotice): void {
  if (isAskingAtClick) return;
  isAskingAtClick = true;
  const ask = async () => {
    if ((await askForNotices()) === 'granted') showDesktopNotice(notice);
  };
  window.addEventListener('click', ask, { once: true, capture: true });
}

/** Asks whoever hasn't decided yet. To be called on a click. */
export async function askForNotices(): Promise<NotificationPermission> {
  if (!('Notification' in window)) return 'denied';
  return Notification.requestPermission().catch(() => 'default');
}

/** The conversation has been read. */
export function closeNoticesFor(key: string): void {
  forget(key);
  shownNotices.get(key)?.close();
  shownNotices.delete(key);
}

/** The user is back at the window. What is on the screen stays until it is read. */
export const clearPendingNotices = (): void => [...pendingNotices.keys()].forEach(forget);

export const closeAllNotices = (): void =>
  [...new Set([...pendingNotices.keys(), ...shownNotices.keys()])].forEach(closeNoticesFor);

function forget(key: string): void {
  clearTimeout(pendingNotices.get(key)?.timer);
  pendingNotices.delete(key);
}

async function renderDesktopNotice(notice: DesktopNotice, conversation: Conversation): Promise<void> {
  const { key, author, onClick, stillWanted } = notice;
  const now = steadyNow();
  conversation.shownAt = now;
  // What arrives while the picture loads gets a notice of its own.
  const { count } = conversation;
  const { content } = notifyStore.getState();
  const icon = content === 'none' ? undefined : await noticeAvatarCached(author);
  // It may have been read meanwhile, or a newer one was quicker.
  if (pendingNotices.get(key) !== conversation || conversation.shownAt !== now) return;
  if (stillWanted?.() === false) return;

  const { title, body } = noticeTexts(notice, content, count);
  shownNotices.get(key)?.close();
  let popup: Notification;
  try {
    popup = new Notification(title, { body, icon, tag: key, silent: true });
  } catch {
    // Some systems offer notices and then refuse them.
    return;
  }
  shownNotices.set(key, popup);
  popup.onclose = () => {
    if (shownNotices.get(key) === popup) shownNotices.delete(key);
  };
  popup.onclick = () => {
    // First: what was open before isn't seen on the way.
    onClick();
    window.korva?.showWindow();
    window.focus();
    closeNoticesFor(key);
  };
}

/** As much as the user wants others at the screen to read. */
export function noticeTexts(
  {
    title,
    author,
    authorName = author.display_name,
    showAuthor,
    text,
    call,
  }: Omit<DesktopNotice, 'key' | 'onClick'>,
  content: 'full' | 'name' | 'none',
  count: number,
): { title: string; body: string } {
  const more = count > 1 ? ` · ${translate('{n} yeni mesaj', { n: count })}` : '';
  if (content === 'none') {
    return call
      ? { title: 'KORVA', body: translate('Gelen arama') }
      : { title: `KORVA${more}`, body: translate('Yeni mesaj') };
  }
  const onlyName = content === 'name' && !call;
  const body = onlyName
    ? showAuthor
      ? translate('{author}: yeni mesaj', { author: authorName })
      : translate('Yeni mesaj')
    : showAuthor
      ? `${authorName}: ${text}`
      : text;
  return { title: title + more, body };
}
