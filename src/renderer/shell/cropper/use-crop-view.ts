import { useEffect, useRef, useState } from 'react';
import { prefersReducedMotion } from '../kit/index.ts';
import { type CropImage, type Placement, placementOf } from './crop-image.ts';
import { clampView, type CropView, DEFAULT_VIEW } from './crop-view.ts';

type Step = (view: CropView) => CropView;

const TURN_MS = 240;
const easeOutQuart = (t: number): number => 1 - (1 - t) ** 4;

export interface CropViewControl {
  view: CropView;
  /** What to draw: on its way to `view` while it moves there. */
  placement: Placement | undefined;
  /** At once. */
  change(step: Step): void;
  /** Visibly, for steps that would otherwise leave the eye behind. */
  moveTo(step: Step): void;
  /** Ends a movement where it was going. */
  settle(): void;
}

/** The view of a picture. Whatever is asked for, the picture covers its frame; without a picture nothing happens. */
export function useCropView(image: CropImage | undefined, aspect: number): CropViewControl {
  const [view, setView] = useState<CropView>(DEFAULT_VIEW);
  const [moving, setMoving] = useState<Placement>();
  const frame = useRef(0);
  useEffect(() => () => cancelAnimationFrame(frame.current), []);

  const placement = moving ?? (image && placementOf(view, image, aspect));

  const settle = () => {
    cancelAnimationFrame(frame.current);
    setMoving(undefined);
  };
  const change = (step: Step) => {
    if (!image) return;
    settle();
    setView((before) => clampView(step(before), image, aspect));
  };
  const moveTo = (step: Step) => {
    change(step);
    if (!image || !placement || prefersReducedMotion()) return;
    const target = placementOf(clampView(step(view), image, aspect), image, aspect);
    const start = performance.now();
    const draw = (now: number) => {
      const share = Math.min(1, Math.max(0, now - start) / TURN_MS);
      setMoving(share < 1 ? between(placement, target, easeOutQuart(share)) : undefined);
      if (share < 1) frame.current = requestAnimationFrame(draw);
    };
    draw(start);
  };

  return { view, placement, change, moveTo, settle };
}

function between(from: Placement, to: Placement, share: number): Placement {
  const mix = (field: keyof Placement) => from[field] + (to[field] - from[field]) * share;
  return { x: mix('x'), y: mix('y'), rot: mix('rot'), scale: mix('scale') };
}
