import { cleanup, render, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import '../theme/theme.css';
import { Field, FormDialog, TextInput, ToastHost } from './index.ts';

afterEach(cleanup);

/** What was sent; each waits for its answer. */
let sent: { text: string; succeed(): void; fail(): void }[];

function Rename({ open = true, onClose }: { open?: boolean; onClose(): void }) {
  const [text, setText] = useState('Kulis');
  const [error, setError] = useState<string>();
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Kanalın adı"
      disabled={!text}
      run={() => new Promise<void>((succeed, fail) => sent.push({ text, succeed, fail }))}
      errorText="Kaydedilemedi."
      onError={setError}
      other={{ label: 'Boşalt', run: () => (setText(''), false) }}
    >
      <Field label="Ad" error={error}>
        {(id) => <TextInput id={id} value={text} onChange={(event) => setText(event.target.value)} />}
      </Field>
    </FormDialog>
  );
}

function Page() {
  const [isOpen, setOpen] = useState(true);
  return (
    <>
      <button onClick={() => setOpen(!isOpen)}>elsewhere</button>
      <Rename open={isOpen} onClose={() => setOpen(false)} />
      <ToastHost />
    </>
  );
}

const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name });

test('a form is sent once, can’t be left meanwhile, and keeps what was typed when it fails', async () => {
  sent = [];
  render(<Page />);
  const field = await screen.findByLabelText<HTMLInputElement>('Ad');
  await userEvent.fill(field, 'Sahne');
  const form = field.form!;
  form.requestSubmit();
  form.requestSubmit();
  await waitFor(() => expect(button('Kaydediliyor…').disabled).toBe(true));
  await userEvent.keyboard('{Escape}');
  expect([sent.map(({ text }) => text), button('Vazgeç').disabled]).toEqual([['Sahne'], true]);

  sent[0]!.fail();
  await screen.findByText(/Kaydedilemedi/);
  expect(field.value).toBe('Sahne');
  await userEvent.click(field);
  await userEvent.keyboard('{Enter}');
  expect(screen.queryByText(/Kaydedilemedi/)).toBeNull();
  sent[1]!.succeed();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test('what succeeds late closes no other dialog than its own', async () => {
  sent = [];
  render(<Page />);
  const { form } = await screen.findByLabelText<HTMLInputElement>('Ad');
  form!.requestSubmit();
  const elsewhere = screen.getByText('elsewhere');
  elsewhere.click();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  elsewhere.click();
  await screen.findByRole('dialog');
  sent[0]!.succeed();
  await waitFor(() => expect(button('Kaydet').disabled).toBe(false));
});
