/*
 * Checks the cropper from its arithmetic up to the whole dialog in a real browser. The first tests
 * call the view, pointer and file functions directly with numbers that can be worked out by hand.
 * The later ones render the dialog through `show`, wait until its picture is decoded, and then act
 * on it by button, key and wheel. One of them signs up at a running server and reads the uploaded
 * picture back. Before each test the window size and the motion preference are set again, as one
 * test narrows the window.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { serverUrl, signUp } from '../../../../tests/pages.ts';
import { apiConfig } from '../../core/api/index.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { ToastHost } from '../kit/index.ts';
import '../theme/theme.css';
import { clampView, cropSourceRect, DEFAULT_VIEW, resetView, turnView, zoomAbout } from './crop-view.ts';
import { type CropResult, type ImageCropperProps } from './index.ts';
import { isAnimatedFile } from './is-animated-file.ts';
import { LazyImageCropper } from './use-picture-chooser.tsx';
import { cropperPointerMove } from './use-crop-pointers.ts';

const photo = { w: 4000, h: 3000 };

// Each row gives a picture, a view, an aspect and the expected sx, sy, sw and sh. For the banner
// one frame height is 1920 / 2.5 = 768 pixels, which leaves (1080 - 768) / 2 = 156 above it. In
// the last row zoom 9 is held at 4, so the frame takes 3000 / 4 = 750 pixels.
test.each([
  ['a photo as a circle', photo, DEFAULT_VIEW, 1, [500, 0, 3000, 3000]],
  ['a wide picture as a banner', { w: 1920, h: 1080 }, DEFAULT_VIEW, 2.5, [0, 156, 1920, 768]],
  ['a portrait on its side', { w: 1080, h: 1920 }, { ...DEFAULT_VIEW, rot: 90 }, 2.5, [156, 0, 768, 1920]],
  // Its right edge at the frame's right edge; turned around, that is the picture's left.
  ['moved to the edge', photo, { ...DEFAULT_VIEW, x: -9 }, 1, [1000, 0, 3000, 3000]],
  ['upside down', photo, { ...DEFAULT_VIEW, x: -9, rot: 180 }, 1, [0, 0, 3000, 3000]],
  ['zoomed in beyond the end', photo, { ...DEFAULT_VIEW, z: 9, y: 9 }, 1, [1625, 0, 750, 750]],
])('%s', (_, image, view, aspect, expected) => {
  // Clamped first, because the rows use offsets such as 9 that lie far outside what a picture
  // allows. For the photo at zoom 1, x = -9 becomes -1/6, which is 500 of its pixels.
  const { sx, sy, sw, sh } = cropSourceRect(image, clampView(view, image, aspect), aspect);
  expect([sx, sy, sw, sh]).toEqual(expected);
});

test('turning keeps what is in the middle, and resetting turns the short way', () => {
  const view = { z: 2, x: 0.5, y: -0.25, rot: 0 };
  const centre = (v: typeof view) => {
    const { sx, sy, sw, sh } = cropSourceRect(photo, v, 1);
    return [sx + sw / 2, sy + sh / 2];
  };
  // Both come to (1250, 1875). At zoom 2 a frame height is 1500 pixels, so x = 0.5 puts the middle
  // 750 to the left of 2000, and y = -0.25 puts it 375 below 1500.
  expect(centre(turnView(view))).toEqual(centre(view));
  // Rounded to whole turns, 90 is nearest to 0, while 270 and 450 are both nearest to 360.
  expect([90, 270, 360, 450].map((rot) => resetView({ ...view, rot }).rot)).toEqual([0, 360, 360, 360]);
});

test('two fingers zoom around their middle; a third does nothing', () => {
  const centre = { x: 100, y: 100 };
  const [a, b, c] = [
    { x: 50, y: 100 },
    { x: 150, y: 100 },
    { x: 0, y: 0 },
  ];
  const apart = cropperPointerMove(DEFAULT_VIEW, [a, b], [{ x: 0, y: 100 }, b], centre, 100);
  // The middle went left by 25 px, and the fingers are half as far apart again.
  expect(apart).toMatchObject({ z: 1.5, x: expect.closeTo(-0.25), y: 0 });
  // Only the third finger has moved, so the middle and the distance of the first two are
  // unchanged.
  expect(cropperPointerMove(DEFAULT_VIEW, [a, b, c], [a, b, centre], centre, 100)).toEqual(DEFAULT_VIEW);
  expect(zoomAbout(DEFAULT_VIEW, 2, 0.5, 0)).toMatchObject({ z: 2, x: -0.5 });
});

/**
 * A chunk of a WebP file: four letters, the size in four bytes, then the content as zeros. Odd
 * sizes get one byte of padding, so the `ICCP` of 7 takes up 8; the reader has to skip that byte
 * too, or it would miss the `ANIM` after it.
 */
const chunk = (name: string, size: number) => [
  ...new TextEncoder().encode(name),
  ...new Uint8Array(new Uint32Array([size]).buffer),
  ...new Uint8Array(size + (size % 2)),
];
/**
 * The first 12 bytes stand where the file header goes. They can be zeros because `isAnimatedFile`
 * steps over them unread.
 */
const webp = (...chunks: number[][]) =>
  new File([new Uint8Array([...new Uint8Array(12), ...chunks.flat()])], 'a.webp', { type: 'image/webp' });

// The GIF and the photo are empty, since their type alone decides. The cut-off WebP ends at byte
// 30, just where the next chunk would begin, so the loop stops without an answer and the result is
// false.
test.each([
  ['a GIF', new File([], 'a.gif', { type: 'image/gif' }), true],
  ['a photo', new File([], 'a.jpg', { type: 'image/jpeg' }), false],
  ['a WebP with frames', webp(chunk('VP8X', 10), chunk('ICCP', 7), chunk('ANIM', 6)), true],
  ['a still WebP', webp(chunk('VP8 ', 10), chunk('ANIM', 6)), false],
  ['a cut-off WebP', webp(chunk('VP8X', 10)), false],
])('%s moves: %s', async (_, file, expected) => expect(await isAnimatedFile(file)).toBe(expected));

/** Red on the left, blue on the right. */
async function picture(width: number, height: number): Promise<File> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d')!;
  context.fillStyle = 'red';
  context.fillRect(0, 0, width, height);
  context.fillStyle = 'blue';
  context.fillRect(width / 2, 0, width, height);
  return new File([await canvas.convertToBlob()], 'a.png', { type: 'image/png' });
}

beforeEach(async () => {
  await page.viewport(1024, 800);
  prefsStore.getState().set({ reduceMotion: true });
});

afterEach(() => {
  cleanup();
  prefsStore.getState().set({ reduceMotion: false });
});

const show = (props: Partial<ImageCropperProps> & { file: File }) =>
  render(
    <>
      <LazyImageCropper shape="circle" maxSize={512} name="Ali" onClose={() => {}} {...props} />
      <ToastHost />
    </>,
  );
const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name });
/**
 * The apply button is disabled until there is an image, which makes it the sign that decoding is
 * done.
 */
const whenDecoded = () => expect.poll(() => button('Uygula').disabled).toBe(false);

test('what is applied is what the frame shows, turned and no larger than asked', async () => {
  const onCrop = vi.fn<(result: CropResult) => Promise<void>>(async () => {});
  const file = await picture(1200, 600);
  show({ file, onCrop });
  await whenDecoded();
  // Reset at once: there is nothing to take back yet.
  expect(button('Sıfırla').disabled).toBe(true);
  // On its side the picture is 600 wide and 1200 high, so the frame takes 600 by 600 pixels and
  // has room to move only up and down.
  await userEvent.click(button('90° döndür'));
  const stage = screen.getByRole('group', { name: 'Profil resmi kırpma alanı' });
  stage.focus();
  await userEvent.keyboard('{ArrowUp}');
  await userEvent.click(button('Uygula'));
  // Cropping goes on after the click has returned, so the call has to be waited for.
  await expect.poll(() => onCrop).toHaveBeenCalledOnce();

  const { canvas, rect, rotate, animated, ...rest } = onCrop.mock.lastCall![0];
  expect({ rotate, animated, width: canvas.width, file: rest.file }).toEqual({
    rotate: 90,
    animated: false,
    width: 512,
    file,
  });
  // Up moves the picture up, so the frame shows more of what is now below: the right side.
  expect(rect).toMatchObject({ y: 0, width: 600, height: 600 });
  // Unmoved, the cut would begin at (1200 - 600) / 2 = 300.
  expect(rect.x).toBeGreaterThan(300);
  // A clockwise quarter turn brings the left side to the top, so a point near the upper edge is
  // red.
  const { data } = canvas.getContext('2d')!.getImageData(256, 10, 1, 1);
  expect([...data]).toEqual([255, 0, 0, 255]);
});

test('a server icon is uploaded, and a failure leaves the dialog as it was', async () => {
  apiConfig.baseUrl = serverUrl;
  // Without a token the upload fails, which is the failure that this test needs.
  apiConfig.token = null;
  const onApply = vi.fn();
  show({ file: await picture(300, 300), shape: 'squircle', maxSize: 256, onApply });
  await whenDecoded();
  await userEvent.click(button('Uygula'));
  await screen.findByText('Resim yüklenemedi.');
  expect(onApply).not.toHaveBeenCalled();

  apiConfig.token = (await signUp()).token;
  // The second click works on the same dialog, with no new file chosen.
  await userEvent.click(button('Uygula'));
  await expect.poll(() => onApply).toHaveBeenCalledOnce();
  const { width } = await createImageBitmap(
    await (await fetch(`${serverUrl}/api/art/${onApply.mock.lastCall![0]}`)).blob(),
  );
  // The cut is 300 pixels wide and is scaled by 256 / 300.
  expect(width).toBe(256);
  apiConfig.token = null;
});

test('a file that is no picture closes the dialog with a word', async () => {
  const onClose = vi.fn();
  // The type claims a PNG, so it is the decoding that fails and not a check of the type.
  show({ file: new File(['merhaba'], 'a.png', { type: 'image/png' }), onClose });
  await screen.findByText('Bu resim açılamadı.');
  expect(onClose).toHaveBeenCalledOnce();
});

test('the wheel zooms, whether it counts lines or pixels', async () => {
  show({ file: await picture(600, 600), onCrop: () => {} });
  await whenDecoded();
  const stage = screen.getByRole('group', { name: 'Profil resmi kırpma alanı' });
  const zoom = () => Number(screen.getByRole<HTMLInputElement>('slider').value);
  // Ten lines count as 330 px, and 330 * 0.002 = 0.66 is the exponent, so the zoom goes to about
  // 1.93. The same 330 in pixels then takes it back to 1.
  fireEvent.wheel(stage, { deltaY: -10, deltaMode: WheelEvent.DOM_DELTA_LINE });
  await expect.poll(zoom).toBeCloseTo(Math.exp(0.66), 1);
  fireEvent.wheel(stage, { deltaY: 330 });
  await expect.poll(zoom).toBeCloseTo(1, 1);
  // Resetting is disabled in the default view, so there has to be a change first.
  await userEvent.click(button('Yakınlaştır'));
  await userEvent.click(button('Sıfırla'));
  await expect.poll(zoom).toBe(1);
});

test('the stage gets narrower with the window', async () => {
  show({ file: await picture(600, 600), onCrop: () => {} });
  await whenDecoded();
  await page.viewport(360, 640);
  const stage = screen.getByRole('group', { name: 'Profil resmi kırpma alanı' });
  await expect.poll(() => stage.getBoundingClientRect().right).toBeLessThan(360);
});
