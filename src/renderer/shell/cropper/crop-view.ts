/** How a picture lies in its frame. Lengths are in heights of the frame, so they hold for every size it is drawn at. */

export interface CropView {
  /** 1 just fills the frame. */
  z: number;
  /** From the frame's centre to the picture's, to the right and down. */
  x: number;
  y: number;
  /** Clockwise in degrees; always a multiple of 90, and it may pass 360. */
  rot: number;
}

export interface Size {
  w: number;
  h: number;
}

interface SourceRect {
  sx: number;
  sy: number;
  sw: number;
  sh: number;
  /** The size after turning. */
  ow: number;
  oh: number;
}

export const MAX_ZOOM = 4;
export const DEFAULT_VIEW: Readonly<CropView> = { z: 1, x: 0, y: 0, rot: 0 };

export const quarterTurns = (rot: number): number => ((Math.round(rot / 90) % 4) + 4) % 4;

const rotatedSize = ({ w, h }: Size, rot: number): Size =>
  quarterTurns(rot) % 2 ? { w: h, h: w } : { w, h };

/** How many pixels of the picture one height of the frame takes at zoom 1. */
export function coverScale(image: Size, rot: number, aspect: number): number {
  const { w, h } = rotatedSize(image, rot);
  return Math.min(w / aspect, h);
}

/** The nearest view in which the picture covers the whole frame. */
export function clampView(view: CropView, image: Size, aspect: number): CropView {
  const z = clamp(view.z, 1, MAX_ZOOM);
  const { w, h } = rotatedSize(image, view.rot);
  const scale = z / coverScale(image, view.rot, aspect);
  const dx = Math.max(0, w * scale - aspect) / 2;
  const dy = Math.max(0, h * scale - 1) / 2;
  return { ...view, z, x: clamp(view.x, -dx, dx), y: clamp(view.y, -dy, dy) };
}

/** What is under this point of the frame stays there. */
export function zoomAbout(view: CropView, zoom: number, px = 0, py = 0): CropView {
  const z = clamp(zoom, 1, MAX_ZOOM);
  const m = z / view.z;
  return { ...view, z, x: px - (px - view.x) * m, y: py - (py - view.y) * m };
}

/** A quarter turn clockwise around what is in the middle of the frame. */
export const turnView = ({ z, x, y, rot }: CropView): CropView => ({ z, x: -y, y: x, rot: rot + 90 });

/** The default view at the nearest whole turn, so that the picture turns back the short way. */
export const resetView = ({ rot }: CropView): CropView => ({
  ...DEFAULT_VIEW,
  rot: Math.round(rot / 360) * 360,
});

export const isDefaultView = ({ z, x, y, rot }: CropView): boolean =>
  z === 1 && x === 0 && y === 0 && rot % 360 === 0;

/** What the frame shows, in pixels of the picture before it is turned. */
export function cropSourceRect(image: Size, view: CropView, aspect: number): SourceRect {
  const perHeight = coverScale(image, view.rot, aspect) / view.z;
  const isOnSide = quarterTurns(view.rot) % 2 === 1;
  const [width, height] = isOnSide ? [perHeight, perHeight * aspect] : [perHeight * aspect, perHeight];
  const sw = clamp(Math.round(width), 1, image.w);
  const sh = clamp(Math.round(height), 1, image.h);

  const angle = (-view.rot * Math.PI) / 180;
  const [cos, sin] = [Math.round(Math.cos(angle)), Math.round(Math.sin(angle))];
  const [dx, dy] = [-view.x * perHeight, -view.y * perHeight];
  const centreX = image.w / 2 + dx * cos - dy * sin;
  const centreY = image.h / 2 + dx * sin + dy * cos;
  return {
    sx: clamp(Math.round(centreX - sw / 2), 0, image.w - sw),
    sy: clamp(Math.round(centreY - sh / 2), 0, image.h - sh),
    sw,
    sh,
    ow: isOnSide ? sh : sw,
    oh: isOnSide ? sw : sh,
  };
}

const clamp = (value: number, least: number, most: number): number => Math.max(least, Math.min(most, value));
