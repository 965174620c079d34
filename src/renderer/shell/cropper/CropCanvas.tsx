import { useLayoutEffect, useRef } from 'react';

interface CropCanvasProps {
  /** In pixels of the page. */
  width: number;
  height: number;
  draw(context: CanvasRenderingContext2D): void;
  className?: string;
}

/** A canvas as sharp as the screen, drawn again with every change around it. */
export function CropCanvas({ width, height, draw, className }: CropCanvasProps) {
  const canvas = useRef<HTMLCanvasElement>(null);

  useLayoutEffect(() => {
    const element = canvas.current!;
    const density = window.devicePixelRatio;
    const [w, h] = [Math.round(width * density), Math.round(height * density)];
    // Setting a size empties the canvas and takes new memory, also when it is the same.
    if (element.width !== w) element.width = w;
    if (element.height !== h) element.height = h;
    const context = element.getContext('2d')!;
    context.setTransform(density, 0, 0, density, 0, 0);
    context.clearRect(0, 0, width, height);
    draw(context);
  });

  return <canvas ref={canvas} aria-hidden className={className} style={{ width, height }} />;
}
