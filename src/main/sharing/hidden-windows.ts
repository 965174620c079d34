/** Windows that nobody wants to share: the program's own, overlays of drivers, parts of the system. */
import { BrowserWindow, type DesktopCapturerSource, type NativeImage } from 'electron';

const NAMES = [
  'NVIDIA GeForce Overlay',
  'NVIDIA Overlay',
  'AMD Radeon Software',
  'AMD DVR',
  'Steam Overlay',
  'Game Bar',
  'Xbox Game Bar',
  'Windows Input Experience',
  'Microsoft Text Input Application',
  'Program Manager',
  'Windows Shell Experience Host',
];
const HIDDEN_WINDOWS = new RegExp(`^(${NAMES.join('|')})\\b`, 'i');
/** Characters that show nothing: controls, joiners, directions. */
const INVISIBLE = /[\p{Cc}\u200b-\u200f\u2028-\u202e\u2060-\u206f\ufeff]/gu;

export function hiddenWindow({
  id,
  name,
  thumbnail,
}: Pick<DesktopCapturerSource, 'id' | 'name' | 'thumbnail'>): boolean {
  if (!id.startsWith('window:')) return false;
  const title = cleanTitle(name);
  return (
    isOwn(id) ||
    title.startsWith('KORVA') ||
    HIDDEN_WINDOWS.test(title) ||
    (/overlay/i.test(title) && blankThumb(thumbnail))
  );
}

const cleanTitle = (title: string): string =>
  title.normalize('NFKC').replace(INVISIBLE, '').replace(/\s+/g, ' ').trim();

/** By the window's handle, because a page may give its window any title. */
const isOwn = (id: string): boolean =>
  BrowserWindow.getAllWindows().some((window) => handleOf(window.getMediaSourceId()) === handleOf(id));

const handleOf = (id: string) => id.split(':')[1];

/** Nothing in it is brighter than almost black. */
function blankThumb(image: NativeImage): boolean {
  if (image.isEmpty()) return true;
  return image.toBitmap().every((value, at) => at % 4 === 3 || value <= 8);
}
