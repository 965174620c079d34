/** The tray's images: the mark, plain or muted, with a dot while something is unread. */
import { readFileSync } from 'node:fs';
import path from 'node:path';
import { nativeImage, type NativeImage } from 'electron';
import { machine } from '../machine.ts';

type Alert = 'none' | 'count' | 'dot';

/** The images of each set: a display's scale, and how wide the image for it is. */
const TRAY_ICONS: [scale: number, width: number][] = [
  [1, 16],
  [1.25, 20],
  [1.5, 24],
  [2, 32],
];
/** Blue, green, red: the order of the pixels. */
const DOT_RED = [92, 71, 240];
const DOT_LIGHT = [242, 238, 236];

const icons = new Map<string, NativeImage>();

export function trayIcon(isMuted: boolean, alert: Alert = 'none'): NativeImage {
  const name = `${isMuted} ${alert}`;
  const icon = icons.get(name) ?? makeIcon(isMuted, alert);
  icons.set(name, icon);
  return icon;
}

function makeIcon(isMuted: boolean, alert: Alert): NativeImage {
  const icon = nativeImage.createEmpty();
  for (const [scaleFactor, width] of TRAY_ICONS) {
    const file = path.join(machine.codeFolder, 'icons', `tray-${isMuted ? 'muted-' : ''}${width}.png`);
    const plain = readFileSync(file);
    icon.addRepresentation({
      scaleFactor,
      buffer: alert === 'none' ? plain : withDot(plain, alert === 'count' ? DOT_RED : DOT_LIGHT),
    });
  }
  return icon;
}

function withDot(png: Buffer, colour: number[]): Buffer {
  const image = nativeImage.createFromBuffer(png);
  const { width, height } = image.getSize();
  const pixels = image.toBitmap();
  paintDot(pixels, width, height, colour);
  return nativeImage.createFromBitmap(pixels, { width, height }).toPNG();
}

/**
 * Draws a dot with a clear ring around it into the top right corner. The pixels are blue, green, red, alpha, the
 * colours already multiplied by their alpha, as the framework gives them.
 */
export function paintDot(pixels: Uint8Array, width: number, height: number, colour: number[]): void {
  const radius = 0.27 * width;
  const ring = 0.09 * width;
  const centreX = width - radius - 0.02 * width;
  const centreY = radius + 0.02 * height;
  const limited = (value: number) => Math.min(1, Math.max(0, value));

  for (let at = 0; at < width * height; at++) {
    const distance = Math.hypot((at % width) + 0.5 - centreX, Math.floor(at / width) + 0.5 - centreY);
    const cleared = limited(radius + ring + 0.5 - distance);
    const covered = limited(radius + 0.5 - distance);
    [...colour, 255].forEach((value, channel) => {
      const rest = Math.round(pixels[at * 4 + channel]! * (1 - cleared));
      pixels[at * 4 + channel] = Math.round(value * covered + rest * (1 - covered));
    });
  }
}
