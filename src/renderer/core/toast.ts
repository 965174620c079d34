/** Says what happened, at the bottom right. What draws it comes soon after the first screen, or with the first toast. */
import type { ReactElement, ReactNode } from 'react';
import { createStore } from './create-store.ts';
import { loadSoon } from './load-soon.ts';

interface ToastOptions {
  /** A toast with the id of a shown one takes its place. */
  id?: ToastId;
  /** In milliseconds; `Infinity` keeps it until it is dismissed. */
  duration?: number;
  description?: ReactNode;
  /** At most one way on; the toast goes when it is taken. */
  action?: { label: string; onClick(): void };
  /** An 18 px glyph, for plain toasts. */
  icon?: ReactNode;
}

type ToastId = string | number;
type ShowToast = (title: ReactNode, options?: ToastOptions) => ToastId;
type Library = typeof import('sonner');

export const toastLibrary = createStore<{ sonner?: Library }>(() => ({}));

const RETRY_MS = 3000;
const waiting: ((sonner: Library['toast']) => void)[] = [];
let isLoading = false;

async function load(): Promise<void> {
  if (isLoading) return;
  isLoading = true;
  try {
    const sonner = await import('sonner');
    toastLibrary.setState({ sonner });
    for (const tell of waiting.splice(0)) tell(sonner.toast);
  } catch {
    // Without a network. What is to be said is said when there is one.
    setTimeout(load, RETRY_MS);
  }
  isLoading = false;
}

loadSoon(load);

function tell(work: (sonner: Library['toast']) => void): void {
  const { sonner } = toastLibrary.getState();
  if (sonner) return work(sonner.toast);
  waiting.push(work);
  void load();
}

let lastId = 0;

function show<Options extends ToastOptions>(
  options: Options | undefined,
  work: (sonner: Library['toast'], options: Options & { id: ToastId }) => void,
): ToastId {
  const id = options?.id ?? `toast-${++lastId}`;
  tell((sonner) => work(sonner, { ...options!, id }));
  return id;
}

const typed =
  (type: 'info' | 'success' | 'error' | 'warning'): ShowToast =>
  (title, options) =>
    show(options, (sonner, all) => sonner[type](title, all));

export const toast = Object.assign(typed('info'), {
  info: typed('info'),
  success: typed('success'),
  error: typed('error'),
  warning: typed('warning'),
  /** Draws the whole toast itself. */
  custom: (render: (id: ToastId) => ReactElement, options?: Pick<ToastOptions, 'id' | 'duration'>): ToastId =>
    show(options, (sonner, all) => sonner.custom(render, { ...all, className: 'own-look' })),
  /** Without an id: all of them. */
  dismiss: (id?: ToastId): void => tell((sonner) => void sonner.dismiss(id)),
});
