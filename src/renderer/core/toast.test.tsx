import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { ToastHost } from '../shell/kit/index.ts';
import '../shell/theme/theme.css';
import { toast, toastLibrary } from './toast.ts';

afterEach(cleanup);

test('what is said before toasts can be drawn is shown as soon as they can', async () => {
  toastLibrary.setState({}, true);
  const taken = toast('Bağlanıyor…');
  toast.error('Mesaj gönderilemedi', { id: 'send' });
  toast.dismiss(taken);
  toast.success('Mesaj gönderildi', { id: 'send' });
  render(<ToastHost />);
  expect(await screen.findByText('Mesaj gönderildi')).toBeTruthy();
  expect(document.querySelectorAll('[data-sonner-toast]')).toHaveLength(1);
});

test.each([
  ['nothing there', {}, 20],
  ['a button in their way', { right: 40, bottom: 10 }, 62],
  ['one at the other side', { left: 40, bottom: 10 }, 20],
  ['one that lies behind something', { right: 40, bottom: 10, zIndex: -1 }, 20],
  // 20 from the upper edge
  ['one as high as the window', { right: 40, bottom: 0, height: 700 }, 636],
])('toasts stand at the bottom right, above what is pressed there: %s', async (_, place, expected) => {
  await page.viewport(1000, 700);
  const box = { position: 'fixed', height: 40, width: 100, ...place } as const;
  render(
    <>
      <ToastHost />
      <div data-under-toasts>{'bottom' in place && <button style={box}>At</button>}</div>
      <div style={{ position: 'fixed', inset: 0, zIndex: -1, background: '#000' }} />
    </>,
  );
  toast('Başarım kazanıldı!');
  const shown = (await screen.findByText('Başarım kazanıldı!')).closest('[data-sonner-toaster]')!;
  await expect.poll(() => innerHeight - shown.getBoundingClientRect().bottom).toBe(expected);
  expect(innerWidth - shown.getBoundingClientRect().right).toBe(20);
});

test('toasts leave a table that is played at in view, where there is room beside it', async () => {
  await page.viewport(1000, 700);
  render(
    <>
      <ToastHost />
      <aside data-beside-toasts style={{ position: 'fixed', inset: '0 0 0 500px', background: '#000' }} />
    </>,
  );
  toast('Ece katıldı');
  const shown = (await screen.findByText('Ece katıldı')).closest('[data-sonner-toaster]')!;
  await expect.poll(() => shown.getBoundingClientRect().right).toBeLessThan(500);
});

test('where a table fills the width, toasts stand above it', async () => {
  await page.viewport(390, 700);
  render(
    <>
      <ToastHost />
      <div data-under-toasts="whole" style={{ position: 'fixed', inset: '300px 0 0', background: '#000' }} />
    </>,
  );
  toast('Ece katıldı');
  const shown = (await screen.findByText('Ece katıldı')).closest('[data-sonner-toaster]')!;
  await expect.poll(() => shown.getBoundingClientRect().bottom).toBeLessThan(300);
});
