import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { Attachment } from '../../../domain/records.ts';
import { loadWhatIsNeededSoon } from '../../core/load-soon.ts';
import '../../shell/theme/theme.css';
import { formatFileSize } from './format-file-size.ts';
import { MessageAttachments } from './MessageAttachments.tsx';
import { fitSize } from './media-kinds.ts';

await loadWhatIsNeededSoon();
afterEach(cleanup);

const file = (filename: string, fields: Partial<Attachment> = {}): Attachment => ({
  id: filename,
  filename,
  content_type: 'image/png',
  size: 2048,
  url: '/dosya',
  thumb_url: null,
  width: 100,
  height: 50,
  expired: false,
  ...fields,
});

test('the viewer goes through the pictures that are left, and its keys are its own', async () => {
  render(
    <MessageAttachments
      attachments={[
        file('eski.png', { expired: true }),
        file('bir.png'),
        file('iki.png'),
        file('not.txt', { content_type: 'text/plain' }),
      ]}
    />,
  );
  const opener = screen.getByRole('button', { name: 'iki.png resmini büyüt' });
  await userEvent.click(opener);
  const shown = () => screen.getByRole('dialog').getAttribute('aria-label');
  await userEvent.keyboard('{ArrowRight}');
  expect(shown()).toBe('iki.png');
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}');
  expect(shown()).toBe('bir.png');

  const onKey = vi.fn();
  window.addEventListener('keydown', onKey);
  await userEvent.keyboard('{Escape}');
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(onKey).not.toHaveBeenCalled();
  expect(document.activeElement).toBe(opener);
  window.removeEventListener('keydown', onKey);
});

test('a GIF moves only under the pointer', () => {
  const gif = {
    content_type: 'image/gif',
    url: 'https://a.test/hareketli',
    thumb_url: 'https://a.test/durgun',
  };
  render(<MessageAttachments attachments={[file('kedi.gif', gif)]} />);
  const image = screen.getByRole<HTMLImageElement>('img');
  expect(image.src).toBe(gif.thumb_url);
  fireEvent.pointerEnter(image);
  expect(image.src).toBe(gif.url);
  fireEvent.pointerLeave(image);
  expect(image.src).toBe(gif.thumb_url);
});

test('without the desktop program a file opens in a window of its own', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  render(
    <MessageAttachments
      attachments={[file('not.pdf', { content_type: 'application/pdf', url: 'https://a.test/x' })]}
    />,
  );
  await userEvent.click(screen.getByRole('link', { name: 'not.pdf' }));
  expect(open).toHaveBeenCalledWith('https://a.test/x', '_blank', 'noopener,noreferrer');
  open.mockRestore();
});

test.each([
  [1000, 500, 420],
  [300, 200, 300],
  [500, 1000, 160],
  [null, 200, undefined],
])('a picture of %s × %s is %s wide', (width, height, expected) => {
  expect(fitSize({ width, height }, 420, 320)?.width).toBe(expected);
});

test.each([
  [1023, '1023 B'],
  [1536, '1.5 KB'],
  [20_480, '20 KB'],
  [5 * 1024 * 1024, '5.0 MB'],
])('%s bytes read %s', (bytes, text) => {
  expect(formatFileSize(bytes)).toBe(text);
});
