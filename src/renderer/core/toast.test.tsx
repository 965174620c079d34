import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { ToastHost } from '../shell/kit/index.ts';
import { toast, toastLibrary } from './toast.ts';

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
