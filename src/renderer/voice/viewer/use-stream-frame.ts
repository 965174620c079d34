/** What the frame around a watched stream does, in the page as in a window of its own. */
import {
  type ComponentProps,
  type FocusEvent,
  type MouseEvent,
  type PointerEvent,
  type RefObject,
  useEffect,
  useEffectEvent,
  useMemo,
  useRef,
  useState,
} from 'react';
import type { Id } from '../../../domain/records.ts';
import { audioStore } from '../../core/stores/index.ts';
import { CONTROLS_HIDE_MS } from '../constants.ts';

/** `data-controls` marks what lies over the picture and goes while nobody uses it. */
const CONTROLS = '[data-controls]';
const OPEN_MENU = '[aria-haspopup][aria-expanded="true"]';
/** What a finger touched last would stay pointed at. */
const POINTED = matchMedia('(hover: hover)').matches ? ':is(:hover, :active)' : ':active';

interface StreamFrame {
  isFullScreen: boolean;
  toggleFullScreen(): void;
  /** For the frame's element. */
  props: ComponentProps<'section'>;
}

interface StreamFrameOptions {
  streamerId: Id;
  /** My own stream makes no sound here. */
  isMe: boolean;
  /** F and M, wherever the focus is in this window. */
  hasKeys: boolean;
}

export function useStreamFrame({ streamerId, isMe, hasKeys }: StreamFrameOptions): StreamFrame {
  const frame = useRef<HTMLElement>(null);
  const { isShown, show, handlers } = useControls(frame);
  const isFullScreen = useIsFullScreen(frame);
  const toggleFullScreen = () => frame.current && toggleFullScreenOf(frame.current);
  useKeys(frame, hasKeys, {
    f: toggleFullScreen,
    m: isMe ? undefined : () => audioStore.getState().toggleStreamMute(streamerId),
    pressed: show,
  });
  return {
    isFullScreen,
    toggleFullScreen,
    props: {
      ref: frame,
      ...(!isShown && { 'data-resting': true }),
      ...handlers,
      onDoubleClick: ({ target }) => {
        if (!(target as Element).closest(CONTROLS)) toggleFullScreen();
      },
    },
  };
}

/** They show while the pointer moves or keys are pressed, and stay while one is in use. */
function useControls(frame: RefObject<HTMLElement | null>) {
  const [isShown, setShown] = useState(true);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const controls = useMemo(() => {
    const finds = (selector: string) => frame.current?.querySelector(selector) != null;
    const rest = () => {
      clearTimeout(timer.current);
      timer.current = setTimeout(() => {
        if (finds(OPEN_MENU) || finds(CONTROLS + POINTED)) rest();
        else setShown(false);
      }, CONTROLS_HIDE_MS);
    };
    const show = () => {
      setShown(true);
      rest();
    };
    let touched: Element | null = null;
    const touch = ({ pointerType, target }: PointerEvent) => {
      touched = pointerType === 'touch' ? (target as Element) : null;
      show();
    };
    /** What a finger brings back isn't pressed by it: the browser looks for what lies there only afterwards. */
    const press = (event: MouseEvent) => {
      const control = (event.target as Element).closest(CONTROLS);
      const isByHand = event.detail > 0;
      if (isByHand && touched && control && !control.contains(touched)) {
        event.preventDefault();
        event.stopPropagation();
      }
    };
    const leave = ({ pointerType }: PointerEvent) => {
      // A finger leaves with every touch.
      if (pointerType === 'touch' || finds(OPEN_MENU)) return;
      clearTimeout(timer.current);
      setShown(false);
    };
    return {
      rest,
      show,
      handlers: {
        onPointerMove: show,
        onPointerDownCapture: touch,
        onMouseDownCapture: press,
        onClickCapture: press,
        onKeyDown: show,
        onFocus: ({ target }: FocusEvent) => target.matches(':focus-visible') && show(),
        onPointerLeave: leave,
      },
    };
  }, [frame]);
  useEffect(() => {
    controls.rest();
    return () => clearTimeout(timer.current);
  }, [controls]);
  return { isShown, ...controls };
}

function useIsFullScreen(frame: RefObject<HTMLElement | null>): boolean {
  const [isFullScreen, setFullScreen] = useState(false);
  useEffect(() => {
    const { ownerDocument } = frame.current!;
    const follow = () => setFullScreen(ownerDocument.fullscreenElement === frame.current);
    ownerDocument.addEventListener('fullscreenchange', follow);
    return () => ownerDocument.removeEventListener('fullscreenchange', follow);
  }, [frame]);
  return isFullScreen;
}

interface PhonePicture extends HTMLVideoElement {
  webkitEnterFullscreen?(): void;
}

function toggleFullScreenOf(element: HTMLElement): void {
  const { ownerDocument } = element;
  if (!ownerDocument.fullscreenEnabled) {
    // On iPhones only a picture can fill the screen, and stands still afterwards.
    const picture = element.querySelector<PhonePicture>('.picture video');
    picture?.addEventListener('webkitendfullscreen', () => void picture.play(), { once: true });
    return picture?.webkitEnterFullscreen?.();
  }
  // Where it isn't allowed nothing changes.
  (ownerDocument.fullscreenElement ? ownerDocument.exitFullscreen() : element.requestFullscreen()).catch(
    () => {},
  );
}

interface StreamKeys {
  f(): void;
  m: (() => void) | undefined;
  pressed(): void;
}

function useKeys(frame: RefObject<HTMLElement | null>, hasKeys: boolean, keys: StreamKeys): void {
  const press = useEffectEvent((event: KeyboardEvent) => {
    const key = event.key.toLowerCase();
    const action = key === 'f' ? keys.f : key === 'm' ? keys.m : undefined;
    if (!action || !isMeantForStream(event)) return;
    event.preventDefault();
    action();
    keys.pressed();
  });
  useEffect(() => {
    const view = frame.current!.ownerDocument.defaultView!;
    const listen = (event: KeyboardEvent) => press(event);
    if (hasKeys) view.addEventListener('keydown', listen);
    return () => view.removeEventListener('keydown', listen);
  }, [frame, hasKeys]);
}

/** Where keys have a meaning of their own. */
const OWN_KEYS = 'input:not([type="range"]), textarea, [contenteditable="true"], [role="dialog"]';

function isMeantForStream({
  code,
  target,
  repeat,
  ctrlKey,
  altKey,
  metaKey,
  shiftKey,
}: KeyboardEvent): boolean {
  if (repeat || ctrlKey || altKey || metaKey || shiftKey) return false;
  const { pttKey, ptmKey } = audioStore.getState();
  if (code === pttKey || code === ptmKey) return false;
  const element = target as Element;
  return (
    !element.closest(OWN_KEYS) &&
    !element.ownerDocument.querySelector('[role="dialog"][aria-modal="true"], [role="menu"]')
  );
}
