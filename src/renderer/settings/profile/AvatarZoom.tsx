/*
 * Shows a user's picture enlarged, in a dialog drawn straight into the document body. The backdrop
 * and the close button come at once, but the picture waits until usePictureSize has a number; then
 * a layout effect animates it in, out of the clicked avatar if its rectangle was passed. Closing
 * goes through close, which plays an animation and only then calls onClose, so the owner must keep
 * the component mounted until that call.
 */
import { Download, ExternalLink, X } from 'lucide-react';
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import type { User } from '../../../domain/records.ts';
import { artUrl } from '../../core/api/index.ts';
import { saveFile } from '../../core/save-file.ts';
import { translate } from '../../core/translate.ts';
import {
  containedEvents,
  prefersReducedMotion,
  toast,
  Tooltip,
  UserHandle,
  ZLayer,
} from '../../shell/kit/index.ts';
import { useModalKeys, useModalReturn } from '../../shell/kit/modal-focus.ts';
import './profiles.css';

/** Over the small cards. */
const LEVEL = 85;
const LONGEST_WAIT_MS = 160;
/**
 * Used while naturalWidth is 0, after a failed load or one slower than the wait. In a window of
 * 1280 by 800 it gives the smallest of 512, 560, 600 and 1184, so 512.
 */
const UNKNOWN_WIDTH = 512;
const ZOOM_EASING = 'cubic-bezier(0.32, 0.72, 0, 1)';
const FADE_EASING = 'cubic-bezier(0.23, 1, 0.32, 1)';

/**
 * The user must have an avatar: the address is built from it without a check.
 */
interface AvatarZoomProps {
  user: User;
  /** Where it grows from. */
  from?: DOMRect;
  onClose(): void;
}

/** Somebody's picture, alone and over everything. */
export function AvatarZoom({ user, from, onClose }: AvatarZoomProps) {
  const name = user.display_name;
  const label = translate('{name} profil resmi', { name });
  const address = artUrl(user.avatar!);
  const layer = useRef<HTMLDivElement>(null);
  const picture = useRef<HTMLDivElement>(null);
  // Read once on opening, so that entering and closing agree even if the system setting changes in
  // between.
  const [isStill] = useState(prefersReducedMotion);
  const size = usePictureSize(address);
  // A ref and not state, because a second click or Escape during the closing animation must see it
  // at once.
  const isClosing = useRef(false);

  const close = () => {
    if (isClosing.current) return;
    isClosing.current = true;
    if (isStill) return onClose();
    // Filling forwards holds the layer at opacity 0 until it is unmounted; without it the dialog
    // could flash up again at the end.
    const timing = { duration: 140, easing: FADE_EASING, fill: 'forwards' } as const;
    picture.current?.animate({ scale: 0.96 }, timing);
    void layer.current!.animate({ opacity: 0 }, timing).finished.then(onClose);
  };
  useModalKeys(layer, true, close);
  useModalReturn(layer, true);
  // The close button is the first button in the layer and is there before the picture, so focus
  // has a place to go from the first frame.
  useLayoutEffect(() => layer.current!.querySelector('button')!.focus({ preventScroll: true }), []);

  // An effect event reads the latest from without depending on it, so a new rectangle from the
  // parent doesn't replay the opening.
  const enter = useEffectEvent(() => {
    const element = picture.current!;
    // Without a rectangle, or with one of width 0, the picture fades in while growing slightly.
    // Reduced motion leaves only the fade.
    if (from?.width && !isStill) {
      element.animate(growingFrom(from, element.getBoundingClientRect()), {
        duration: 300,
        easing: ZOOM_EASING,
      });
    } else {
      element.animate(
        { opacity: [0, 1], ...(!isStill && { scale: [0.96, 1] }) },
        { duration: 200, easing: FADE_EASING },
      );
    }
  });
  // Measures and starts the animation before the browser paints, so the picture isn't seen at its
  // final place for a frame.
  useLayoutEffect(() => {
    if (size) enter();
  }, [size]);

  return createPortal(
    <ZLayer z={LEVEL}>
      <div
        ref={layer}
        role="dialog"
        aria-modal
        aria-label={label}
        className="avatar-zoom"
        style={{ zIndex: LEVEL }}
        {...containedEvents}
      >
        <div aria-hidden className="backdrop" onClick={close} />
        <Tooltip label={translate('Kapat (Esc)')} side="bottom">
          <button
            type="button"
            aria-label={translate('Kapat')}
            className="kit-icon-button profile-disc"
            onClick={close}
          >
            <X size={18} aria-hidden />
          </button>
        </Tooltip>
        {size && (
          <div className="content" style={{ width: size }}>
            <div ref={picture} className="picture" style={{ height: size, background: user.avatar_color }}>
              <img src={address} alt={label} draggable={false} />
            </div>
            <footer>
              <strong>{name}</strong>
              <UserHandle user={user} />
              <div>
                <a href={address} target="_blank" rel="noreferrer" className="kit-button secondary small">
                  <ExternalLink size={16} aria-hidden />
                  {translate('Tarayıcıda aç')}
                </a>
                <button
                  type="button"
                  className="kit-button secondary small"
                  onClick={() => void download(user)}
                >
                  <Download size={16} aria-hidden />
                  {translate('İndir')}
                </button>
              </div>
            </footer>
          </div>
        )}
      </div>
    </ZLayer>,
    document.body,
  );
}

/** Undefined for a moment, while the picture is loading. */
function usePictureSize(address: string): number | undefined {
  const [size, setSize] = useState<number>();
  useEffect(() => {
    const image = new Image();
    // Load, error and timer all end here, and the first one wins: a picture that arrives after the
    // wait doesn't change the size any more.
    const settle = () =>
      setSize(
        (known) =>
          known ?? avatarZoomSize(image.naturalWidth || UNKNOWN_WIDTH, window.innerWidth, window.innerHeight),
      );
    const timer = setTimeout(settle, LONGEST_WAIT_MS);
    image.onload = image.onerror = settle;
    image.src = address;
    // Keeps a late load from setting a size after unmounting or for an earlier address.
    return () => {
      clearTimeout(timer);
      image.onload = image.onerror = null;
    };
  }, [address]);
  return size;
}

/** Small pictures are enlarged a little, large ones end where the window does. */
export const avatarZoomSize = (width: number, windowWidth: number, windowHeight: number): number =>
  Math.round(Math.max(160, Math.min(Math.max(320, width), 560, windowHeight - 200, windowWidth - 96)));

/** Round at first, as it was there. */
function growingFrom(from: DOMRect, to: DOMRect): Keyframe[] {
  // Measured between centres, as scaling works around the centre by default. An avatar of 80
  // centred at 100, 100 and a picture of 320 centred at 640, 400 give a shift of -540 and -300 and
  // a scale of 0.25.
  const x = from.left + from.width / 2 - (to.left + to.width / 2);
  const y = from.top + from.height / 2 - (to.top + to.height / 2);
  // The empty last keyframe means the element's own style, so the animation ends where the layout
  // put it.
  return [{ translate: `${x}px ${y}px`, scale: from.width / to.width, borderRadius: '50%' }, {}];
}

async function download({ avatar, username }: User): Promise<void> {
  try {
    const response = await fetch(artUrl(avatar!));
    // fetch also resolves for a 404, so the status has to be thrown to reach the catch and its
    // toast.
    if (!response.ok) throw new Error(String(response.status));
    const file = await response.blob();
    // The file ending comes from the type of the answer: image/webp gives webp, image/jpeg becomes
    // jpg, and a type that isn't an image falls back to png.
    const kind = /^image\/(\w+)/.exec(file.type)?.[1] ?? 'png';
    const name = translate('{name}-profil', { name: username });
    saveFile(file, `${name}.${kind === 'jpeg' ? 'jpg' : kind}`);
  } catch {
    toast.error(translate('Resim indirilemedi'));
  }
}
