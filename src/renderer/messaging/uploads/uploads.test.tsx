/** Uploading to the real server: what is sent, and that only the latest attempt for a file counts. */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { prefsStore } from '../../core/stores/index.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import { leaveChat, openChat } from '../composer/chat-for-tests.ts';
import { draftStore } from '../shared/draft-store.ts';
import { isAnimated, nameAs } from './compress-photo.ts';
import { addComposerFiles } from './add-composer-files.ts';
import { runUpload } from './run-upload.ts';
import { UploadTiles } from './UploadTiles.tsx';
import { uploadsIn } from './upload-store.ts';

/**
 * The workers started here, for tests that listen to the newest one or break it.
 */
const workers: Worker[] = [];
/** Encoding begins when this lets it. */
let mayEncode = Promise.resolve();
// A real worker that gets its jobs only when `mayEncode` resolves. It has to be in place before
// the first photo, because the worker started then is kept for later ones.
window.Worker = class extends Worker {
  constructor(...options: ConstructorParameters<typeof Worker>) {
    super(...options);
    workers.push(this);
  }
  override postMessage(job: unknown) {
    // `mayEncode` is read when a job is posted, so a test replaces it before it adds its file.
    void mayEncode.then(() => super.postMessage(job));
  }
};

let channelId: string;
/**
 * Read anew at each call, since every change puts another record in the store.
 */
const first = () => uploadsIn(channelId)[0]!;
const uploaded = () => vi.waitFor(() => expect(first().attachment).toBeDefined());

/** Too large a file, and too wide a picture. */
async function photo(): Promise<File> {
  const canvas = new OffscreenCanvas(2700, 300);
  const context = canvas.getContext('2d')!;
  // 2700 by 300 pixels of four bytes are 3.24 million bytes of noise, which PNG can't shrink much.
  // So the file stays above the size from which photos are compressed.
  const pixels = context.createImageData(2700, 300);
  // `getRandomValues` takes at most 65,536 bytes a call. The last piece is shorter, as `subarray`
  // stops at the end of the data.
  for (let start = 0; start < pixels.data.length; start += 65_536) {
    crypto.getRandomValues(pixels.data.subarray(start, start + 65_536));
  }
  context.putImageData(pixels, 0, 0);
  return new File([await canvas.convertToBlob()], 'tatil.son.png', { type: 'image/png' });
}

beforeEach(async () => {
  channelId = (await openChat()).channel.id;
});

afterEach(() => {
  // A test may leave a promise here that never resolves, and the next one's photos would wait for
  // it.
  mayEncode = Promise.resolve();
  cleanup();
  leaveChat();
});

test('a large photo goes smaller, or as it is when that is wanted', async () => {
  render(<UploadTiles channelId={channelId} onButtonGone={() => {}} />);
  const file = await photo();
  addComposerFiles(channelId, [file]);
  await uploaded();
  // Both edges shrink by 2560 / 2700, so 300 becomes 284.4 and is rounded to 284.
  expect(first().attachment).toMatchObject({
    filename: 'tatil.son.webp',
    content_type: 'image/webp',
    width: 2560,
    height: 284,
  });

  const asItIs = { filename: 'tatil.son.png', size: file.size, width: 2700 };
  const original = screen.getByRole('switch', { name: 'tatil.son.png: orijinal kalitede gönder' });
  await userEvent.click(original);
  // The attachment of the attempt before can't satisfy this: `runUpload` clears it before it first
  // awaits.
  await uploaded();
  expect(first().attachment).toMatchObject(asItIs);

  // Who never wants it says so in the settings.
  prefsStore.getState().set({ compressImages: false });
  // Put back even when the test fails, since later tests need compression.
  onTestFinished(() => prefsStore.getState().set({ compressImages: true }));
  // This turns the switch off again, yet the PNG is sent: the setting alone now keeps it from
  // being compressed.
  await userEvent.click(original);
  await uploaded();
  expect(first()).toMatchObject({ original: false, attachment: asItIs });
});

test('a picture too large to be drawn is shown as a file', async () => {
  const { container } = render(<UploadTiles channelId={channelId} onButtonGone={() => {}} />);
  const square = (edge: number) => {
    const text = `<svg xmlns="http://www.w3.org/2000/svg" width="${edge}" height="${edge}"/>`;
    return new File([text], `${edge}.svg`, { type: 'image/svg+xml' });
  };
  addComposerFiles(channelId, [square(9000), square(90)]);
  const isDrawn = () => [...container.querySelectorAll('img')].map((picture) => picture.checkVisibility());
  // Both start hidden until they load. Then 90 by 90 is shown, while 9000 by 9000 stays hidden and
  // keeps its icon.
  await vi.waitFor(() => expect(isDrawn()).toEqual([false, true]));
  expect(container.querySelectorAll('.lucide-file')).toHaveLength(1);
});

test('an older attempt changes nothing, and neither does one for a file that was taken out', async () => {
  const setBusy = vi.fn();
  Object.assign(window, { korva: { setBusy } });
  let encode!: () => void;
  // Holds the first attempt in the middle of its preparation until `encode` is called.
  mayEncode = new Promise((resolve) => (encode = resolve));
  addComposerFiles(channelId, [await photo()]);
  await vi.waitUntil(() => first().preparing);
  // With `original` the second attempt needs no encoding, so it overtakes the first.
  void runUpload(channelId, first().key, true);
  await uploaded();
  // Listens before the job is let go, or the answer could be missed.
  const encoded = new Promise((resolve) => workers.at(-1)!.addEventListener('message', resolve));
  encode();
  await encoded;
  // What follows has followed by then.
  await new Promise((resolve) => setTimeout(resolve));
  expect(first().attachment).toMatchObject({ filename: 'tatil.son.png' });

  render(<UploadTiles channelId={channelId} onButtonGone={() => {}} />);
  // Large enough to be still on its way when its button is clicked, so that a running upload is
  // stopped.
  addComposerFiles(channelId, [new File([new Uint8Array(60_000_000)], 'not.txt')]);
  await vi.waitUntil(() => uploadsIn(channelId)[1]?.abort);
  // Both names are read before the first click, because a removal moves the second file to the
  // front.
  for (const { name } of [first().file, uploadsIn(channelId)[1]!.file]) {
    await userEvent.click(screen.getByRole('button', { name: `${name} dosyasını kaldır` }));
  }
  expect(draftStore.getState().uploads).toEqual({});
  // Two files came and went, but the host is told just twice: when the list began to fill and when
  // it was empty.
  expect(setBusy.mock.calls).toEqual([[true], [false]]);
  delete window.korva;
});

test('a message takes ten files', async () => {
  render(<ToastHost />);
  const files = Array.from({ length: 12 }, (_, n) => new File(['a'], `${n}.txt`));
  addComposerFiles(channelId, files);
  await screen.findByText('Yalnızca ilk 10 dosya eklendi (en çok 10).');
  // The list is full now, so this adds nothing and brings the other toast.
  addComposerFiles(channelId, files);
  await screen.findByText('Bir mesajda en çok 10 dosya olabilir.');
  expect(uploadsIn(channelId).map(({ file }) => file.name)).toEqual(
    files.slice(0, 10).map(({ name }) => name),
  );
});

test('when the worker breaks the photo goes as it is, and the next is encoded on the page', async () => {
  // Never resolves, so the job is surely unanswered when the worker breaks.
  mayEncode = new Promise(() => {});
  addComposerFiles(channelId, [await photo()]);
  await vi.waitUntil(() => first().preparing);
  // Sets off the `onerror` of the page's worker, which answers the waiting job without a picture
  // and gives the worker up.
  workers.at(-1)!.dispatchEvent(new ErrorEvent('error'));
  await uploaded();
  expect(first().attachment!.filename).toBe('tatil.son.png');
  // A worker would still be held back by `mayEncode`, so a WebP can only come from the page
  // itself.
  void runUpload(channelId, first().key);
  await uploaded();
  expect(first().attachment!.filename).toBe('tatil.son.webp');
});

const bytes = (text: string) => Uint8Array.from(text, (character) => character.charCodeAt(0));
/**
 * Puts VP8X at byte 12 and the flags at byte 20, where `isAnimated` looks. It tests the bit of
 * value 2, which 0x10 lacks.
 */
const webp = (flags: number) => bytes(`RIFF....WEBPVP8X....${String.fromCharCode(flags)}`);

test.each([
  ['image/png', bytes('...IHDR...acTL...IDAT'), true],
  ['image/png', bytes('...IHDR...IDAT...acTL'), false],
  ['image/webp', webp(2), true],
  ['image/webp', webp(0x10), false],
  ['image/webp', bytes('RIFF....WEBPVP8 '), false],
  ['image/jpeg', bytes('acTL'), false],
])('moving pictures are told by their bytes: %s, %#', (type, head, expected) => {
  expect(isAnimated(type, head)).toBe(expected);
});

// At most one ending is replaced, and a name that is nothing but an ending becomes "resim".
test.each([
  ['.jpg', 'image/webp', 'resim.webp'],
  ['photo.final.jpeg', 'image/webp', 'photo.final.webp'],
  ['photo', 'image/webp', 'photo.webp'],
  ['photo.png', 'image/jpeg', 'photo.jpg'],
])('%s as %s becomes %s', (name, type, expected) => {
  expect(nameAs(type, name)).toBe(expected);
});
