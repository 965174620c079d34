/*
 * Shows a picture under a dimmed surround with the kept frame left clear, and turns arrow and zoom
 * keys into changes of the view. The stage measures its own width, takes its height from the
 * window, and fits the frame into both. The frame's height in pixels, `unit`, is then shared by
 * drawing, keys and pointers to go between pixels and view lengths. Keys and pointers both act
 * through `control`, and drawing reads the `placement` that it gives back.
 */
import { Film } from 'lucide-react';
import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import { translate } from '../../core/translate.ts';
import type { CropShape } from './contract.ts';
import { type CropImage, drawView } from './crop-image.ts';
import { DEFAULT_VIEW, zoomAbout } from './crop-view.ts';
import { CropCanvas } from './CropCanvas.tsx';
import { useCropPointers } from './use-crop-pointers.ts';
import type { CropViewControl } from './use-crop-view.ts';

interface CropStageProps {
  image: CropImage | undefined;
  control: CropViewControl;
  shape: CropShape;
  aspect: number;
  name: string;
  isAnimated: boolean;
  /** The id of the text that explains it. */
  describedBy: string;
}

/**
 * Taken off the width and the height as a whole, so a frame that fits keeps 24 px free on either
 * side.
 */
const MARGIN = 48;
/**
 * Screen pixels for each press of an arrow; with Shift it is 40.
 */
const KEY_STEP = 8;
const KEY_ZOOM = 1.1;
const ARROWS: Partial<Record<string, readonly [number, number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/** The picture with its frame, to be moved and zoomed by pointer, wheel and keys. */
export function CropStage({ image, control, shape, aspect, name, isAnimated, describedBy }: CropStageProps) {
  const stage = useRef<HTMLDivElement>(null);
  const { width, height } = useStageSize(stage);
  const unit = frameHeight(shape, aspect, width, height);
  const { isHeld, handlers } = useCropPointers(stage, unit, control);
  const { placement } = control;

  const draw = (context: CanvasRenderingContext2D) => {
    const [cx, cy] = [width / 2, height / 2];
    // The picture goes first, because the veil has to lie over it. Until it is decoded only the
    // frame is drawn.
    if (image && placement) drawView(context, image, placement, cx, cy, unit);
    drawFrame(context, width, height, unit * aspect, unit, cornerOf(shape, unit));
  };

  return (
    // No role says "moves a picture"; the keys that do it are told in its description.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
    <div
      ref={stage}
      role="group"
      aria-label={name}
      aria-roledescription={translate('kırpma alanı')}
      aria-describedby={describedBy}
      aria-busy={!image}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
      tabIndex={0}
      data-autofocus
      className="crop-stage"
      data-held={isHeld || undefined}
      style={{ height }}
      onKeyDown={(event) => cropperKeyDown(event, unit, control)}
      {...handlers}
    >
      {width > 0 && <CropCanvas width={width} height={height} draw={draw} />}
      {isAnimated && (
        <span className="moves">
          <Film size={14} aria-hidden />
          {translate('Hareketli')}
        </span>
      )}
    </div>
  );
}

function cropperKeyDown(event: KeyboardEvent, unit: number, { change }: CropViewControl): void {
  // Combinations such as Ctrl and + stay with the browser, which zooms the page with them.
  if (event.ctrlKey || event.metaKey || event.altKey) return;
  const arrow = ARROWS[event.key];
  if (arrow) {
    // View lengths are in heights of the frame, so pixels are divided by `unit`: in a frame of 312
    // px one press moves the picture by 8 / 312, about 0.026.
    const step = (KEY_STEP * (event.shiftKey ? 5 : 1)) / unit;
    change((view) => ({ ...view, x: view.x + arrow[0] * step, y: view.y + arrow[1] * step }));
  } else if (event.key === '+' || event.key === '=') change((view) => zoomAbout(view, view.z * KEY_ZOOM));
  else if (event.key === '-' || event.key === '_') change((view) => zoomAbout(view, view.z / KEY_ZOOM));
  else if (event.key === '0') change(() => DEFAULT_VIEW);
  else return;
  // Reached only by the keys handled above; Tab and the rest keep their usual effect.
  event.preventDefault();
}

function useStageSize(stage: { current: HTMLElement | null }) {
  // Stays 0 until the observer first reports, and the canvas isn't rendered before that.
  const [width, setWidth] = useState(0);
  const [height, setHeight] = useState(stageHeight);
  useEffect(() => {
    const observer = new ResizeObserver(([entry]) => setWidth(entry!.contentRect.width));
    observer.observe(stage.current!);
    const follow = () => setHeight(stageHeight());
    window.addEventListener('resize', follow);
    return () => {
      observer.disconnect();
      window.removeEventListener('resize', follow);
    };
  }, [stage]);
  return { width, height };
}

/** What the rest of the dialog leaves. */
const stageHeight = (): number => Math.max(200, Math.min(360, window.innerHeight - 300));

/**
 * A banner of aspect 2.5 on a stage of 700 by 360 gets min(652 / 2.5, 312) = 260.8. The lower
 * bound also holds while the width is still 0, so `unit` is positive wherever something is divided
 * by it.
 */
const frameHeight = (shape: CropShape, aspect: number, width: number, height: number): number =>
  Math.max(shape === 'banner' ? 48 : 96, Math.min((width - MARGIN) / aspect, height - MARGIN));

export const cornerOf = (shape: CropShape, height: number): number =>
  shape === 'circle' ? height / 2 : shape === 'squircle' ? height / 3 : 8;

/** Dims what won't be kept. */
function drawFrame(
  context: CanvasRenderingContext2D,
  width: number,
  height: number,
  w: number,
  h: number,
  corner: number,
): void {
  const frame = new Path2D();
  frame.roundRect((width - w) / 2, (height - h) / 2, w, h, corner);
  // A copy, so that the outer rectangle joins the fill but not the outline stroked below. By the
  // even-odd rule the frame, which lies inside both shapes, stays clear.
  const around = new Path2D(frame);
  around.rect(0, 0, width, height);
  context.fillStyle = 'rgb(10 11 13 / 66%)';
  context.fill(around, 'evenodd');
  context.strokeStyle = 'rgb(255 255 255 / 85%)';
  context.stroke(frame);
}
