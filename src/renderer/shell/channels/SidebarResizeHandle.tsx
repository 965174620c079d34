/*
 * Lets the sidebar's width be changed by pointer, keyboard or double click, and renders nothing in
 * a narrow layout. The width it reports is the smaller of the stored one and the maximum for the
 * present window. Keys and the double click store a new width at once. A drag restyles the sidebar
 * through applySidebarWidth while it runs, and stores its last width when the pointer is released
 * or cancelled.
 */
import { type KeyboardEvent, type PointerEvent, useSyncExternalStore, useState } from 'react';
import { translate } from '../../core/translate.ts';
import { useNarrowLayout } from '../kit/index.ts';
import {
  clampRound,
  setSidebarWidth,
  applySidebarWidth,
  SIDEBAR_DEFAULT_WIDTH,
  SIDEBAR_MIN_WIDTH,
  sidebarMaxWidth,
  sidebarWidthStore,
} from './sidebar-width.ts';

interface HandleProps {
  /** What is resized. */
  label?: string;
}

/** Stands inside the sidebar, at its right edge. */
export const SidebarResizeSlot = (props: HandleProps) =>
  useNarrowLayout() ? null : <SidebarResizeHandle {...props} />;

function SidebarResizeHandle({ label = translate('Kanal listesinin genişliği') }: HandleProps) {
  const max = sidebarMaxWidth(useSyncExternalStore(onResize, () => window.innerWidth));
  // A narrow window lowers the reported width, not the stored one: with 400 stored and a maximum
  // of 300 this gives 300, and 400 again once the window has room.
  const width = Math.min(
    sidebarWidthStore((state) => state.width),
    max,
  );
  const [isDragging, setDragging] = useState(false);
  const commit = (next: number) => setSidebarWidth(clampRound(next, SIDEBAR_MIN_WIDTH, max));

  const onKeyDown = (event: KeyboardEvent) => {
    const step = event.shiftKey ? 32 : 8;
    // From a width of 240, ArrowRight asks for 248, or 272 with Shift; commit() then brings the
    // target into the allowed range.
    const targets: Partial<Record<string, number>> = {
      ArrowLeft: width - step,
      ArrowRight: width + step,
      Home: SIDEBAR_MIN_WIDTH,
      End: max,
      Enter: SIDEBAR_DEFAULT_WIDTH,
    };
    const next = targets[event.key];
    // Other keys keep their default action, so Tab can still leave the handle.
    if (next === undefined) return;
    event.preventDefault();
    commit(next);
  };
  const onPointerDown = (event: PointerEvent<HTMLElement>) => {
    if (event.button !== 0) return;
    event.preventDefault();
    event.currentTarget.focus();
    setDragging(true);
    // The drag starts from the width that is really on screen; the computed one stands in when
    // there is no parent element.
    const from = event.currentTarget.parentElement?.offsetWidth ?? width;
    dragWidth(event, from, max, (last) => {
      setDragging(false);
      // A mere click must not keep the width that a narrow window forces.
      if (last !== undefined) setSidebarWidth(last);
    });
  };

  return (
    <div
      role="separator"
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- a separator that can be moved is a control
      tabIndex={0}
      aria-orientation="vertical"
      aria-label={label}
      aria-valuenow={width}
      aria-valuemin={SIDEBAR_MIN_WIDTH}
      aria-valuemax={max}
      aria-valuetext={translate('{n} piksel', { n: width })}
      title={translate('Sürükle: genişlik · Çift tıkla: varsayılan')}
      className="side-resize"
      data-dragging={isDragging || undefined}
      onKeyDown={onKeyDown}
      onPointerDown={onPointerDown}
      onDoubleClick={() => commit(SIDEBAR_DEFAULT_WIDTH)}
    />
  );
}

/** Only the style follows the pointer, once in a frame; the width is kept when it is let go. */
function dragWidth(
  event: PointerEvent<HTMLElement>,
  from: number,
  max: number,
  done: (width?: number) => void,
): void {
  const { pointerId, clientX: start } = event;
  const handle: HTMLElement = event.currentTarget;
  const listening = new AbortController();
  // Stays undefined until the pointer moves, which is how done() tells a click from a drag.
  let width: number | undefined;
  let frame = 0;
  // With the capture, moves and the release reach the handle even when the pointer has left it.
  handle.setPointerCapture(pointerId);
  document.documentElement.classList.add('col-resizing');

  const end = (ended: globalThis.PointerEvent) => {
    if (ended.pointerId !== pointerId) return;
    // A frame still waiting would restyle the sidebar after the drag is over; done() hands on the
    // newest width anyway.
    cancelAnimationFrame(frame);
    listening.abort();
    document.documentElement.classList.remove('col-resizing');
    done(width);
  };
  const { signal } = listening;
  handle.addEventListener(
    'pointermove',
    (move) => {
      if (move.pointerId !== pointerId) return;
      // From 240, pressed at x = 238 and now at x = 288: 240 + 288 - 238 = 290, before clamping.
      width = clampRound(from + move.clientX - start, SIDEBAR_MIN_WIDTH, max);
      // At most one frame waits at a time. It reads the width when it runs, so several moves
      // within a frame apply just the newest.
      frame ||= requestAnimationFrame(() => {
        frame = 0;
        applySidebarWidth(width!);
      });
    },
    { signal },
  );
  handle.addEventListener('pointerup', end, { signal });
  handle.addEventListener('pointercancel', end, { signal });
}

/**
 * Stands outside the component to keep one identity; useSyncExternalStore subscribes anew whenever
 * it is given another function.
 */
function onResize(listener: () => void): () => void {
  window.addEventListener('resize', listener);
  return () => window.removeEventListener('resize', listener);
}
